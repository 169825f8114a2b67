#pragma once

#include "graphics/frame.h"
#include "platform/text/text_layout.h"

#include <memory>
#include <optional>

namespace quintfell {

class Painter;

// The picture of a text. It is drawn once for the scale of the screen, and kept until the text changes.
class TextPicture {
public:
    // Draws the layout, or only a part of it. `at` is the place of its origin in the node.
    void draw(Painter& painter, const TextLayout& layout, Point at, const std::optional<Rectangle>& part = {});

    // Drops the picture. Call this when the text, its look or the visible part has changed.
    void forget() {
        m_scale = 0;
        m_frame.reset();
    }

private:
    void keep(const TextLayout::Drawing& drawing);

    double m_scale = 0; // the scale of the picture; 0 if there is none yet
    Rectangle m_place;
    std::shared_ptr<const Frame> m_frame; // null if the text is empty
};

} // namespace quintfell
