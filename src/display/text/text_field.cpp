#include "display/text/text_field.h"

#include "graphics/caps.h"
#include "graphics/painter.h"
#include "platform/text/fonts.h"
#include "platform/text/recent_texts.h"

#include <algorithm>
#include <cmath>

namespace quintfell {

// The empty space to the left and to the right of the text.
static constexpr double MARGIN = 2;

static const char* const FALLBACK_FONT = "Arial";

static constexpr Color MISFIT_COLOR = 0xFF2DFA;

VerticalAlign verticalAlignFromString(std::string_view name) {
    if (name == "center")
        return VerticalAlign::CENTER;
    return name == "bottom" ? VerticalAlign::BOTTOM : VerticalAlign::TOP;
}

TextField::TextField(Look look)
    : m_look(std::move(look)),
      m_showsMisfit(Caps::highlightTextThatDoesntFit),
      m_layout(setInLines(m_look.style.color)) {
    toggleTouchable(false);
    if (m_look.border)
        m_border.attachTo(*this);
    drawBorder();
}

bool TextField::update(std::string_view text) {
    if (m_text == text && !m_isHtml)
        return false;
    m_text = text;
    m_isHtml = false;
    m_inFallbackFont = m_look.fontFallback && !Fonts::covers(m_look.style.font, text);
    layOut();
    if (!m_dynamic)
        return m_look.autoWidth || m_look.autoSize;
    const double width = m_layout.bounds().width;
    if (m_reportedWidth > 0 && std::abs(width - m_reportedWidth) <= tolerance())
        return false;
    m_reportedWidth = width;
    return true;
}

bool TextField::updateHtml(std::string_view text) {
    if (m_text == text && m_isHtml)
        return false;
    m_text = text;
    m_isHtml = true;
    m_inFallbackFont = false;
    layOut();
    return true;
}

void TextField::setAutoWidth(bool on) {
    m_look.autoWidth = on;
    drawBorder();
}

void TextField::setFontFallback(bool on) {
    m_look.fontFallback = on;
    if (on || !m_inFallbackFont)
        return;
    m_inFallbackFont = false;
    layOut();
}

void TextField::setDynamic(bool on) {
    if (m_dynamic != on)
        m_reportedWidth = 0;
    m_dynamic = on;
}

// Breaks a long word only if the box grows with its text or the number of lines is limited. Otherwise the word may
// extend beyond the side of the box, which is easier to read than a rest of it below the box.
TextLayout TextField::setInLines(Color color) const {
    TextStyle style = m_look.style;
    style.color = color;
    if (m_inFallbackFont)
        style.font = FALLBACK_FONT;
    RichText html = m_isHtml ? RichText::fromHtml(m_text) : RichText();
    const auto set = [&](double width, TextWrap wrap) {
        return m_isHtml ? TextLayout(html, style, width, wrap) : RecentTexts::layOut(m_text, style, width, wrap);
    };
    if (m_look.maxWidth > 0) {
        const double scale = std::min(1.0, m_look.maxWidth / set(0, TextWrap::NONE).bounds().width);
        style.size *= scale;
        for (RichText::Span& span : html.spans)
            if (span.size)
                *span.size *= scale;
    }
    const bool breaksWords = m_look.autoSize || style.lines > 0;
    return set(m_look.width - 2 * MARGIN, breaksWords ? TextWrap::ANYWHERE : TextWrap::WORDS);
}

bool TextField::fits() const {
    const Rectangle text = m_layout.bounds();
    return text.width <= m_look.width - 2 * MARGIN && (m_look.autoSize || text.height <= m_look.height);
}

void TextField::layOut() {
    m_layout = setInLines(m_look.style.color);
    if (m_showsMisfit && !fits())
        m_layout = setInLines(MISFIT_COLOR);
    m_picture.forget();
    drawBorder();
}

void TextField::drawBorder() {
    if (!m_look.border)
        return;
    m_border.reset();
    m_border.addOutline(contentBounds(), m_look.style.color);
}

double TextField::width() const {
    if (!m_look.autoWidth)
        return m_look.width;
    const double text = m_reportedWidth > 0 ? m_reportedWidth + tolerance() : m_layout.bounds().width;
    return 2 * MARGIN + std::floor(text + 0.5);
}

double TextField::height() const {
    return m_look.autoSize ? m_layout.bounds().height : m_look.height;
}

Rectangle TextField::bounds() const {
    return Transform(matrix()).calculateBound(contentBounds());
}

// If the text is larger than its box, its beginning stays inside. Only a single line may extend above and below the
// box. With an automatic width the text is aligned within the narrow box, which is the one that layouts use.
Point TextField::textPlace() const {
    const Rectangle text = m_layout.bounds();
    const double besideText = std::max(0.0, width() - 2 * MARGIN - text.width);
    double aboveText = height() - text.height;
    if (aboveText < 0 && m_layout.lineCount() > 1)
        aboveText = 0;
    return {MARGIN - text.x + besideText * static_cast<int>(m_look.style.align) / 2,
            aboveText * static_cast<int>(m_look.verticalAlign) / 2};
}

Rectangle TextField::textBounds() const {
    const Rectangle text = m_layout.bounds();
    const Point place = textPlace();
    return {place.x + text.x, place.y + text.y, text.width, text.height};
}

void TextField::draw(Painter& painter) const {
    m_picture.draw(painter, m_layout, textPlace());
}

} // namespace quintfell
