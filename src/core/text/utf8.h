#pragma once

#include <algorithm>
#include <string_view>

namespace quintfell {

// True for a byte of a UTF-8 text that isn't the first byte of its character.
constexpr bool continuesCharacter(char byte) {
    return (static_cast<unsigned char>(byte) & 0xC0) == 0x80;
}

// Removes the first character from the text and returns it.
constexpr std::string_view takeCharacter(std::string_view& text) {
    std::size_t length = std::min<std::size_t>(1, text.size());
    while (length < text.size() && continuesCharacter(text[length]))
        ++length;
    const std::string_view character = text.substr(0, length);
    text.remove_prefix(length);
    return character;
}

constexpr std::size_t countCharacters(std::string_view text) {
    return text.size() - static_cast<std::size_t>(std::ranges::count_if(text, continuesCharacter));
}

} // namespace quintfell
