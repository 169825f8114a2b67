#pragma once

#include "platform/text/text_layout.h"

#include <string>

namespace quintfell {

// The plain texts that were laid out lately, with their drawings. Most texts come again, in the next row of a list or
// when a window opens once more, and setting and drawing them is most of what a window costs.
class RecentTexts {
public:
    static TextLayout layOut(const std::string& text, const TextStyle& style, double width, TextWrap wrap);

    // The fonts have changed.
    static void forget();
};

} // namespace quintfell
