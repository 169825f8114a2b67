#pragma once

#include <concepts>
#include <string>
#include <string_view>

namespace quintfell {

// Returns the shortest decimal form that reads back to the same number, such as "5" and not "5.0".
std::string numberText(double number);

namespace detail {

inline void append(std::string& text, std::string_view part) {
    text += part;
}
inline void append(std::string& text, char part) {
    text += part;
}
inline void append(std::string& text, std::floating_point auto part) {
    text += numberText(part);
}

inline void append(std::string& text, std::integral auto part) {
    if constexpr (std::same_as<decltype(part), bool>)
        text += part ? "true" : "false";
    else
        text += std::to_string(part);
}
} // namespace detail

// Joins texts, numbers and booleans into one text: concat("[Pack][", name, "] size ", size).
template <class... Parts>
std::string concat(const Parts&... parts) {
    std::string text;
    (detail::append(text, parts), ...);
    return text;
}

// Describes an object in reports of commands and jugglers: reportInstance("CmdPause", 10) is "CmdPause(10)".
template <class... Values>
std::string reportInstance(std::string_view name, const Values&... values) {
    std::string text = concat(name, "(");
    std::string_view comma;
    ((text += concat(comma, values), comma = ","), ...);
    return text + ")";
}

} // namespace quintfell
