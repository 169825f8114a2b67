#pragma once

#include "core/text/concat.h"

#include <cstdint>
#include <map>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace quintfell::StringUtils {

// True for blanks, tabs, form feeds and line ends.
bool isWhitespace(char letter);

// Returns the text without white space at its ends.
std::string_view trim(std::string_view text);

// Like trim(), for a text that may be missing.
std::optional<std::string_view> stripSpaces(std::optional<std::string_view> text);

// Converts only the letters A to Z.
std::string lowerCased(std::string_view text);

// Returns the pieces between the separators, including empty ones. An empty text has no pieces.
std::vector<std::string> split(std::string_view text, char separator);

// Returns all lines that aren't blank, each trimmed.
std::vector<std::string> splitMultiline(std::string_view text);

// Reads the number at the beginning of the text and ignores the rest. An integer may be hexadecimal ("0x1A") and is
// wrapped to 32 bits.
std::int32_t safeParseInt(std::string_view text, std::int32_t otherwise);
double safeParseNumber(std::string_view text, double otherwise);

// Reads "true", "1", "false" or "0", in upper or lower case.
bool safeParseBoolean(std::string_view text, bool otherwise);

// Reads texts such as "key=value". The first "=" separates the two. Texts without a "=" are skipped.
std::map<std::string, std::string, std::less<>> parseKeyValuePairs(std::span<const std::string> texts);

// Replaces "{0}", "{1}" and so on by the values, one after the other. So a value may itself contain the place of a
// later one.
std::string substitute(std::string text, const std::vector<std::string>& values);

template <class... Values>
std::string substitute(std::string text, const Values&... values) {
    return substitute(std::move(text), std::vector<std::string>{concat(values)...});
}

// Writes the number with its sign, also if it is positive or 0, as in "+0".
std::string deltaToString(std::int32_t delta);
std::string formatUIntWithLeadingZeros(std::uint32_t number, std::size_t width);

// Writes an amount of cents, such as "0,07" for 7.
std::string formatCentsCurrency(std::uint32_t cents);

// Replaces every digit by a 5, which gives a text of about the greatest width.
std::string makeDigitsPlaceholder(std::string text);

// Returns the first name out of a full name.
std::string shortName(std::string_view fullName);

// Shortens a name such as "selectedCatView" to "selectedCV".
std::string shortenString(std::string_view text);

bool isValidEmail(std::string_view text);
bool isValidPhoneNumber(std::string_view text);

} // namespace quintfell::StringUtils
