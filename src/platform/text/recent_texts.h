#pragma once

#include "platform/text/text_layout.h"

#include <string>

namespace quintfell {

// A cache of plain texts with their layouts and drawings. Most texts appear again, for example in the next row of a
// list or when a window is opened again. Laying out and drawing texts takes most of the time for opening a window.
class RecentTexts {
public:
    static TextLayout layOut(const std::string& text, const TextStyle& style, double width, TextWrap wrap);

    // Empties the cache. Call this when the fonts have changed.
    static void forget();
};

} // namespace quintfell
