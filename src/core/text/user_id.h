#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace quintfell {

// A player's id in decimal, as the log and the local store hold it; "(null)" for none.
std::string userIdToString(std::optional<std::uint64_t> id);

// The web service writes ids in hexadecimal. Anything but the digits of one 64-bit number reads as none.
std::string userIdToHex(std::uint64_t id);
std::optional<std::uint64_t> userIdFromHex(std::string_view text);

} // namespace quintfell
