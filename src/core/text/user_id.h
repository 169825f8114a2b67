#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace quintfell {

// Returns a player's id in decimal, the form for the log and the local store. Returns "(null)" for a missing id.
std::string userIdToString(std::optional<std::uint64_t> id);

// These are for the web service, which writes ids in hexadecimal. Reading returns nothing for an invalid text.
std::string userIdToHex(std::uint64_t id);
std::optional<std::uint64_t> userIdFromHex(std::string_view text);

} // namespace quintfell
