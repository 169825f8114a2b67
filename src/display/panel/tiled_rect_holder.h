#pragma once

#include "display/frames/frame_group.h"
#include "display/panel/tiled_rect_render.h"

namespace quintfell {

// One strip of a panel: its header, body or footer. Loads the pieces and places the drawn strip, which may be larger
// than its logical rectangle (for example by a shadow) or smaller.
class TiledRectHolder {
public:
    explicit TiledRectHolder(std::function<void()> loaded);

    // Returns the description, with missing keys taken from the resource that its "style" names.
    static Archive withStyle(const Archive& description);

    // Reads a description that withStyle() has completed. If all pieces are loaded already, calls back as the last step
    // of this function.
    void serialize(const Archive& styled);

    bool ready() const { return m_pieces.ready(); }
    void attachTo(DisplayNode& container) { m_render.attachTo(container); }
    void setVisible(bool visible) { m_render.setVisible(visible); }
    void applyColor(Color color) { m_render.applyColor(color); }
    void move(double x, double y) { m_render.move(x - m_left, y - m_top); }

    void setSize(double width, double height, std::optional<Rectangle> hole = std::nullopt);

    double realWidth() const { return m_render.realWidth() - m_left - m_right; }
    double realHeight() const { return m_render.realHeight() - m_top - m_bottom; }

    DebugNodeInfo debug_nodeInfo() const { return m_pieces.debug_nodeInfo(); }

private:
    void showPieces();

    TiledRectRender m_render;
    bool m_horizontalFlip = false;
    bool m_verticalFlip = false;

    // The distances by which the drawn strip is larger than the logical rectangle.
    double m_left = 0;
    double m_right = 0;
    double m_top = 0;
    double m_bottom = 0;

    FrameGroup m_pieces;
};

} // namespace quintfell
