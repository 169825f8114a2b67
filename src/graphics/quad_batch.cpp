/*
 * Collects textured quads and hands them to the painter in the order in which they were added.
 * Every shape ends up in addQuad(), which appends four corners, extends the last run or starts a
 * new one, and widens the bounds. draw() then makes one call for each run.
 */
#include "graphics/quad_batch.h"

#include <cmath>

namespace quintfell {

void QuadBatch::reset() {
    // The run ends are indices into the corners, so both lists must be cleared together. This also
    // releases the links to the pages.
    m_corners.clear();
    m_runs.clear();
    m_bounds = {};
}

void QuadBatch::addFrame(const Frame& frame, const Matrix& placement, Color color, double alpha) {
    Corners corners = cornersOf(frame.place());
    for (Point& corner : corners)
        corner = placement.apply(corner);
    addQuad(frame, corners, cornersOf({0, 0, 1, 1}), color, alpha);
}

void QuadBatch::addQuad(const Frame& frame, const Corners& corners, const Corners& part, Color color, double alpha) {
    const Texture& page = *frame.texture;
    for (std::size_t i = 0; i < corners.size(); ++i) {
        // A fraction of 0.5 in a region that starts at 64 and is 32 wide gives (64 + 16) / 256 =
        // 0.3125 on a page of 256.
        const double u = (frame.region.x + part[i].x * frame.region.width) / page.width();
        const double v = (frame.region.y + part[i].y * frame.region.height) / page.height();
        m_corners.push_back({static_cast<float>(corners[i].x), static_cast<float>(corners[i].y), static_cast<float>(u),
                             static_cast<float>(v), color, static_cast<float>(alpha)});
    }
    // Only the last run is compared, because joining an earlier one would change what lies on top.
    // Pages A, B, A therefore make three runs.
    if (m_runs.empty() || m_runs.back().page.get() != &page)
        m_runs.push_back({TextureLink(frame.texture), 0});
    m_runs.back().end = m_corners.size();

    const auto [left, right] = std::minmax({corners[0].x, corners[1].x, corners[2].x, corners[3].x});
    const auto [top, bottom] = std::minmax({corners[0].y, corners[1].y, corners[2].y, corners[3].y});
    m_bounds = m_bounds.united({left, top, right - left, bottom - top});
}

void QuadBatch::addRectangle(const Rectangle& rectangle, Color color, double alpha) {
    addQuad(Frame::empty(), cornersOf(rectangle), cornersOf({0, 0, 1, 1}), color, alpha);
}

void QuadBatch::addOutline(const Rectangle& r, Color color, double alpha, double thickness) {
    const auto lengthOf = [](double side) { return side == 0 ? 1 : side; };
    const double height = lengthOf(r.height);
    if (r.width == 0)
        return addRectangle({r.x, r.y, thickness, height}, color, alpha);
    // The top and bottom edges leave out the corners, which belong to the sides, so that a
    // translucent outline isn't darker there. A width of 10 with thickness 1 gives 8.
    const double inner = lengthOf(r.width - 2 * thickness);
    addRectangle({r.x + thickness, r.y, inner, thickness}, color, alpha);
    if (r.height == 0)
        return;
    addRectangle({r.right() - thickness, r.y, thickness, height}, color, alpha);
    addRectangle({r.x + thickness, r.bottom() - thickness, inner, thickness}, color, alpha);
    addRectangle({r.x, r.y, thickness, height}, color, alpha);
}

void QuadBatch::addLine(Point from, Point to, Color color, double alpha) {
    const double length = std::hypot(to.x - from.x, to.y - from.y);
    if (length == 0)
        return;
    // Half a unit at a right angle to the line. From (0, 0) to (10, 0) it is (0, 0.5), so the quad
    // reaches from y = -0.5 to 0.5. A length of 0 would divide by zero.
    const Point aside{(from.y - to.y) / (2 * length), (to.x - from.x) / (2 * length)};
    addQuad(Frame::empty(), {from - aside, to - aside, from + aside, to + aside}, cornersOf({0, 0, 1, 1}), color,
            alpha);
}

void QuadBatch::draw(Painter& painter) const {
    std::size_t begin = 0;
    for (const Run& run : m_runs) {
        // A run begins where the previous one ended: ends of 8 and 12 give the corners 0 to 7 and
        // 8 to 11.
        painter.quads(*run.page.get(), std::span(m_corners).subspan(begin, run.end - begin));
        begin = run.end;
    }
}

} // namespace quintfell
