#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace quintfell {

// Uses the standard alphabet with "=" as padding.
std::string byteArrayToBase64(std::span<const std::uint8_t> bytes);

// Throws DataError for invalid Base64.
std::vector<std::uint8_t> base64ToByteArray(std::string_view text);

} // namespace quintfell
