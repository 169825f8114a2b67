#pragma once

#include <cstdint>
#include <span>
#include <string>

namespace quintfell {

// The standard alphabet, padded with "=".
std::string byteArrayToBase64(std::span<const std::uint8_t> bytes);

} // namespace quintfell
