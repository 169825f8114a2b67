#pragma once

#include "core/math/transform.h"
#include "graphics/blend_mode.h"

#include <cstdint>
#include <functional>
#include <span>

namespace quintfell {

class DisplayNode;
class Texture;

// A corner of a triangle in the coordinates of the node that draws it. Colour and alpha are straight; the painter
// multiplies them.
struct Vertex {
    float x = 0;
    float y = 0;
    float u = 0; // 0 to 1 over the texture page
    float v = 0;
    Color color = WHITE;
    float alpha = 1;
};

// What nodes draw themselves with while the tree is walked. It gathers the triangles in one buffer, which is sent off
// when the walk is over: the pages that it was given must stay as they are until then.
class Painter {
public:
    virtual ~Painter() = default;

    // Three indices make a triangle. Placement and alpha come from the node that draws, and so does an AUTO blend mode.
    virtual void triangles(const Texture& page, std::span<const Vertex> vertices,
                           std::span<const std::uint16_t> indices, BlendMode mode = BlendMode::AUTO) = 0;

    // Four corners at a time: top left, top right, bottom left, bottom right. Enlarged pixels are mixed, or stay sharp.
    virtual void quads(const Texture& page, std::span<const Vertex> corners, BlendMode mode = BlendMode::AUTO,
                       bool smooth = true) = 0;

    // Draws a node, placed in the node that draws now, with all that is inside it.
    virtual void node(const DisplayNode& node) = 0;

    // What the content draws has one more placement between itself and the node that draws now.
    virtual void placed(const Matrix& placement, const std::function<void()>& content) = 0;

    // What the content draws goes into the texture instead, wiped before, from its top left corner on.
    virtual void into(const Texture& target, const std::function<void()>& content) = 0;

    // Pixels for one unit of the tree: how fine a picture has to be that is made for this screen.
    virtual double scale() const = 0;

    // Where such a picture stays crisp: a point of the node that draws now, moved to the nearest corner of a pixel. In
    // a node that is turned or stretched there is no such point, and it stays.
    virtual Point onPixel(Point local) const = 0;
};

} // namespace quintfell
