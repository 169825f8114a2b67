#pragma once

#include <atomic>
#include <cstdint>
#include <filesystem>
#include <span>
#include <string>

namespace quintfell {

// A file that arrives in parts, and gets its name only when it is whole. What never gets it is removed.
class PartialFile {
public:
    // Makes the folder too. Throws std::system_error.
    explicit PartialFile(std::filesystem::path file);
    PartialFile(const PartialFile&) = delete;
    PartialFile& operator=(const PartialFile&) = delete;
    ~PartialFile();

    // Removes what programs have left in the folder that were killed before they were through. What another one still
    // writes stays.
    static void removeAbandoned(const std::filesystem::path& folder);

    // Whether the disk can take as many more bytes.
    bool hasRoomFor(std::int64_t bytes) const;

    // Parts may be written in any order and on several threads.
    void write(std::span<const std::uint8_t> part, std::int64_t position);

    // Once all parts are written: on the disk, and in the place of what has the name now. False when anything failed.
    bool keep();

private:
    std::filesystem::path m_file;
    std::string m_fresh; // its name until then
    int m_descriptor = -1;
    std::atomic<bool> m_hasFailed = false;
};

} // namespace quintfell
