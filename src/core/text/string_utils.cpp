/*
 * Trims, splits, parses and formats texts. The safeParse functions return the caller's fallback if
 * they find no value, and the two for numbers first call trim() and then takeSign(). Letter case
 * is judged by the ASCII ranges, so the bytes of other UTF-8 characters pass through unchanged.
 * trim() and stripSpaces() return views, so the caller's text must outlive their results.
 */
#include "core/text/string_utils.h"

#include "core/math/numbers.h"

#include <algorithm>
#include <charconv>
#include <cstdlib>
#include <iterator>
#include <limits>

namespace quintfell::StringUtils {

namespace {

constexpr std::string_view WHITESPACE = " \t\r\n\f";
constexpr std::string_view DIGITS = "0123456789";

// Removes a sign from the front. Returns true if it was a minus.
bool takeSign(std::string_view& text) {
    // Takes one sign at most: "--5" leaves "-5", which both number parsers then refuse.
    const bool isNegative = text.starts_with('-');
    if (isNegative || text.starts_with('+'))
        text.remove_prefix(1);
    return isNegative;
}

} // namespace

bool isWhitespace(char letter) {
    return WHITESPACE.find(letter) != std::string_view::npos;
}

std::string_view trim(std::string_view text) {
    const std::size_t begin = text.find_first_not_of(WHITESPACE);
    // A text of nothing but whitespace has no last letter to measure to, so it is answered first.
    return begin == std::string_view::npos ? "" : text.substr(begin, text.find_last_not_of(WHITESPACE) - begin + 1);
}

std::optional<std::string_view> stripSpaces(std::optional<std::string_view> text) {
    return text ? std::optional(trim(*text)) : std::nullopt;
}

std::string lowerCased(std::string_view text) {
    std::string lower(text);
    for (char& letter : lower)
        if (letter >= 'A' && letter <= 'Z')
            letter = static_cast<char>(letter - 'A' + 'a');
    return lower;
}

std::vector<std::string> split(std::string_view text, char separator) {
    std::vector<std::string> pieces;
    // Each round starts one past the separator that ended the last piece. "a,b," is cut at 0, 2
    // and 4 and gives "a", "b" and an empty piece, since begin may equal the size. An empty text
    // gives no pieces.
    for (std::size_t begin = 0; !text.empty() && begin <= text.size(); begin += pieces.back().size() + 1)
        pieces.emplace_back(text.substr(begin, text.find(separator, begin) - begin));
    return pieces;
}

std::vector<std::string> splitMultiline(std::string_view text) {
    std::vector<std::string> lines;
    // trim() also removes the CR that a CR LF line break leaves at the end of a piece.
    for (const std::string& piece : split(text, '\n'))
        if (const std::string_view line = trim(piece); !line.empty())
            lines.emplace_back(line);
    return lines;
}

std::int32_t safeParseInt(std::string_view text, std::int32_t otherwise) {
    text = trim(text);
    const bool isNegative = takeSign(text);
    const bool isHexadecimal = text.starts_with("0x") || text.starts_with("0X");
    if (isHexadecimal)
        text.remove_prefix(2);

    const int base = isHexadecimal ? 16 : 10;
    // A double, so that a long row of digits doesn't overflow an int before toInt32() receives it.
    double number = 0;
    std::size_t length = 0;
    for (; length < text.size(); ++length) {
        int digit = 0;
        // Tests a single character, so the first one that is no digit in this base ends the
        // number: "12px" gives 12, and "0x" without digits gives the fallback.
        if (std::from_chars(&text[length], &text[length] + 1, digit, base).ec != std::errc())
            break;
        number = number * base + digit;
    }
    return length == 0 ? otherwise : toInt32(isNegative ? -number : number);
}

double safeParseNumber(std::string_view text, double otherwise) {
    text = trim(text);
    const double sign = takeSign(text) ? -1 : 1;
    if (text.starts_with("Infinity"))
        return sign * std::numeric_limits<double>::infinity();
    // from_chars would also accept words such as "inf".
    if (text.find_first_of(DIGITS) != (text.starts_with('.') ? 1 : 0))
        return otherwise;
    double number = 0;
    // On this error from_chars leaves the number at 0. strtod tells the two cases apart: "1e999"
    // becomes infinity and "1e-999" becomes 0. It needs a terminated text, hence the copy.
    if (std::from_chars(text.data(), text.data() + text.size(), number).ec == std::errc::result_out_of_range)
        number = std::strtod(std::string(text).c_str(), nullptr); // the number is too large or too small for from_chars
    return sign * number;
}

bool safeParseBoolean(std::string_view text, bool otherwise) {
    // The text isn't trimmed, so " true" gives the fallback.
    const std::string lower = lowerCased(text);
    if (lower == "true" || lower == "1")
        return true;
    return lower == "false" || lower == "0" ? false : otherwise;
}

std::map<std::string, std::string, std::less<>> parseKeyValuePairs(std::span<const std::string> texts) {
    std::map<std::string, std::string, std::less<>> pairs;
    // Splits at the first "=", so "a=b=c" maps "a" to "b=c". Texts without one are skipped, and a
    // later text replaces an earlier one with the same key.
    for (const std::string& text : texts)
        if (const std::size_t equals = text.find('='); equals != std::string::npos)
            pairs.insert_or_assign(text.substr(0, equals), text.substr(equals + 1));
    return pairs;
}

std::string substitute(std::string text, const std::vector<std::string>& values) {
    for (std::size_t i = 0; i < values.size(); ++i) {
        const std::string place = concat("{", i, "}");
        // The search goes on behind the inserted value. Otherwise a value that contains its own
        // place, such as "{0}", would be replaced without end.
        for (std::size_t at = text.find(place); at != std::string::npos; at = text.find(place, at + values[i].size()))
            text.replace(at, place.size(), values[i]);
    }
    return text;
}

std::string deltaToString(std::int32_t delta) {
    return concat(delta >= 0 ? "+" : "", delta);
}

std::string formatUIntWithLeadingZeros(std::uint32_t number, std::size_t width) {
    const std::string digits = std::to_string(number);
    // The min() keeps the unsigned subtraction from wrapping for long numbers: with width 2, 7
    // gives "07" and 123 stays "123".
    return std::string(width - std::min(width, digits.size()), '0') + digits;
}

std::string formatCentsCurrency(std::uint32_t cents) {
    // 1205 cents give "12,05".
    return concat(cents / 100, ",", formatUIntWithLeadingZeros(cents % 100, 2));
}

std::string makeDigitsPlaceholder(std::string text) {
    // "1:09" becomes "5:55".
    std::replace_if(
        text.begin(), text.end(), [](char letter) { return DIGITS.find(letter) != std::string_view::npos; }, '5');
    return text;
}

std::string shortName(std::string_view fullName) {
    // Without a space, find() returns npos and the whole name is kept.
    return std::string(fullName.substr(0, fullName.find(' ')));
}

std::string shortenString(std::string_view text) {
    const auto isCapital = [](char letter) { return letter >= 'A' && letter <= 'Z'; };
    // What precedes the first capital is kept whole, and after that just the capitals:
    // "teamBlueWins" becomes "teamBW".
    const auto firstCapital = std::find_if(text.begin(), text.end(), isCapital);
    std::string shortened(text.begin(), firstCapital);
    std::copy_if(firstCapital, text.end(), std::back_inserter(shortened), isCapital);
    return shortened;
}

bool isValidEmail(std::string_view text) {
    constexpr std::string_view LETTERS = "abcdefghijklmnopqrstuvwxyz";
    const std::string lower = lowerCased(text);
    // Both cuts are capped at the size, so a text without "@" gives an empty host and is refused
    // by the length check.
    const std::size_t at = std::min(lower.find('@'), lower.size());
    const std::string_view name = std::string_view(lower).substr(0, at);
    const std::string_view host = std::string_view(lower).substr(std::min(at + 1, lower.size()));
    const auto hasOnlyNameLetters = [&](std::string_view part) {
        return part.find_first_not_of("abcdefghijklmnopqrstuvwxyz0123456789_.-") == std::string_view::npos;
    };
    // The host must end with a dot and a domain such as "com", and have at least two characters before that dot.
    return !name.empty() && host.size() >= 5 && hasOnlyNameLetters(name) && hasOnlyNameLetters(host) &&
           host.find_first_of(".-") != 0 && host.find('.', 2) <= host.size() - 3 &&
           host.substr(host.size() - 2).find_first_not_of(LETTERS) == std::string_view::npos;
}

bool isValidPhoneNumber(std::string_view text) {
    return !text.empty() && text.find_first_not_of("0123456789+- ()") == std::string_view::npos;
}

} // namespace quintfell::StringUtils
