#include "resources/client_file_loader.h"

#include "core/logger/logger.h"
#include "core/text/concat.h"
#include "resources/res_pack_manager.h"

#include <algorithm>
#include <vector>

namespace quintfell {

static std::vector<std::shared_ptr<IFileStorage>>& storages() {
    static std::vector<std::shared_ptr<IFileStorage>> registered;
    return registered;
}

void ClientFileLoader::registerStorage(std::shared_ptr<IFileStorage> storage) {
    storages().push_back(std::move(storage));
}

void ClientFileLoader::unRegisterStorage(const std::shared_ptr<IFileStorage>& storage) {
    const auto place = std::ranges::find(storages(), storage);
    if (place == storages().end())
        Logger::warning("[ClientFileLoader][unRegisterStorage] there is no such storage to unregister");
    else
        storages().erase(place);
}

void ClientFileLoader::load(Subscription& held, const std::string& path, const std::string& revision, FileDone done,
                            FileProgress progress) {
    for (const auto& storage : storages())
        if (std::optional<Value::Bytes> data = storage->getFileOrNull(path)) {
            held.end();
            return done({std::move(*data), {}});
        }
    Logger::trace(concat("[ClientFileLoader][load][no file in storages, load from url] ", path));
    const std::string location = ResPackManager::buildClientFileURL(path);
    if (location.empty()) {
        held.end();
        return done({{}, concat(path, ": leads out of the client's files")});
    }
    held = loadFile(isWebAddress(location) ? concat(location, "?rev=", revision) : location, std::move(done),
                    std::move(progress));
}

} // namespace quintfell
