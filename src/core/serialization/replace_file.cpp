#include "core/serialization/replace_file.h"

#include "core/text/concat.h"

#include <fcntl.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <system_error>

namespace quintfell {

// Writes the text in a loop, because the system may take only a part at a time. Returns the error number, or 0.
static int writeToDisk(int descriptor, std::string_view text) {
    while (!text.empty()) {
        const ssize_t written = ::write(descriptor, text.data(), text.size());
        if (written < 0 && errno != EINTR)
            return errno;
        text.remove_prefix(static_cast<std::size_t>(std::max<ssize_t>(written, 0)));
    }
    return ::fsync(descriptor) == 0 ? 0 : errno;
}

// The temporary file has the process number in its name, because several processes may write at the same time.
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
