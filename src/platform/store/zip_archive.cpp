#include "platform/store/zip_archive.h"

#include "core/serialization/byte_reader.h"
#include "core/text/concat.h"

#include <zip.h>

namespace quintfell {

ZipArchive::ZipArchive(const std::filesystem::path& file)
    : m_zip(zip_open(file.c_str(), ZIP_RDONLY, nullptr), zip_discard) {
    if (!m_zip)
        throw DataError(concat("no zip archive: ", file.string()));
}

std::optional<Value::Bytes> ZipArchive::read(const std::string& name, std::size_t mostBytes) const {
    zip_stat_t entry{};
    if (name.ends_with('/') || zip_stat(m_zip.get(), name.c_str(), 0, &entry) != 0 || entry.size > mostBytes)
        return std::nullopt;
    const std::unique_ptr<zip_file_t, int (*)(zip_file_t*)> file(zip_fopen_index(m_zip.get(), entry.index, 0),
                                                                 zip_fclose);
    if (!file)
        return std::nullopt;

    // Reads beyond the expected end, because the library checks the checksum and the size only there.
    Value::Bytes bytes(entry.size);
    std::uint8_t beyond = 0;
    if (zip_fread(file.get(), bytes.data(), bytes.size()) != static_cast<zip_int64_t>(bytes.size()) ||
        zip_fread(file.get(), &beyond, 1) != 0)
        return std::nullopt;
    return bytes;
}

} // namespace quintfell
