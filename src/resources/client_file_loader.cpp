/*
 * Searches the registered storages for a client file and falls back to the client root. Without
 * storages, load() calls loadFromRoot() directly. Otherwise a worker runs findIn(), and the
 * callback either passes the data to `done` or starts loadFromRoot(), whose subscription then
 * takes the place of the search in `held`.
 */
#include "resources/client_file_loader.h"

#include "core/logger/logger.h"
#include "core/text/concat.h"
#include "platform/loop/device_loop.h"
#include "platform/loop/worker.h"
#include "resources/res_pack_manager.h"

#include <algorithm>
#include <vector>

namespace quintfell {

using Storages = std::vector<std::shared_ptr<IFileStorage>>;

// The list is created on first use, so registering works even while other static objects are being
// initialized.
static Storages& storages() {
    static Storages registered;
    return registered;
}

void ClientFileLoader::registerStorage(std::shared_ptr<IFileStorage> storage) {
    storages().push_back(std::move(storage));
}

void ClientFileLoader::unRegisterStorage(const std::shared_ptr<IFileStorage>& storage) {
    // Compares pointers and finds the first match only, so a storage that was registered twice
    // stays in the list once.
    const auto place = std::ranges::find(storages(), storage);
    if (place == storages().end())
        Logger::warning("[ClientFileLoader][unRegisterStorage] there is no such storage to unregister");
    else
        storages().erase(place);
}

bool ClientFileLoader::hasStorages() {
    return !storages().empty();
}

static std::optional<Value::Bytes> findIn(const Storages& storages, const std::string& path) {
    for (const auto& storage : storages)
        if (std::optional<Value::Bytes> data = storage->getFileOrNull(path))
            return data;
    return std::nullopt;
}

static Subscription loadFromRoot(const std::string& path, const std::string& revision, FileDone done,
                                 FileProgress progress) {
    Logger::trace(concat("[ClientFileLoader][load][no file in storages, load from url] ", path));
    const std::string location = ResPackManager::buildClientFileURL(path);
    if (location.empty()) {
        const LoadedFile refused{{}, concat(path, ": leads out of the client's files")};
        // Reports the refusal through the loop, because `done` must not run within load().
        return DeviceLoop::instance().callAfter({}, [refused, done = std::move(done)] { done(refused); });
    }
    // Only web addresses get the query; in a local path it would become part of the file name.
    return loadFile(isWebAddress(location) ? concat(location, "?rev=", revision) : location, std::move(done),
                    std::move(progress));
}

void ClientFileLoader::load(Subscription& held, const std::string& path, const std::string& revision, FileDone done,
                            FileProgress progress) {
    if (!hasStorages()) {
        held = loadFromRoot(path, revision, std::move(done), std::move(progress));
        return;
    }
    // The worker gets its own copy of the list, so later changes to the list don't disturb the
    // search, and the storages stay alive until it ends.
    held = Worker::instance().run([path, storages = storages()] { return findIn(storages, path); },
                                  [&held, path, revision, done = std::move(done),
                                   progress = std::move(progress)](std::optional<Value::Bytes> data) {
                                      if (data)
                                          return done({std::move(*data), {}});
                                      // Writes through the captured reference, hence the rule that
                                      // `held` must stay in place.
                                      held = loadFromRoot(path, revision, done, progress);
                                  });
}

} // namespace quintfell
