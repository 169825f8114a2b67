#pragma once

#include <algorithm>
#include <bit>
#include <string_view>

namespace quintfell {

// True for a byte of a UTF-8 text that isn't the first byte of its character.
constexpr bool continuesCharacter(char byte) {
    return (static_cast<unsigned char>(byte) & 0xC0) == 0x80;
}

// Removes the first character from the text and returns it. A byte that belongs to no character counts as one.
constexpr std::string_view takeCharacter(std::string_view& text) {
    if (text.empty())
        return {};
    const auto announced = static_cast<std::size_t>(std::countl_one(static_cast<unsigned char>(text[0])));
    std::size_t length = 1;
    while (length < std::min(announced, text.size()) && continuesCharacter(text[length]))
        ++length;
    const std::string_view character = text.substr(0, length);
    text.remove_prefix(length);
    return character;
}

constexpr std::size_t countCharacters(std::string_view text) {
    return text.size() - static_cast<std::size_t>(std::ranges::count_if(text, continuesCharacter));
}

} // namespace quintfell
