#pragma once

#include "core/serialization/type_factory.h"
#include "display/panel/tiled_rect_holder.h"
#include "graphics/visual.h"

namespace quintfell {

// A panel of any size, with an optional header above its body and a footer below. The body may leave out a hole through
// which one sees what lies behind. A style resource says how it looks; the panel's own description overrides it.
class TiledRect : public IVisual, public ISerializable {
public:
    // Made in its place: at the "x" and "y" of the description.
    static std::unique_ptr<TiledRect> create(const Archive& archive);

    // May be called again on a panel that is shown: until the new pictures are there, the old ones stay. Calls back as
    // its last thing when all are there.
    void serialize(const Archive& archive) override;

    // The hole is in the panel's coordinates.
    void setSize(double width, double height, const std::optional<Rectangle>& hole = std::nullopt);

    // What was asked for.
    double width() const { return m_width; }

    double height() const { return m_height; }

    // What the panel covers; known once its pictures are there.
    double realWidth() const { return m_realWidth; }

    double realHeight() const { return m_realHeight; }
    DisplayNode& node() override { return m_canvas; }

    Rectangle bounds() const override;
    void applyColor(Color color) override;

private:
    using Strip = std::unique_ptr<TiledRectHolder>;

    // On top of those that were prepared before.
    void prepare(Strip& strip, bool wanted);
    void onLoaded();
    void layOut();

    // Answers how high the body really is.
    double layOutBody(double width, double height, double top);

    DisplayNode m_canvas;
    Strip m_header;
    Strip m_middle;
    Strip m_footer;
    double m_width = 0;
    double m_height = 0;
    double cfg_width = -1; // a size of 0 or more stands in for the one asked for
    double cfg_height = -1;
    std::optional<Rectangle> m_hole;
    double m_realWidth = 0;
    double m_realHeight = 0;
    bool m_reading = false;
};

} // namespace quintfell
