#pragma once

#include "graphics/frame.h"
#include "platform/text/text_layout.h"

#include <memory>
#include <optional>

namespace quintfell {

class Painter;

// What a node shows a text with: the text's picture, drawn once for the scale of the screen and kept until it changes.
class TextPicture {
public:
    // Draws the text with the layout's origin at a point of the node, or only a part of the layout.
    void draw(Painter& painter, const TextLayout& layout, Point at, const std::optional<Rectangle>& part = {});

    // The text, its look or the part to draw has changed.
    void forget() {
        m_scale = 0;
        m_frame.reset();
    }

private:
    void keep(const TextLayout::Drawing& drawing);

    double m_scale = 0; // none is drawn yet
    Rectangle m_place;
    std::shared_ptr<const Frame> m_frame; // none when there is nothing to see
};

} // namespace quintfell
