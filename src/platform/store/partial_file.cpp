#include "platform/store/partial_file.h"

#include "core/text/concat.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>
#include <cstdlib>
#include <system_error>
#include <utility>

namespace quintfell {

// The ending of incomplete files. Each is locked while a program writes it.
static constexpr std::string_view PART_ENDING = ".part";

PartialFile::PartialFile(std::filesystem::path file) : m_file(std::move(file)) {
    std::filesystem::create_directories(m_file.parent_path());
    while (m_descriptor < 0) {
        m_fresh = concat(m_file.string(), ".XXXXXX", PART_ENDING);
        m_descriptor = ::mkostemps(m_fresh.data(), static_cast<int>(PART_ENDING.size()), O_CLOEXEC);
        if (m_descriptor < 0)
            throw std::system_error(errno, std::generic_category());
        ::flock(m_descriptor, LOCK_EX);
        // Another program may have removed the file before it was locked.
        const bool wasTakenForAbandoned = ::access(m_fresh.c_str(), F_OK) != 0;
        if (wasTakenForAbandoned)
            ::close(std::exchange(m_descriptor, -1));
    }
}

PartialFile::~PartialFile() {
    ::close(m_descriptor);
    ::unlink(m_fresh.c_str()); // does nothing after keep(), which has renamed the file
}

void PartialFile::removeAbandoned(const std::filesystem::path& folder) {
    std::error_code fault;
    std::filesystem::directory_iterator entry(folder, fault);
    for (; !fault && entry != std::filesystem::directory_iterator(); entry.increment(fault)) {
        const std::filesystem::path& file = entry->path();
        const int descriptor = file.extension() == PART_ENDING ? ::open(file.c_str(), O_RDWR | O_CLOEXEC) : -1;
        if (descriptor < 0)
            continue;
        if (::flock(descriptor, LOCK_EX | LOCK_NB) == 0)
            ::unlink(file.c_str());
        ::close(descriptor);
    }
}

// If the space is unknown, assumes that there is enough. Some file systems report a capacity of 0 then.
bool PartialFile::hasRoomFor(std::int64_t bytes) const {
    std::error_code unknown;
    const std::filesystem::space_info space = std::filesystem::space(m_file.parent_path(), unknown);
    return space.capacity == 0 || std::cmp_less_equal(bytes, space.available);
}

void PartialFile::write(std::span<const std::uint8_t> part, std::int64_t position) {
    while (!part.empty() && !m_hasFailed) {
        const ssize_t written = ::pwrite(m_descriptor, part.data(), part.size(), position);
        if (written > 0) {
            part = part.subspan(static_cast<std::size_t>(written));
            position += written;
        } else if (written == 0 || errno != EINTR) {
            m_hasFailed = true;
        }
    }
}

bool PartialFile::keep() {
    return !m_hasFailed && ::fsync(m_descriptor) == 0 && ::rename(m_fresh.c_str(), m_file.c_str()) == 0;
}

} // namespace quintfell
