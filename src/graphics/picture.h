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

    Color color() const { return m_color; }
    void applyColor(Color color) { m_color = color; }

    // The opacity of the picture, beside that of the node.
    void applyAlpha(double alpha);

    // Off for pictures whose pixels should stay visible when they are enlarged.
    void setSmoothing(bool on) { m_smoothing = on; }

    // Shows only a part, in fractions of the untrimmed picture, at the place where it lies in the whole.
    void crop(const Rectangle& part);

    // Scales the node to a size of the untrimmed picture; a size of 0 leaves its axis unscaled.
    void setSize(double width, double height);
    void setWidth(double width);
    void setHeight(double height);

    // Shrinks the picture into the box, never enlarges it, and centres it there.
    void fitInner(double width, double height);

    // The untrimmed picture at the node's scale, without its position.
    Rectangle bounds() const;

    // Puts the other picture where this one lies in the tree, if it lies anywhere, and answers it.
    Picture& replaceBy(Picture& other);

protected:
    void draw(Painter& painter) const override;
    Rectangle contentBounds() const override;

private:
    static constexpr Rectangle WHOLE{0, 0, 1, 1};

    Frame m_frame;
    TextureLink m_link;
    Color m_color = WHITE;
    std::uint8_t m_opacity = 255; // as fine as the screen can show it
    bool m_smoothing = true;
    Rectangle m_crop = WHOLE;
    Point m_inset; // centres the picture in its box
};

} // namespace quintfell
