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

// Blanks, tabs and line ends.
bool isWhitespace(char letter);

// Without white space around it.
std::string_view trim(std::string_view text);

// The same for a text that may be none, and then stays so.
std::optional<std::string_view> stripSpaces(std::optional<std::string_view> text);

// Letters beyond A to Z stay as they are.
std::string lowerCased(std::string_view text);

// What stands between the separators, empty pieces too. An empty text has none.
std::vector<std::string> split(std::string_view text, char separator);

// The lines that hold anything, each trimmed.
std::vector<std::string> splitMultiline(std::string_view text);

// What the text begins with; the rest is ignored. An integer may be hexadecimal ("0x1A") and is wrapped to 32 bits.
std::int32_t safeParseInt(std::string_view text, std::int32_t otherwise);
double safeParseNumber(std::string_view text, double otherwise);

// "true", "1", "false" or "0", in any case.
bool safeParseBoolean(std::string_view text, bool otherwise);

// From texts such as "key=value". The first "=" counts; texts without one are left out.
std::map<std::string, std::string, std::less<>> parseKeyValuePairs(std::span<const std::string> texts);

// Puts the values into the places "{0}", "{1}" and so on, one after the other: a value may hold the place of a later
// one.
std::string substitute(std::string text, const std::vector<std::string>& values);

template <class... Values>
std::string substitute(std::string text, const Values&... values) {
    return substitute(std::move(text), std::vector<std::string>{concat(values)...});
}

// With its sign also when it is positive, and "+0".
std::string deltaToString(std::int32_t delta);
std::string formatUIntWithLeadingZeros(std::uint32_t number, std::size_t width);

// 7 cents are "0,07".
std::string formatCentsCurrency(std::uint32_t cents);

// The widest text of this form: every digit is a 5.
std::string makeDigitsPlaceholder(std::string text);

// The first name of a full one.
std::string shortName(std::string_view fullName);

// "selectedCatView" is "selectedCV".
std::string shortenString(std::string_view text);

bool isValidEmail(std::string_view text);
bool isValidPhoneNumber(std::string_view text);

} // namespace quintfell::StringUtils
