#pragma once

#include "display/text/text_box.h"

#include <string>
#include <string_view>

namespace quintfell {

// Shows a long text in a box, plain or with tags (see RichText). Its owner can scroll it by whole lines.
class NativeTextView : public DisplayNode {
public:
    explicit NativeTextView(const Archive& archive);

    double width() const { return m_box.width(); }
    double height() const { return m_box.height(); }

    void updateSize(double width, double height);

    // Sets the text and scrolls to its beginning. The same text changes nothing, not even the scrolling.
    void setText(std::string_view text);

    // The number of the top line, counted from 1, multiplied by the font size. Setting it rounds down to a whole line,
    // and stops where the last line is visible.
    double scrollV() const { return m_line * m_lineHeight; }

    void setScrollV(double scroll);

private:
    void scrollToLine(int line);

    std::string m_text;
    bool cfg_isHtml;
    double m_lineHeight;
    Color m_color;
    int m_line = 1;
    TextBox m_box;
};

} // namespace quintfell
