/*
 * Draws a node's children through a mask by rendering both into an offscreen texture and then
 * showing that texture as one quad. drawChildren() takes the area from maskedSize() and keeps a
 * render target of that many pixels until the pixel size changes. The mask hangs under m_mask,
 * which isn't attached to this node, so the ordinary drawing of the children doesn't include it.
 */
#include "graphics/display_node_masked.h"

#include "graphics/painter.h"
#include "graphics/texture.h"

#include <array>
#include <cmath>

namespace quintfell {

static constexpr double TOO_SMALL = 4;

DisplayNodeMasked::MaskScaling DisplayNodeMasked::scalingFromString(std::string_view name) {
    if (name == "horizontal")
        return MaskScaling::HORIZONTAL;
    return name == "vertical" ? MaskScaling::VERTICAL : MaskScaling::NONE;
}

DisplayNodeMasked::DisplayNodeMasked() {
    m_mask.setBlendMode(BlendMode::MASK);
}

DisplayNodeMasked::~DisplayNodeMasked() = default;

void DisplayNodeMasked::setMask(DisplayNode* mask) {
    m_mask.clear();
    if (mask)
        mask->attachTo(m_mask);
    else
        m_target.reset();
}

Size DisplayNodeMasked::maskedSize() const {
    if (hasCustomSize())
        return m_customSize;
    const Rectangle bounds = m_mask.getBounds();
    return {std::floor(bounds.width), std::floor(bounds.height)};
}

// The pictures of the mask may load at any time, so the mask is measured at each drawing.
Matrix DisplayNodeMasked::maskFitting() const {
    const Rectangle bounds = m_mask.getBounds();
    // The factors divide by the bounds, so an empty mask keeps both at 1. With a custom width of
    // 200 and a mask 50 wide, HORIZONTAL gives a = 4 and d = 1, so the height isn't stretched
    // along.
    const MaskScaling scaling = hasCustomSize() && !bounds.empty() ? m_scaling : MaskScaling::NONE;
    return {.a = scaling == MaskScaling::HORIZONTAL ? m_customSize.width / bounds.width : 1,
            .d = scaling == MaskScaling::VERTICAL ? m_customSize.height / bounds.height : 1};
}

void DisplayNodeMasked::drawChildren(Painter& painter) const {
    const Size size = maskedSize();
    if (!m_enabled || m_mask.children().empty() || size.width <= TOO_SMALL || size.height <= TOO_SMALL)
        return DisplayNode::drawChildren(painter);

    // Rounds up so that a partly covered last pixel still has room: 100.3 units at scale 2 are
    // 200.6, which gives 201 pixels.
    const auto pixels = [&](double length) { return static_cast<int>(std::ceil(length * painter.scale())); };
    const int width = pixels(size.width);
    const int height = pixels(size.height);
    if (!m_target || m_target->width() != width || m_target->height() != height)
        m_target = Texture::renderTarget(width, height);
    if (!m_target->loaded())
        return DisplayNode::drawChildren(painter);
    // The content must be in the target first, because the mask is blended with what is already
    // there.
    painter.into(*m_target, [&] {
        DisplayNode::drawChildren(painter);
        painter.placed(maskFitting(), [&] { painter.node(m_mask); });
    });

    // The quad's size is computed back from the whole pixels, so that texels and screen pixels
    // match one to one: 201 pixels at scale 2 make 100.5 units, not 100.3.
    const Point corner = painter.onPixel({});
    const auto left = static_cast<float>(corner.x);
    const auto top = static_cast<float>(corner.y);
    const auto right = static_cast<float>(corner.x + width / painter.scale());
    const auto bottom = static_cast<float>(corner.y + height / painter.scale());
    painter.quads(*m_target, std::array{Vertex{left, top, 0, 0}, Vertex{right, top, 1, 0}, Vertex{left, bottom, 0, 1},
                                        Vertex{right, bottom, 1, 1}});
}

} // namespace quintfell
