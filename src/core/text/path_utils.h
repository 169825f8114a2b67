#pragma once

#include <string>
#include <string_view>
#include <utility>

namespace quintfell {

inline bool isWebAddress(std::string_view location) {
    return location.starts_with("http://") || location.starts_with("https://");
}

// Paths of files and addresses, whichever of the slashes they are written with.
namespace PathUtils {

// Every run of slashes, of either kind, becomes one separator.
std::string changeSeparator(std::string_view path, std::string_view separator);
inline std::string normalize(std::string_view path) {
    return changeSeparator(path, "/");
}

// What stands before the last "/", or else before the last "\"; nothing when there is neither.
std::string_view getParent(std::string_view path);

// The parent, and the name that stands behind it.
std::pair<std::string_view, std::string_view> splitParent(std::string_view path);

// Where a file lies that came with the program, which was loaded from an address of its own. A revision is asked for
// in the query.
std::string makeAbsolutePath(std::string_view programAddress, std::string_view relativePath);
std::string makeUrlRequest(std::string_view programAddress, std::string_view relativePath,
                           std::string_view revision = {});

// An address as it may be logged: its query can hold the player's key.
inline std::string_view withoutQuery(std::string_view address) {
    return address.substr(0, address.find('?'));
}

} // namespace PathUtils

} // namespace quintfell
