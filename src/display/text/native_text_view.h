#pragma once

#include "display/text/text_box.h"

#include <string>
#include <string_view>

namespace quintfell {

// A longer text in a box, plain or with tags (see RichText), that its owner scrolls by whole lines.
class NativeTextView : public DisplayNode {
public:
    explicit NativeTextView(const Archive& archive);

    double width() const { return m_box.width(); }
    double height() const { return m_box.height(); }

    void updateSize(double width, double height);

    // A new text is shown from its beginning.
    void setText(std::string_view text);

    // The line at the top, counted from 1, times the font size. Setting it cuts to a whole line, and goes no further
    // than to where the last line is seen.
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
