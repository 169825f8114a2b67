/*
 * Converts bytes to Base64 and back, in groups of three bytes and four letters. Both directions
 * pack a group into the low 24 bits of an integer and use a letter's place in ALPHABET as its six
 * bits.
 */
#include "core/text/base64.h"

#include "core/serialization/byte_reader.h"

namespace quintfell {

static constexpr std::string_view ALPHABET = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

std::string byteArrayToBase64(std::span<const std::uint8_t> bytes) {
    std::string text;
    // Rounds up to whole groups: 4 bytes need (4 + 2) / 3 * 4 = 8 letters.
    text.reserve((bytes.size() + 2) / 3 * 4);
    for (std::size_t i = 0; i < bytes.size(); i += 3) {
        const auto byte = [&](std::size_t at) -> std::uint32_t { return at < bytes.size() ? bytes[at] : 0; };
        const std::uint32_t three = byte(i) << 16 | byte(i + 1) << 8 | byte(i + 2);
        text += ALPHABET[three >> 18];
        text += ALPHABET[three >> 12 & 63];
        // Bytes past the end count as 0 in the sum, and "=" marks them: the single byte 0x4D
        // becomes "TQ==".
        text += i + 1 < bytes.size() ? ALPHABET[three >> 6 & 63] : '=';
        text += i + 2 < bytes.size() ? ALPHABET[three & 63] : '=';
    }
    return text;
}

std::vector<std::uint8_t> base64ToByteArray(std::string_view text) {
    if (text.size() % 4 != 0)
        throw DataError("Base64 of an impossible length");
    const std::size_t padding = text.ends_with("==") ? 2 : text.ends_with('=') ? 1 : 0;
    std::vector<std::uint8_t> bytes;
    bytes.reserve(text.size() / 4 * 3);
    std::uint32_t bits = 0;
    for (std::size_t i = 0; i < text.size(); ++i) {
        // Padding at the end counts as zero bits. An "=" elsewhere isn't in ALPHABET and is
        // refused.
        const std::size_t six = i < text.size() - padding ? ALPHABET.find(text[i]) : 0;
        if (six == std::string_view::npos)
            throw DataError("no Base64 at byte " + std::to_string(i));
        // Bits of earlier groups needn't be cleared, because they move above the 24 that are read.
        bits = bits << 6 | static_cast<std::uint32_t>(six);
        if (i % 4 == 3)
            for (const int shift : {16, 8, 0})
                bytes.push_back(static_cast<std::uint8_t>(bits >> shift));
    }
    // Drops the bytes that came from padding, so "TQ==" gives one byte and not three.
    bytes.erase(bytes.end() - static_cast<std::ptrdiff_t>(padding), bytes.end());
    return bytes;
}

} // namespace quintfell
