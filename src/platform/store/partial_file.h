#pragma once

#include <atomic>
#include <cstdint>
#include <filesystem>
#include <span>
#include <string>

namespace quintfell {

// A file that is written in parts and gets its name only when it is complete. Otherwise the destructor removes it.
class PartialFile {
public:
    // Also creates the folder. Throws std::system_error.
    explicit PartialFile(std::filesystem::path file);
    PartialFile(const PartialFile&) = delete;
    PartialFile& operator=(const PartialFile&) = delete;
    ~PartialFile();

    // Removes incomplete files that killed programs have left in the folder. Files that another program is still
    // writing are kept.
    static void removeAbandoned(const std::filesystem::path& folder);

    // Returns whether the disk has room for this many more bytes.
    bool hasRoomFor(std::int64_t bytes) const;

    // Writes a part at a position. Parts can be written in any order and on several threads.
    void write(std::span<const std::uint8_t> part, std::int64_t position);

    // Call this when all parts have been written. Makes sure that the data is on the disk, and gives the file its name,
    // replacing an older file. Returns false if anything has failed.
    bool keep();

private:
    std::filesystem::path m_file;
    std::string m_fresh; // the temporary name
    int m_descriptor = -1;
    std::atomic<bool> m_hasFailed = false;
};

} // namespace quintfell
