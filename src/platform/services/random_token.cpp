#include "platform/services/random_token.h"

#include "core/crypto/secure_random.h"

#include <array>

namespace quintfell {

std::string randomToken() {
    constexpr std::string_view DIGITS = "0123456789abcdef";
    std::array<std::uint8_t, 16> bytes{};
    fillSecurely(bytes);
    std::string token;
    for (const std::uint8_t byte : bytes)
        token += {DIGITS[byte >> 4], DIGITS[byte & 15]};
    return token;
}

} // namespace quintfell
