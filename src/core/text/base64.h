#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace quintfell {

// The standard alphabet, padded with "=".
std::string byteArrayToBase64(std::span<const std::uint8_t> bytes);

// Throws DataError for anything else.
std::vector<std::uint8_t> base64ToByteArray(std::string_view text);

} // namespace quintfell
