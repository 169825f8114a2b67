#pragma once

#include "graphics/display_node.h"
#include "graphics/frame.h"
#include "graphics/painter.h"

#include <array>
#include <vector>

namespace quintfell {

// In this order: top left, top right, bottom left, bottom right.
using Corners = std::array<Point, 4>;

inline Corners cornersOf(const Rectangle& r) {
    return {Point{r.x, r.y}, Point{r.right(), r.y}, Point{r.x, r.bottom()}, Point{r.right(), r.bottom()}};
}

// A node that shows many pieces of pictures, such as the tiles of a panel or letters. It keeps them until it is reset.
class QuadBatch : public DisplayNode {
public:
    void reset();

    // Adds the whole frame at its own offset, transformed by the placement.
    void addFrame(const Frame& frame, const Matrix& placement = {}, Color color = WHITE, double alpha = 1);

    // Adds a part of the frame's region, stretched between four corners. The part is given in fractions from 0 to 1.
    void addQuad(const Frame& frame, const Corners& corners, const Corners& part, Color color = WHITE,
                 double alpha = 1);

    void addRectangle(const Rectangle& rectangle, Color color, double alpha = 1);

    // Adds an outline just inside the rectangle's edges. A rectangle without width or height becomes a single line.
    void addOutline(const Rectangle& rectangle, Color color, double alpha = 1, double thickness = 1);

    // Adds a line that is one unit wide.
    void addLine(Point from, Point to, Color color, double alpha = 1);

    bool empty() const { return m_corners.empty(); }

protected:
    void draw(Painter& painter) const override;

    Rectangle contentBounds() const override { return m_bounds; }

private:
    // Consecutive quads from the same page.
    struct Run {
        TextureLink page;
        std::size_t end; // the index in m_corners behind its last corner
    };

    std::vector<Vertex> m_corners;
    std::vector<Run> m_runs;
    Rectangle m_bounds;
};

} // namespace quintfell
