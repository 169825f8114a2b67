#include "core/serialization/replace_file.h"

#include "core/text/concat.h"

#include <fcntl.h>
#include <unistd.h>

#include <cerrno>
#include <system_error>

namespace quintfell {

// Each process writes under a name of its own, since several may run at once.
void replaceFile(const std::filesystem::path& file, std::string_view text) {
    const std::filesystem::path fresh = concat(file.string(), ".", ::getpid(), ".new");
    const int descriptor = ::open(fresh.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
    if (descriptor < 0)
        throw std::system_error(errno, std::generic_category());
    const bool isWritten =
        ::write(descriptor, text.data(), text.size()) == static_cast<ssize_t>(text.size()) && ::fsync(descriptor) == 0;
    const int fault = errno;
    ::close(descriptor);
    if (!isWritten) {
        ::unlink(fresh.c_str());
        throw std::system_error(fault, std::generic_category());
    }
    std::filesystem::rename(fresh, file);
}

} // namespace quintfell
