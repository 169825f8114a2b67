#pragma once

#include <cstdint>
#include <span>
#include <string_view>

namespace quintfell {

// These functions view the same memory as bytes or as text, without a copy.
inline std::span<const std::uint8_t> bytesOf(std::string_view text) {
    return {reinterpret_cast<const std::uint8_t*>(text.data()), text.size()};
}

inline std::string_view textOf(std::span<const std::uint8_t> bytes) {
    return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
}

} // namespace quintfell
