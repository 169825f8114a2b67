#pragma once

#include <string>
#include <string_view>
#include <utility>

namespace quintfell {

inline bool isWebAddress(std::string_view location) {
    return location.starts_with("http://") || location.starts_with("https://");
}

// Functions for file paths and web addresses, with either kind of slash.
namespace PathUtils {

// Replaces each run of slashes, of either kind, by one separator.
std::string changeSeparator(std::string_view path, std::string_view separator);
inline std::string normalize(std::string_view path) {
    return changeSeparator(path, "/");
}

// Returns the part before the last "/", or else before the last "\". Empty if there is neither.
std::string_view getParent(std::string_view path);

// Returns the parent and the name after it.
std::pair<std::string_view, std::string_view> splitParent(std::string_view path);

// Returns the address of a file that came with the program. The relative path begins in the folder of the program's own
// address. makeUrlRequest() adds the file's revision to the query.
std::string makeAbsolutePath(std::string_view programAddress, std::string_view relativePath);
std::string makeUrlRequest(std::string_view programAddress, std::string_view relativePath,
                           std::string_view revision = {});

// Returns the address without its query, for the log. The query can hold the player's key.
inline std::string_view withoutQuery(std::string_view address) {
    return address.substr(0, address.find('?'));
}

} // namespace PathUtils

} // namespace quintfell
