#pragma once

#include "core/math/transform.h"
#include "graphics/blend_mode.h"

#include <cstdint>
#include <functional>
#include <span>

namespace quintfell {

class DisplayNode;
class Texture;

// A corner of a triangle, in the coordinates of the node that draws it. The colour isn't multiplied by alpha yet; the
// painter does that.
struct Vertex {
    float x = 0;
    float y = 0;
    float u = 0; // from 0 to 1 across the texture page
    float v = 0;
    Color color = WHITE;
    float alpha = 1;
};

// The interface with which nodes draw themselves. The triangles are collected in one buffer, which is sent to the GPU
// after the whole tree was walked. The given pages must not change until then.
class Painter {
public:
    virtual ~Painter() = default;

    // Draws triangles, each given by three indices. The current node adds its placement and alpha, and its blend mode
    // in place of AUTO.
    virtual void triangles(const Texture& page, std::span<const Vertex> vertices,
                           std::span<const std::uint16_t> indices, BlendMode mode = BlendMode::AUTO) = 0;

    // Draws rectangles, each given by four corners: top left, top right, bottom left, bottom right. With `smooth`,
    // enlarged pixels are blended into each other.
    virtual void quads(const Texture& page, std::span<const Vertex> corners, BlendMode mode = BlendMode::AUTO,
                       bool smooth = true) = 0;

    // Draws a node and its children, placed relative to the current node.
    virtual void node(const DisplayNode& node) = 0;

    // Draws the content with one more placement between it and the current node.
    virtual void placed(const Matrix& placement, const std::function<void()>& content) = 0;

    // Clears the texture and draws the content into it. The content's origin is the texture's top left corner.
    virtual void into(const Texture& target, const std::function<void()>& content) = 0;

    // The number of pixels for one unit of the tree. A picture that is made for this screen needs this resolution.
    virtual double scale() const = 0;

    // Moves a point of the current node to the nearest corner of a pixel, so that a picture that was made for scale()
    // stays crisp there. Returns the point unchanged if the node is rotated or scaled.
    virtual Point onPixel(Point local) const = 0;
};

} // namespace quintfell
