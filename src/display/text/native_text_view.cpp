#include "display/text/native_text_view.h"

#include "core/math/numbers.h"
#include "core/serialization/archive.h"

#include <algorithm>

namespace quintfell {

static TextBox::Look viewLookFrom(const Archive& archive) {
    TextBox::Look look = TextBox::Look::from(archive, "NativeTextView");
    look.leftMargin = archive.getNumber("leftMargin");
    look.rightMargin = archive.getNumber("rightMargin");
    return look;
}

NativeTextView::NativeTextView(const Archive& archive)
    : cfg_isHtml(archive.getBool("html")),
      m_lineHeight(archive.getNumber("fontsize", 12)),
      m_color(toUInt32(archive.getNumber("color"))),
      m_box(viewLookFrom(archive)) {
    move(archive.getNumber("x"), archive.getNumber("y"));
    m_box.attachTo(*this);
}

void NativeTextView::updateSize(double width, double height) {
    m_box.updateSize(width, height);
    scrollToLine(m_line);
}

void NativeTextView::setText(std::string_view text) {
    if (m_text == text)
        return;
    m_text = text;
    m_box.setText(cfg_isHtml ? RichText::fromHtml(m_text) : RichText{m_text, {}}, m_color);
    scrollToLine(1);
}

void NativeTextView::setScrollV(double scroll) {
    scrollToLine(toInt32(scroll / m_lineHeight));
}

void NativeTextView::scrollToLine(int line) {
    const std::vector<double> tops = m_box.layout().lineTops();
    const double lowest = m_box.layout().bounds().height - m_box.room().height;
    const auto last = std::ranges::find_if(tops, [&](double top) { return top >= lowest; });
    m_line = std::clamp(line, 1, static_cast<int>(std::min(last, tops.end() - 1) - tops.begin()) + 1);
    m_box.scrollTo({0, tops[static_cast<std::size_t>(m_line - 1)]});
}

} // namespace quintfell
