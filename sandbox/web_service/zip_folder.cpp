/*
 * Packs a folder's regular files into a ZIP archive with libzip, uncompressed, and turns the
 * failures that it checks into one kind of exception.
 */
#include "sandbox/web_service/zip_folder.h"

#include <zip.h>

#include <memory>

namespace quintfell {

void zipFolder(const std::filesystem::path& folder, const std::filesystem::path& archive) {
    const auto check = [&](bool isDone) {
        if (!isDone)
            throw std::runtime_error("can't write " + archive.string());
    };
    // If an exception leaves the function, zip_discard() drops the archive without writing the
    // changes.
    std::unique_ptr<zip_t, void (*)(zip_t*)> zip(zip_open(archive.c_str(), ZIP_CREATE | ZIP_TRUNCATE, nullptr),
                                                 zip_discard);
    check(zip != nullptr);
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
        if (!entry.is_regular_file())
            continue;
        zip_source_t* source = zip_source_file(zip.get(), entry.path().c_str(), 0, 0);
        const zip_int64_t index = zip_file_add(zip.get(), entry.path().lexically_relative(folder).c_str(), source, 0);
        // The archive owns the source only once it has been added, so after a failure it must be
        // freed here.
        if (index < 0)
            zip_source_free(source);
        check(index >= 0);
        zip_set_file_compression(zip.get(), static_cast<zip_uint64_t>(index), ZIP_CM_STORE, 0); // packed already
    }
    // The files are read and written only now. A failed zip_close() leaves the archive allocated,
    // so ownership is released after the check.
    check(zip_close(zip.get()) == 0);
    static_cast<void>(zip.release()); // zip_close() has freed it
}

} // namespace quintfell
