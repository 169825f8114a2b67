#pragma once

#include "core/serialization/type_factory.h"
#include "display/panel/tiled_rect_holder.h"
#include "graphics/visual.h"

namespace quintfell {

// A panel of any size, with a body and an optional header and footer. The body may have a hole that shows what lies
// behind the panel. A style resource describes the look, and the panel's own description overrides it.
class TiledRect : public IVisual, public ISerializable {
public:
    // Makes a panel and moves it to the "x" and "y" of the description.
    static std::unique_ptr<TiledRect> create(const Archive& archive);

    // Can be called again for a visible panel. The old pictures stay until the new ones have loaded. If all are loaded
    // already, calls back as the last step of this function.
    void serialize(const Archive& archive) override;

    // The hole is in the panel's coordinates. If the centre is tiled in both directions, the hole only counts if it
    // covers the whole centre.
    void setSize(double width, double height, const std::optional<Rectangle>& hole = std::nullopt);

    // The requested size.
    double width() const { return m_width; }

    double height() const { return m_height; }

    // The real size, which is known once the pictures have loaded.
    double realWidth() const { return m_realWidth; }

    double realHeight() const { return m_realHeight; }
    DisplayNode& node() override { return m_canvas; }

    Rectangle bounds() const override;
    void applyColor(Color color) override;

private:
    using Strip = std::unique_ptr<TiledRectHolder>;

    // Attaches the strip above those that were prepared before.
    void prepare(Strip& strip, bool wanted);
    void onLoaded();
    void layOut();

    // Returns the real height of the body.
    double layOutBody(double width, double height, double top);

    DisplayNode m_canvas;
    Strip m_header;
    Strip m_middle;
    Strip m_footer;
    double m_width = 0;
    double m_height = 0;
    double cfg_width = -1; // a size of 0 or more replaces the requested one
    double cfg_height = -1;
    std::optional<Rectangle> m_hole;
    double m_realWidth = 0;
    double m_realHeight = 0;
    bool m_reading = false;
};

} // namespace quintfell
