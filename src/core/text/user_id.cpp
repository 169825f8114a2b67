/*
 * Converts ids to text and back, and accepts a hexadecimal text only if all of it is one number
 * that fits into 64 bits.
 */
#include "core/text/user_id.h"

#include <array>
#include <charconv>

namespace quintfell {

std::string userIdToString(std::optional<std::uint64_t> id) {
    return id ? std::to_string(*id) : "(null)";
}

std::string userIdToHex(std::uint64_t id) {
    // The greatest 64-bit value has 16 hexadecimal digits, so the room suffices.
    std::array<char, 16> digits{};
    return {digits.data(), std::to_chars(digits.data(), digits.data() + digits.size(), id, 16).ptr};
}

std::optional<std::uint64_t> userIdFromHex(std::string_view text) {
    std::uint64_t id = 0;
    const auto [end, fault] = std::from_chars(text.data(), text.data() + text.size(), id, 16);
    if (fault != std::errc() || end != text.data() + text.size())
        return std::nullopt;
    return id;
}

} // namespace quintfell
