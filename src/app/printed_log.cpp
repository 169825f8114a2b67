#include "app/printed_log.h"

#include "core/text/utf8.h"

#include <iostream>

namespace quintfell {

// Those below the blank, 0x7F, and 0x80 to 0x9F. The latter stand behind 0xC2 in UTF-8, but some terminals also obey
// them alone.
static bool isControl(std::string_view character) {
    const auto first = static_cast<unsigned char>(character[0]);
    if (first == 0xC2 && character.size() > 1)
        return static_cast<unsigned char>(character[1]) < 0xA0;
    return first < ' ' || first == 0x7F || continuesCharacter(character[0]);
}

// A terminal obeys control characters, and some of the texts are a server's. Line breaks stay, since the log has its
// own.
static std::string printable(std::string_view text) {
    std::string kept;
    while (!text.empty())
        if (const std::string_view character = takeCharacter(text); character == "\n" || !isControl(character))
            kept += character;
    return kept;
}

void PrintedLog::write(std::string_view message, MessageLevel level) {
    m_errors += level == MessageLevel::ERROR;
    if (level != MessageLevel::TRACE && level != MessageLevel::DEBUG)
        std::cerr << level.tag() << ' ' << printable(message) << '\n';
}

} // namespace quintfell
