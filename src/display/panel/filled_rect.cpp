/*
 * Draws one plain quad, reading size and colour anew on each draw, so the setters have nothing to
 * rebuild.
 */
#include "display/panel/filled_rect.h"

#include "graphics/frame.h"
#include "graphics/painter.h"

#include <array>

namespace quintfell {

void FilledRect::reset(double width, double height) {
    m_width = width;
    m_height = height;
}

void FilledRect::draw(Painter& painter) const {
    const auto corner = [this](double x, double y) {
        return Vertex{static_cast<float>(x), static_cast<float>(y), 0, 0, m_color};
    };
    // The corners run top left, top right, bottom left, bottom right.
    const std::array corners{corner(0, 0), corner(m_width, 0), corner(0, m_height), corner(m_width, m_height)};
    painter.quads(*Frame::empty().texture, corners);
}

} // namespace quintfell
