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

    // None when the storage doesn't hold the file or can't read it. Is called on other threads, on several at once.
    virtual std::optional<Value::Bytes> getFileOrNull(const std::string& path) const = 0;
};

// Loads a file of the client by its path below the client root: from the first storage that has it, else from the root
// itself.
class ClientFileLoader {
public:
    static void registerStorage(std::shared_ptr<IFileStorage> storage);
    static void unRegisterStorage(const std::shared_ptr<IFileStorage>& storage);
    static bool hasStorages();

    // Calls done once, never inside this call; the subscription stays in its place until then. The revision is for web
    // servers, whose answers may be kept on the way.
    static void load(Subscription& held, const std::string& path, const std::string& revision, FileDone done,
                     FileProgress progress = {});
};

} // namespace quintfell
