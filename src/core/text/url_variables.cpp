/*
 * Converts between a map of names and values and the text form of a query. Writing encodes each
 * name and value before joining them, so a "&" or "=" inside a value can't be taken for a
 * separator. Reading goes the other way round: it splits the text first and decodes the pieces
 * afterwards.
 */
#include "core/text/url_variables.h"

#include "core/serialization/byte_reader.h"

#include <algorithm>
#include <charconv>

namespace quintfell {

static std::string percentEncoded(std::string_view text) {
    constexpr std::string_view PLAIN = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-_.~";
    constexpr std::string_view DIGITS = "0123456789ABCDEF";
    std::string encoded;
    for (const char character : text) {
        if (PLAIN.find(character) != std::string_view::npos) {
            encoded += character;
            continue;
        }
        // Where char is signed, a byte above 0x7F is negative and would give an index outside
        // DIGITS. Byte 0xE9 becomes "%E9".
        const auto code = static_cast<unsigned char>(character);
        encoded += {'%', DIGITS[code >> 4], DIGITS[code & 15]};
    }
    return encoded;
}

std::string percentDecoded(std::string_view text) {
    std::string decoded;
    for (std::size_t i = 0; i < text.size(); ++i) {
        unsigned char code = 0;
        // The rest holds at least the character at i, so substr(1, 2) can't throw. Near the end it
        // gives fewer than two digits, and the "%" is kept.
        const std::string_view digits = text.substr(i).substr(1, 2);
        const char* end = digits.data() + digits.size();
        const bool isCode =
            text[i] == '%' && digits.size() == 2 && std::from_chars(digits.data(), end, code, 16).ptr == end;
        decoded += isCode ? static_cast<char>(code) : text[i];
        i += isCode ? 2 : 0;
    }
    return decoded;
}

std::string writeUrlVariables(const UrlVariables& variables) {
    std::string text;
    for (const auto& [name, value] : variables)
        text += (text.empty() ? "" : "&") + percentEncoded(name) + "=" + percentEncoded(value);
    return text;
}

UrlVariables readUrlVariables(std::string_view text) {
    std::string plain(text);
    std::ranges::replace(plain, '+', ' '); // a real "+" is written as a code
    UrlVariables variables;
    for (std::string_view rest = plain; !rest.empty();) {
        const std::string_view part = rest.substr(0, rest.find('&'));
        // The last part has no "&" behind it, so one more than its size would be too much.
        rest.remove_prefix(std::min(part.size() + 1, rest.size()));
        const std::size_t equals = part.find('=');
        if (equals == std::string_view::npos)
            throw DataError("a variable without a value");
        variables.insert_or_assign(percentDecoded(part.substr(0, equals)), percentDecoded(part.substr(equals + 1)));
    }
    return variables;
}

} // namespace quintfell
