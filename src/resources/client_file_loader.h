#pragma once

#include "resources/file_loader.h"

#include <memory>
#include <optional>
#include <string>

namespace quintfell {

// A local store of client files, such as the archive that came with the installation.
class IFileStorage {
public:
    virtual ~IFileStorage() = default;

    // Returns nothing if the storage doesn't have the file or can't read it. Called on other threads, also on several
    // at once.
    virtual std::optional<Value::Bytes> getFileOrNull(const std::string& path) const = 0;
};

// Loads a file of the client by its path below the client root. It comes from the first storage that has it, or else
// from the root itself.
class ClientFileLoader {
public:
    static void registerStorage(std::shared_ptr<IFileStorage> storage);
    static void unRegisterStorage(const std::shared_ptr<IFileStorage>& storage);
    static bool hasStorages();

    // Calls `done` once, but never within this call. Don't move `held` until then. The revision is added to web
    // addresses, so that no old copy from a cache is used.
    static void load(Subscription& held, const std::string& path, const std::string& revision, FileDone done,
                     FileProgress progress = {});
};

} // namespace quintfell
