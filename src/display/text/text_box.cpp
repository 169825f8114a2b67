#include "display/text/text_box.h"

#include "core/logger/logger.h"
#include "core/math/numbers.h"
#include "core/serialization/archive.h"
#include "core/text/concat.h"
#include "display/text/font_ref.h"
#include "graphics/painter.h"

#include <algorithm>

namespace quintfell {

// The empty space around the text, in addition to the margins of the description.
static constexpr double PADDING = 2;

TextBox::Look TextBox::Look::from(const Archive& archive, std::string_view owner) {
    if (!archive.hasKey("width") || !archive.hasKey("height"))
        Logger::error(concat("Not specified width or height in ", owner, ".serialize(ar)"));
    Look look;
    look.style.font = fontNameByFontRef(archive.getString("fontref", DEFAULT_FONTREF));
    look.style.size = archive.getNumber("fontsize", 12);
    look.style.align = textAlignFromString(archive.getString("align", "center"));
    look.style.color = toUInt32(archive.getNumber("color"));
    look.style.kerning = archive.getBool("kerning");
    look.width = archive.getNumber("width");
    look.height = archive.getNumber("height");
    look.wordWrap = archive.getBool("wordWrap");
    if (archive.getBool("background", true))
        look.background = toUInt32(archive.getNumber("backgroundColor", WHITE));
    if (archive.getBool("border", true))
        look.border = toUInt32(archive.getNumber("borderColor"));
    return look;
}

TextBox::TextBox(Look look) : m_look(std::move(look)), m_layout({}, m_look.style) {
    m_border.attachTo(*this);
    updateSize(m_look.width, m_look.height);
}

void TextBox::updateSize(double width, double height) {
    m_look.width = width;
    m_look.height = height;
    const Rectangle box{0, 0, width, height};
    setClipRect(box);
    m_background.reset();
    if (m_look.background)
        m_background.addRectangle(box, *m_look.background);
    m_border.reset();
    if (m_look.border)
        m_border.addOutline(box, *m_look.border);
    layOut();
}

void TextBox::setText(RichText text, Color color) {
    m_text = std::move(text);
    m_look.style.color = color;
    layOut();
}

void TextBox::layOut() {
    m_layout = TextLayout(m_text, m_look.style, room().width, m_look.wordWrap ? TextWrap::ANYWHERE : TextWrap::NONE);
    m_picture.forget();
}

Rectangle TextBox::room() const {
    return {m_look.leftMargin + PADDING, PADDING, m_look.width - m_look.leftMargin - m_look.rightMargin - 2 * PADDING,
            m_look.height - 2 * PADDING};
}

Point TextBox::textPlace() const {
    const Rectangle text = m_layout.bounds();
    const Rectangle free = room();
    const double besideText = std::max(0.0, free.width - text.width);
    const double aboveText = m_look.halfwayUp ? (free.height - text.height) / 2 : 0;
    return Point{free.x - text.x + besideText * static_cast<int>(m_look.style.align) / 2, free.y + aboveText} -
           m_scrolled;
}

void TextBox::scrollTo(Point scrolled) {
    if (m_scrolled == scrolled)
        return;
    m_scrolled = scrolled;
    m_picture.forget();
}

void TextBox::draw(Painter& painter) const {
    const Point place = textPlace();
    painter.node(m_background);
    painter.node(m_marks);
    const Rectangle shown = room();
    m_picture.draw(painter, m_layout, place,
                   Rectangle{shown.x - place.x, shown.y - place.y, shown.width, shown.height});
}

} // namespace quintfell
