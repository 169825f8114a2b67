#pragma once

#include <cstdint>
#include <span>
#include <string>

namespace quintfell {

// Returns binary data as hexadecimal text for the log, such as "0A FF".
inline std::string hexanateBuffer(std::span<const std::uint8_t> bytes) {
    constexpr char DIGITS[] = "0123456789ABCDEF";
    std::string text;
    for (const std::uint8_t byte : bytes) {
        if (!text.empty())
            text += ' ';
        text += {DIGITS[byte >> 4], DIGITS[byte & 15]};
    }
    return text;
}

} // namespace quintfell
