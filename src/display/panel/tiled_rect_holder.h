#pragma once

#include "display/frames/frame_group.h"
#include "display/panel/tiled_rect_render.h"

namespace quintfell {

// One strip of a panel: loads the pieces and keeps the drawn art in its place, which may reach beyond the strip's
// logical rectangle (a shadow, a frame) or stay inside it.
class TiledRectHolder {
public:
    explicit TiledRectHolder(std::function<void()> loaded);

    // The description with what it lacks taken from the resource that its "style" names.
    static Archive withStyle(const Archive& description);

    // Reads a description that has its style. Calls back as its last thing when all pieces are there.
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

    // How far the art reaches beyond the logical rectangle.
    double m_left = 0;
    double m_right = 0;
    double m_top = 0;
    double m_bottom = 0;

    FrameGroup m_pieces;
};

} // namespace quintfell
