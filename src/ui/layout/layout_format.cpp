/*
 * Reads the size and alignment of an item from its description, and computes from them its
 * effective size and the place of its origin. The fixed and minimum lengths are applied on each
 * read, so the measured size is stored unchanged.
 */
#include "ui/layout/layout_format.h"

#include "core/text/concat.h"

namespace quintfell {

static std::optional<Align> alignOf(std::string_view word, std::string_view center, std::string_view end) {
    if (word.empty())
        return std::nullopt;
    if (word == center)
        return Align::CENTER;
    if (word == end)
        return Align::END;
    return word == "justify" ? Align::JUSTIFY : Align::START;
}

std::optional<Align> horizontalAlign(std::string_view word) {
    return alignOf(word, "center", "right");
}

// The middle has its own word here: "center" is unknown on this axis and gives START.
std::optional<Align> verticalAlign(std::string_view word) {
    return alignOf(word, "middle", "bottom");
}

Constraints Constraints::create(const Archive& archive) {
    return {archive.getNumber("left"), archive.getNumber("top"), archive.getNumber("right"),
            archive.getNumber("bottom")};
}

std::string Constraints::toString() const {
    return concat("left:", left, ", top:", top, ", right:", right, ", bottom:", bottom);
}

void LayoutItemFormat::serialize(const Archive& archive) {
    m_userX = archive.getNumber("x");
    m_userY = archive.getNumber("y");
    m_userWidth = archive.getNumber("width", SIZE_NOT_SET);
    m_userHeight = archive.getNumber("height", SIZE_NOT_SET);
    m_minWidth = archive.getNumber("minWidth", SIZE_NOT_SET);
    m_minHeight = archive.getNumber("minHeight", SIZE_NOT_SET);
    m_zeroh = horizontalAlign(archive.getString("zeroh")).value_or(Align::START);
    m_zerov = verticalAlign(archive.getString("zerov")).value_or(Align::START);
    m_align = horizontalAlign(archive.getString("align"));
    m_valign = verticalAlign(archive.getString("valign"));
}

// A fixed length wins even over the minimum: fixed 50 with minimum 100 gives 50. Without a fixed
// one, minimum 100 and measured 80 give 100.
static double effectiveLength(double fixed, double least, double measured) {
    if (fixed != LayoutItemFormat::SIZE_NOT_SET)
        return fixed;
    return least == LayoutItemFormat::SIZE_NOT_SET || least < measured ? measured : least;
}

double LayoutItemFormat::getWidth(double measured) const {
    return effectiveLength(m_userWidth, m_minWidth, measured);
}

double LayoutItemFormat::getHeight(double measured) const {
    return effectiveLength(m_userHeight, m_minHeight, measured);
}

Rectangle LayoutItemFormat::box() const {
    return {-width() * shareBefore(m_zeroh), -height() * shareBefore(m_zerov), width(), height()};
}

// Subtracting the box's corner undoes the offset of the origin. For a centered origin, a width of
// 80, a corner at 10 and an own x of 5, the result is 10 + 5 + 40 = 55, and the box starts at 15.
Point LayoutItemFormat::movePosition(Point corner) const {
    const Rectangle own = box();
    return {corner.x + m_userX - own.x, corner.y + m_userY - own.y};
}

Point LayoutItemFormat::centerPosition() const {
    const Rectangle own = box();
    return {own.x + own.width / 2, own.y + own.height / 2};
}

} // namespace quintfell
