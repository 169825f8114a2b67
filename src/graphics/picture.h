#pragma once

#include "graphics/display_node.h"
#include "graphics/frame.h"

namespace quintfell {

// A node that shows one frame. The frame can be tinted, cropped and fitted into a box.
class Picture : public DisplayNode {
public:
    Picture() : Picture(Frame::empty()) {}

    explicit Picture(const Frame& frame);

    const Frame& frame() const { return m_frame; }

    // Shows another frame with the same placement, colour and crop.
    void update(const Frame& frame);

    Color color() const { return m_color; }
    void applyColor(Color color) { m_color = color; }

    // Sets the opacity of the picture, which is multiplied by that of the node.
    void applyAlpha(double alpha);

    // Switch this off for pictures whose pixels should stay sharp when they are enlarged.
    void setSmoothing(bool on) { m_smoothing = on; }

    // Shows only a part of the picture, at its place in the whole. The part is in fractions of the untrimmed size.
    void crop(const Rectangle& part);

    // Scales the node so that the untrimmed picture has this size. A size of 0 leaves that axis unscaled.
    void setSize(double width, double height);
    void setWidth(double width);
    void setHeight(double height);

    // Centres the picture in the box, and shrinks it if it is too large.
    void fitInner(double width, double height);

    // The box of the untrimmed picture at the node's scale, without the node's position.
    Rectangle bounds() const;

    // Replaces this picture in the tree by the other one, and returns the other one.
    Picture& replaceBy(Picture& other);

protected:
    void draw(Painter& painter) const override;
    Rectangle contentBounds() const override;

private:
    static constexpr Rectangle WHOLE{0, 0, 1, 1};

    Frame m_frame;
    TextureLink m_link;
    Color m_color = WHITE;
    std::uint8_t m_opacity = 255; // 0 to 255, since a screen shows no finer steps
    bool m_smoothing = true;
    Rectangle m_crop = WHOLE;
    Point m_inset; // the offset that centres the picture in its box
};

} // namespace quintfell
