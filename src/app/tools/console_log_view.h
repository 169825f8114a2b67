#pragma once

#include "app/tools/console_skin.h"
#include "display/text/text_box.h"

#include <string>
#include <string_view>
#include <vector>

namespace quintfell {

// The log in the console. It keeps all lines and shows one page of them. The page follows new lines unless the
// developer has scrolled away from the end. No text is laid out while the view is hidden.
class ConsoleLogView : public DisplayNodePassive {
public:
    static constexpr int PAGE = ConsoleSkin::LOG_LINES_NUM - 1;

    ConsoleLogView();

    void setShown(bool shown);

    // Adds a text, which may have several lines.
    void writeLines(std::string_view text, Color color);

    void scrollBy(int lines) { scrollTo(m_position + lines); }
    void scrollToTheBeginning() { scrollTo(0); }
    void scrollToTheEnd() { scrollTo(lastPosition()); }

    // Returns the visible lines, each in its colour.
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
    int m_position = 0; // the index of the first visible line
    bool m_shown = false;
    TextBox m_box{ConsoleSkin::lookOf(ConsoleSkin::LOG_VIEW)};
};

} // namespace quintfell
