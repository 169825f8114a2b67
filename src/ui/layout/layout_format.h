#pragma once

#include "core/math/geometry.h"
#include "core/serialization/archive.h"

#include <optional>
#include <string>
#include <string_view>

namespace quintfell {

// A place along one axis: left, centre and right across; top, middle and bottom down.
enum class Align { START, CENTER, END, JUSTIFY };

// None for the empty word; an unknown one is the start.
std::optional<Align> horizontalAlign(std::string_view word);
std::optional<Align> verticalAlign(std::string_view word);

// How much of the free room lies before something that is aligned so.
inline double shareBefore(Align align) {
    return align == Align::CENTER ? 0.5 : align == Align::END ? 1 : 0;
}

// A margin on four sides.
struct Constraints {
    static Constraints create(const Archive& archive);

    double across() const { return left + right; }
    double down() const { return top + bottom; }

    void setLeftRight(double margin) { left = right = margin; }
    void setTopBottom(double margin) { top = bottom = margin; }

    std::string toString() const;

    double left = 0;
    double top = 0;
    double right = 0;
    double bottom = 0;
};

// How large an item of the interface is and where it wants to be, from the "format" of its description.
struct LayoutItemFormat {
    static constexpr double SIZE_NOT_SET = -1;

    // What was measured stays.
    void serialize(const Archive& archive);

    // The size that counts: the fixed one, or else the measured one raised to the least.
    double getWidth(double measured) const;
    double getHeight(double measured) const;
    double width() const { return getWidth(m_width); }
    double height() const { return getHeight(m_height); }

    // The item's box as seen from its origin.
    Rectangle box() const;

    // Where the origin goes when a layout gives the item this top left corner.
    Point movePosition(Point corner) const;
    Point centerPosition() const;

    double m_width = 0; // as measured by the last arrangement
    double m_height = 0;
    double m_userWidth = SIZE_NOT_SET;
    double m_userHeight = SIZE_NOT_SET;
    double m_minWidth = SIZE_NOT_SET;
    double m_minHeight = SIZE_NOT_SET;
    double m_userX = 0;
    double m_userY = 0;
    Align m_zeroh = Align::START; // where the origin lies in the box
    Align m_zerov = Align::START;
    std::optional<Align> m_align; // none: as the parent's layout says
    std::optional<Align> m_valign;
};

} // namespace quintfell
