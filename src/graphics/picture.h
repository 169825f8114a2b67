#pragma once

#include "graphics/display_node.h"
#include "graphics/frame.h"

namespace quintfell {

// A node that shows one frame, tinted, cropped or fitted into a box.
class Picture : public DisplayNode {
public:
    Picture() : Picture(Frame::empty()) {}

    explicit Picture(const Frame& frame);

    const Frame& frame() const { return m_frame; }

    // Shows another frame; placement, colour and crop stay.
    void update(const Frame& frame);

    void applyColor(Color color) { m_color = color; }

    // Shows only a part, in fractions of the untrimmed picture, at the place where it lies in the whole.
    void crop(const Rectangle& part);

    // Scales the node to a size of the untrimmed picture; a size of 0 leaves its axis unscaled.
    void setSize(double width, double height);

    // Shrinks the picture into the box, never enlarges it, and centres it there.
    void fitInner(double width, double height);

    // The untrimmed picture at the node's scale, without its position.
    Rectangle bounds() const;

protected:
    void draw(Painter& painter) const override;
    Rectangle contentBounds() const override;

private:
    static constexpr Rectangle WHOLE{0, 0, 1, 1};

    Frame m_frame;
    TextureLink m_link;
    Color m_color = WHITE;
    Rectangle m_crop = WHOLE;
    Point m_inset; // centres the picture in its box
};

} // namespace quintfell
