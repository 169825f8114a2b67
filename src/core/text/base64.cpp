#include "core/text/base64.h"

namespace quintfell {

std::string byteArrayToBase64(std::span<const std::uint8_t> bytes) {
    constexpr char ALPHABET[] = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
    std::string text;
    text.reserve((bytes.size() + 2) / 3 * 4);
    for (std::size_t i = 0; i < bytes.size(); i += 3) {
        const auto byte = [&](std::size_t at) -> std::uint32_t { return at < bytes.size() ? bytes[at] : 0; };
        const std::uint32_t three = byte(i) << 16 | byte(i + 1) << 8 | byte(i + 2);
        text += ALPHABET[three >> 18];
        text += ALPHABET[three >> 12 & 63];
        text += i + 1 < bytes.size() ? ALPHABET[three >> 6 & 63] : '=';
        text += i + 2 < bytes.size() ? ALPHABET[three & 63] : '=';
    }
    return text;
}

} // namespace quintfell
