#include "platform/store/partial_file.h"

#include <unistd.h>

#include <cerrno>
#include <cstdlib>
#include <system_error>

namespace quintfell {

PartialFile::PartialFile(std::filesystem::path file) : m_file(std::move(file)), m_fresh(m_file.string() + ".XXXXXX") {
    std::filesystem::create_directories(m_file.parent_path());
    m_descriptor = ::mkstemp(m_fresh.data());
    if (m_descriptor < 0)
        throw std::system_error(errno, std::generic_category());
}

PartialFile::~PartialFile() {
    ::close(m_descriptor);
    ::unlink(m_fresh.c_str()); // unless it has its name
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
