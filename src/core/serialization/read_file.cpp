/*
 * Reads a whole file in one go into a buffer sized beforehand, so a file that shrinks in between
 * counts as a read failure.
 */
#include "core/serialization/read_file.h"

#include <cerrno>
#include <fstream>

namespace quintfell {

Value::Bytes readFile(const std::filesystem::path& path) {
    Value::Bytes data(std::filesystem::file_size(path));
    std::ifstream file(path, std::ios::binary);
    if (!file.read(reinterpret_cast<char*>(data.data()), static_cast<std::streamsize>(data.size())))
        throw std::filesystem::filesystem_error("can't be read", path, {errno, std::generic_category()});
    return data;
}

} // namespace quintfell
