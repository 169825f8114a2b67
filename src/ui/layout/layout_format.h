#pragma once

#include "core/math/geometry.h"
#include "core/serialization/archive.h"

#include <optional>
#include <string>
#include <string_view>

namespace quintfell {

// The alignment along one axis. START is left or top, END is right or bottom.
enum class Align { START, CENTER, END, JUSTIFY };

// Returns nothing for an empty word, and START for an unknown one.
std::optional<Align> horizontalAlign(std::string_view word);
std::optional<Align> verticalAlign(std::string_view word);

// Returns the part of the free space that lies before an item with this alignment.
inline double shareBefore(Align align) {
    return align == Align::CENTER ? 0.5 : align == Align::END ? 1 : 0;
}

// The margins on the four sides.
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

// The size and the alignment of an item, which the "format" of its description gives.
struct LayoutItemFormat {
    static constexpr double SIZE_NOT_SET = -1;

    // Doesn't change the measured size.
    void serialize(const Archive& archive);

    void setMeasured(Size size) {
        m_width = size.width;
        m_height = size.height;
    }

    // Return the fixed length. If there is none, return the measured one, but at least the minimum.
    double getWidth(double measured) const;
    double getHeight(double measured) const;
    double width() const { return getWidth(m_width); }
    double height() const { return getHeight(m_height); }

    // Returns the item's box relative to its origin.
    Rectangle box() const;

    // Returns the place for the origin if a layout puts the top left corner here. Adds the item's own x and y.
    Point movePosition(Point corner) const;
    Point centerPosition() const;

    double m_width = 0; // measured in the last arrangement
    double m_height = 0;
    double m_userWidth = SIZE_NOT_SET;
    double m_userHeight = SIZE_NOT_SET;
    double m_minWidth = SIZE_NOT_SET;
    double m_minHeight = SIZE_NOT_SET;
    double m_userX = 0;
    double m_userY = 0;
    Align m_zeroh = Align::START; // the place of the origin within the box
    Align m_zerov = Align::START;
    std::optional<Align> m_align; // if empty, the parent's layout decides
    std::optional<Align> m_valign;
};

} // namespace quintfell
