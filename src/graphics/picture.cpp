/*
 * Turns one frame into a single textured quad. The size methods only rewrite the node's transform,
 * while crop, inset, tint and opacity are stored and take effect when the node is drawn. For that,
 * contentBounds() finds the box that is visible in the node's coordinates, and draw() maps the
 * edges of this box back to the texture page.
 */
#include "graphics/picture.h"

#include "graphics/painter.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace quintfell {

Picture::Picture(const Frame& frame) : m_frame(frame), m_link(frame.texture) {}

void Picture::update(const Frame& frame) {
    // The scale and inset from fitInner() aren't computed again, so they still suit the size of
    // the previous frame.
    m_frame = frame;
    m_link = TextureLink(frame.texture);
}

void Picture::applyAlpha(double alpha) {
    // The limit of 1 keeps the result within a byte, and 0.5 becomes 128. Negative values and NaN
    // fail the comparison and give 0.
    m_opacity = alpha > 0 ? static_cast<std::uint8_t>(std::lround(std::min(alpha, 1.0) * 255)) : 0;
}

void Picture::crop(const Rectangle& part) {
    m_crop = part;
}

static double scaleTo(double size, double length) {
    return size == 0 || length == 0 ? 1 : size / length;
}

void Picture::setSize(double width, double height) {
    const Rectangle& bound = m_frame.originalBound;
    // Both off-diagonal entries become 0, so setting a size removes a rotation. Position and alpha
    // are kept.
    setTransform(Transform({scaleTo(width, bound.width), 0, 0, scaleTo(height, bound.height), x(), y()}, alpha()));
}

void Picture::setWidth(double width) {
    setTransform(Transform({scaleTo(width, m_frame.originalBound.width), 0, 0, matrix().d, x(), y()}, alpha()));
}

void Picture::setHeight(double height) {
    setTransform(Transform({matrix().a, 0, 0, scaleTo(height, m_frame.originalBound.height), x(), y()}, alpha()));
}

void Picture::fitInner(double width, double height) {
    const Rectangle& bound = m_frame.originalBound;
    const bool fits = bound.width != 0 && bound.height != 0 && width != 0 && height != 0;
    const double scale = fits ? std::min({width / bound.width, height / bound.height, 1.0}) : 1;
    // The inset is in units before scaling, hence the division. A picture of 200 x 100 in a box of
    // 100 x 100 gets scale 0.5 and inset (0, 50), which is 25 units above it on the outside.
    m_inset = fits ? Point{(width / scale - bound.width) / 2, (height / scale - bound.height) / 2} : Point();
    setTransform(Transform({scale, 0, 0, scale, x(), y()}, alpha()));
}

Rectangle Picture::bounds() const {
    const Rectangle& bound = m_frame.originalBound;
    return {(bound.x + m_inset.x) * matrix().a, (bound.y + m_inset.y) * matrix().d, bound.width * matrix().a,
            bound.height * matrix().d};
}

Picture& Picture::replaceBy(Picture& other) {
    DisplayNode* container = parent();
    if (!container || &other == this)
        return other;
    // The other picture must leave first. If it is an earlier child of the same container, its
    // removal moves this picture down by one index.
    other.detachFromParent();
    const auto place = std::ranges::find(container->children(), this) - container->children().begin();
    detachFromParent();
    other.attachTo(*container, static_cast<std::size_t>(place));
    return other;
}

Rectangle Picture::contentBounds() const {
    const Rectangle& bound = m_frame.originalBound;
    Rectangle shown = m_frame.place();
    // The crop refers to the untrimmed size, but only untrimmed pixels exist. With a bound from 0
    // to 100 and pixels from 20 to 60, a crop of the right half leaves 50 to 60.
    if (m_crop != WHOLE)
        shown = shown.intersection({bound.x + m_crop.x * bound.width, bound.y + m_crop.y * bound.height,
                                    m_crop.width * bound.width, m_crop.height * bound.height});
    return {shown.x + m_inset.x, shown.y + m_inset.y, shown.width, shown.height};
}

void Picture::draw(Painter& painter) const {
    const Rectangle shown = contentBounds();
    if (shown.empty())
        return;
    const Texture& page = *m_frame.texture;
    const Rectangle place = m_frame.place();
    const Rectangle& region = m_frame.region;
    struct Edge {
        float place;
        float onPage;
    };
    const auto across = [&](double x) {
        // Reverses the inset and the frame's offset, then converts to pixels of the region. If 50
        // units show 100 pixels starting at 100 on a page of 1000, then 25 units in gives 150 /
        // 1000 = 0.15.
        const double pixels = region.width * (x - m_inset.x - place.x) / place.width;
        return Edge{static_cast<float>(x), static_cast<float>((region.x + pixels) / page.width())};
    };
    const auto down = [&](double y) {
        const double pixels = region.height * (y - m_inset.y - place.y) / place.height;
        return Edge{static_cast<float>(y), static_cast<float>((region.y + pixels) / page.height())};
    };
    const float opacity = static_cast<float>(m_opacity) / 255;
    const auto corner = [&](const Edge& x, const Edge& y) {
        return Vertex{x.place, y.place, x.onPage, y.onPage, m_color, opacity};
    };
    const Edge left = across(shown.x);
    const Edge right = across(shown.right());
    const Edge top = down(shown.y);
    const Edge bottom = down(shown.bottom());
    const std::array corners{corner(left, top), corner(right, top), corner(left, bottom), corner(right, bottom)};
    painter.quads(page, corners, BlendMode::AUTO, m_smoothing);
}

} // namespace quintfell
