#pragma once

#include "app/tools/console_skin.h"
#include "display/text/text_box.h"

#include <string>
#include <string_view>
#include <vector>

namespace quintfell {

// All lines that the console has shown, and the page of them that can be seen. It follows new lines unless the reader
// has scrolled away from the end. While it is hidden no text is laid out.
class ConsoleLogView : public DisplayNodePassive {
public:
    static constexpr int PAGE = ConsoleSkin::LOG_LINES_NUM - 1;

    ConsoleLogView();

    void setShown(bool shown);

    // The text is cut at its line breaks.
    void writeLines(std::string_view text, Color color);

    void scrollBy(int lines) { scrollTo(m_position + lines); }
    void scrollToTheBeginning() { scrollTo(0); }
    void scrollToTheEnd() { scrollTo(lastPosition()); }

    // What can be seen, each line in its colour.
    RichText page() const;

private:
    struct Line {
        std::string text;
        Color color;
    };

    int lastPosition() const;
    void scrollTo(int position);
    void refill();

    std::vector<Line> m_lines;
    int m_position = 0; // of the first line that can be seen
    bool m_shown = false;
    TextBox m_box{ConsoleSkin::lookOf(ConsoleSkin::LOG_VIEW)};
};

} // namespace quintfell
