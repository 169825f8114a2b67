#pragma once

#include <algorithm>
#include <bit>
#include <string_view>

namespace quintfell {

// True for a byte of a UTF-8 text that isn't the first byte of its character.
constexpr bool continuesCharacter(char byte) {
    return (static_cast<unsigned char>(byte) & 0xC0) == 0x80;
}

// True if a character can begin with these two bytes. After most first bytes, any continuing byte may come. After four
// of them, some would make a number that has a shorter form (0xE0, 0xF0), is no character (0xED) or too large (0xF4).
constexpr bool beginCharacter(unsigned char first, unsigned char second) {
    const int least = first == 0xE0 ? 0xA0 : first == 0xF0 ? 0x90 : 0x80;
    const int most = first == 0xED ? 0x9F : first == 0xF4 ? 0x8F : 0xBF;
    return first >= 0xC2 && first <= 0xF4 && second >= least && second <= most;
}

// Removes the first character from the text and returns it. A byte that belongs to no character counts as one.
constexpr std::string_view takeCharacter(std::string_view& text) {
    if (text.empty())
        return {};
    const auto announced = static_cast<std::size_t>(std::countl_one(static_cast<unsigned char>(text[0])));
    const std::string_view bytes = text.substr(0, announced);
    const bool isWhole = bytes.size() == announced && announced >= 2 && beginCharacter(bytes[0], bytes[1]) &&
                         std::ranges::all_of(bytes.substr(2), continuesCharacter);
    const std::string_view character = text.substr(0, isWhole ? announced : 1);
    text.remove_prefix(character.size());
    return character;
}

constexpr std::size_t countCharacters(std::string_view text) {
    return text.size() - static_cast<std::size_t>(std::ranges::count_if(text, continuesCharacter));
}

} // namespace quintfell
