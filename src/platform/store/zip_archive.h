#pragma once

#include "core/serialization/value.h"

#include <filesystem>
#include <memory>
#include <optional>
#include <string>

struct zip;

namespace quintfell {

// Reads single files from a zip archive.
class ZipArchive {
public:
    // Throws DataError if the file isn't a zip archive.
    explicit ZipArchive(const std::filesystem::path& file);

    // Returns the file with exactly this name. Folders, damaged files and files above the limit count as missing.
    std::optional<Value::Bytes> read(const std::string& name, std::size_t mostBytes = 256 << 20) const;

private:
    std::unique_ptr<zip, void (*)(zip*)> m_zip;
};

} // namespace quintfell
