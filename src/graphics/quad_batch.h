#pragma once

#include "graphics/display_node.h"
#include "graphics/frame.h"
#include "graphics/painter.h"

#include <array>
#include <vector>

namespace quintfell {

// Top left, top right, bottom left, bottom right.
using Corners = std::array<Point, 4>;

inline Corners cornersOf(const Rectangle& r) {
    return {Point{r.x, r.y}, Point{r.right(), r.y}, Point{r.x, r.bottom()}, Point{r.right(), r.bottom()}};
}

// A node that shows many pieces of pictures, kept until it is reset: tiles of panels, letters, sectors.
class QuadBatch : public DisplayNode {
public:
    void reset();

    // The frame as it stands, at its own offset, mapped by the placement.
    void addFrame(const Frame& frame, const Matrix& placement = {}, Color color = WHITE, double alpha = 1);

    // A part of the frame's region, in fractions of it from 0 to 1, on any four corners.
    void addQuad(const Frame& frame, const Corners& corners, const Corners& part, Color color = WHITE,
                 double alpha = 1);

    // One plain colour.
    void addRectangle(const Rectangle& rectangle, Color color, double alpha = 1);

    // Four plain bands just inside the rectangle's edges. One without a width or a height is a single line.
    void addOutline(const Rectangle& rectangle, Color color, double alpha = 1, double thickness = 1);

    // A plain band about one unit wide.
    void addLine(Point from, Point to, Color color, double alpha = 1);

    bool empty() const { return m_corners.empty(); }

protected:
    void draw(Painter& painter) const override;

    Rectangle contentBounds() const override { return m_bounds; }

private:
    // Neighbouring quads from one page.
    struct Run {
        TextureLink page;
        std::size_t end; // in m_corners
    };

    std::vector<Vertex> m_corners;
    std::vector<Run> m_runs;
    Rectangle m_bounds;
};

} // namespace quintfell
