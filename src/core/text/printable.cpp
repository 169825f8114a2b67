#include "core/text/printable.h"

#include "core/text/utf8.h"

namespace quintfell {

// Returns true for a control character: one below the space, 0x7F, or 0x80 to 0x9F. In UTF-8 the last group follows the
// byte 0xC2, but some terminals also obey it without that byte. So every stray continuation byte counts too.
static bool isControl(std::string_view character) {
    const auto first = static_cast<unsigned char>(character[0]);
    if (first == 0xC2 && character.size() > 1)
        return static_cast<unsigned char>(character[1]) < 0xA0;
    return first < ' ' || first == 0x7F || continuesCharacter(character[0]);
}

std::string printable(std::string_view text) {
    std::string kept;
    while (!text.empty())
        if (const std::string_view character = takeCharacter(text); character == "\n" || !isControl(character))
            kept += character;
    return kept;
}

} // namespace quintfell
