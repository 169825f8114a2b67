#pragma once

#include <string_view>

namespace quintfell {

inline bool isWebAddress(std::string_view location) {
    return location.starts_with("http://") || location.starts_with("https://");
}

namespace PathUtils {

// What stands before the last "/", or else before the last "\"; nothing when there is neither.
inline std::string_view getParent(std::string_view path) {
    for (const char separator : {'/', '\\'})
        if (const std::size_t last = path.rfind(separator); last != std::string_view::npos)
            return path.substr(0, last);
    return {};
}

// An address as it may be logged: its query can hold the player's key.
inline std::string_view withoutQuery(std::string_view address) {
    return address.substr(0, address.find('?'));
}

} // namespace PathUtils

} // namespace quintfell
