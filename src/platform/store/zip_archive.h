#pragma once

#include "core/serialization/value.h"

#include <filesystem>
#include <memory>
#include <optional>
#include <string>

struct zip;

namespace quintfell {

// Reads the files of a zip archive in place.
class ZipArchive {
public:
    // Throws DataError when the file is no archive.
    explicit ZipArchive(const std::filesystem::path& file);

    // By the exact name. A folder, an entry that is damaged and one that is larger than the limit count as missing.
    std::optional<Value::Bytes> read(const std::string& name, std::size_t mostBytes = 256 << 20) const;

private:
    std::unique_ptr<zip, void (*)(zip*)> m_zip;
};

} // namespace quintfell
