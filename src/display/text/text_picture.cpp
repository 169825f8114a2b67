/*
 * Draws a text as one textured quad. The bitmap is made when the painter's scale differs from the
 * kept one, which forget() brings about by resetting it, and is placed on a shared page.
 */
#include "display/text/text_picture.h"

#include "graphics/painter.h"
#include "graphics/shared_pages.h"

#include <array>

namespace quintfell {

void TextPicture::draw(Painter& painter, const TextLayout& layout, Point at, const std::optional<Rectangle>& part) {
    if (m_scale != painter.scale()) {
        m_scale = painter.scale();
        part ? keep(layout.draw(m_scale, *part)) : keep(layout.draw(m_scale));
    }
    // keep() leaves no frame for an empty bitmap, but m_scale is set by then, so an empty text
    // isn't made into a picture again at each draw.
    if (!m_frame)
        return;
    const Texture& page = *m_frame->texture;
    const Rectangle& region = m_frame->region;
    const Point corner = painter.onPixel(at + Point{m_place.x, m_place.y});
    const auto vertex = [&](double right, double down) {
        return Vertex{static_cast<float>(corner.x + right * m_place.width),
                      static_cast<float>(corner.y + down * m_place.height),
                      static_cast<float>((region.x + right * region.width) / page.width()),
                      static_cast<float>((region.y + down * region.height) / page.height())};
    };
    painter.quads(page, std::array{vertex(0, 0), vertex(1, 0), vertex(0, 1), vertex(1, 1)});
}

void TextPicture::keep(const TextLayout::Drawing& drawing) {
    m_place = drawing.place;
    m_frame = drawing.bitmap.pixels.empty() ? nullptr : SharedPages::add(drawing.bitmap);
}

} // namespace quintfell
