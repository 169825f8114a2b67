/*
 * Splits log texts into lines, keeps them with their colours and lays out the page that starts at
 * m_position. Scrolling goes through scrollTo(), which clamps the position and refills the text
 * box if the view is shown.
 */
#include "app/tools/console_log_view.h"

#include <algorithm>
#include <span>

namespace quintfell {

ConsoleLogView::ConsoleLogView() {
    m_box.attachTo(*this);
}

void ConsoleLogView::setShown(bool shown) {
    m_shown = shown;
    refill();
}

void ConsoleLogView::writeLines(std::string_view text, Color color) {
    // Must be read before the lines are added, because they move the last position.
    const bool follows = m_position == lastPosition();
    // The loop still runs when begin equals the size, so an empty text gives one empty line, and
    // "a\n" gives "a" and an empty line.
    for (std::size_t begin = 0; begin <= text.size();) {
        const std::size_t end = std::min(text.find('\n', begin), text.size());
        std::string line = validUtf8(text.substr(begin, end - begin));
        std::erase(line, '\r'); // it would start a line that isn't in m_lines
        m_lines.push_back({std::move(line), color});
        begin = end + 1;
    }
    if (follows)
        scrollToTheEnd();
}

RichText ConsoleLogView::page() const {
    RichText page;
    const std::span<const Line> rest = std::span(m_lines).subspan(m_position);
    for (const Line& line : rest.first(std::min<std::size_t>(rest.size(), ConsoleSkin::LOG_LINES_NUM))) {
        if (!page.spans.empty())
            page.text += '\n';
        // The span must be made before the line is appended, because it takes the present length
        // of the page as its start.
        page.spans.push_back(
            {.begin = page.text.size(), .end = page.text.size() + line.text.size(), .color = line.color});
        page.text += line.text;
    }
    return page;
}

// With 40 lines the last page starts at index 11. With 29 lines or fewer it starts at 0.
int ConsoleLogView::lastPosition() const {
    return std::max(0, static_cast<int>(m_lines.size()) - ConsoleSkin::LOG_LINES_NUM);
}

void ConsoleLogView::scrollTo(int position) {
    m_position = std::clamp(position, 0, lastPosition());
    refill();
}

void ConsoleLogView::refill() {
    if (m_shown)
        m_box.setText(page(), ConsoleSkin::MESSAGE_LEVEL_TRACE_COLOR);
}

} // namespace quintfell
