#include "core/serialization/replace_file.h"

#include "core/text/concat.h"

#include <fcntl.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <system_error>

namespace quintfell {

// Answers the number of what went wrong, or 0. The system may take a text in parts.
static int writeToDisk(int descriptor, std::string_view text) {
    while (!text.empty()) {
        const ssize_t written = ::write(descriptor, text.data(), text.size());
        if (written < 0 && errno != EINTR)
            return errno;
        text.remove_prefix(static_cast<std::size_t>(std::max<ssize_t>(written, 0)));
    }
    return ::fsync(descriptor) == 0 ? 0 : errno;
}

// Each process writes under a name of its own, since several may run at once.
void replaceFile(const std::filesystem::path& file, std::string_view text) {
    const std::filesystem::path fresh = concat(file.string(), ".", ::getpid(), ".new");
    const int descriptor = ::open(fresh.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
    if (descriptor < 0)
        throw std::system_error(errno, std::generic_category());
    const int fault = writeToDisk(descriptor, text);
    ::close(descriptor);
    if (fault != 0) {
        ::unlink(fresh.c_str());
        throw std::system_error(fault, std::generic_category());
    }
    std::filesystem::rename(fresh, file);
}

} // namespace quintfell
