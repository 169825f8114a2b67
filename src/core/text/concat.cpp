#include "core/text/concat.h"

#include <charconv>
#include <cmath>

namespace quintfell {

std::string numberText(double number) {
    if (std::isnan(number))
        return "NaN";
    if (std::isinf(number))
        return number > 0 ? "Infinity" : "-Infinity";
    // Only very large and very small numbers are written with an exponent.
    const double size = std::abs(number);
    const bool writtenOut = size == 0 || (size >= 1e-6 && size < 1e21);
    char digits[40];
    const auto end = std::to_chars(digits, digits + sizeof digits, number == 0 ? 0 : number,
                                   writtenOut ? std::chars_format::fixed : std::chars_format::scientific);
    std::string text(digits, end.ptr);
    if (const std::size_t exponent = text.find('e') + 2; !writtenOut && text[exponent] == '0') // "1e-07" is 1e-7
        text.erase(exponent, 1);
    return text;
}

} // namespace quintfell
