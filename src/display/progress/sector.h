#pragma once

#include "core/serialization/type_factory.h"
#include "display/frames/frame_loader.h"
#include "display/progress/sector_render.h"
#include "graphics/visual.h"

namespace quintfell {

// Shows a sector of a picture. Its owner sets the two angles, which are measured as in SectorRender.
class Sector : public IVisual, public ISerializable {
public:
    Sector();

    // Reads "frame", "centerDx" and "centerDy".
    void serialize(const Archive& archive) override;

    void setSector(double angle1, double angle2);

    DisplayNode& node() override { return m_render; }

    // Returns the box around the visible sector.
    Rectangle bounds() const override { return m_render.getBoundsInParent(); }

    Color color() const { return m_render.color(); }
    void applyColor(Color color) override { m_render.applyColor(color); }

    DebugNodeInfo debug_nodeInfo() const { return m_picture.debug_nodeInfo(); }

private:
    void onLoaded();

    SectorRender m_render;
    Point m_centerOffset;
    FrameLoader m_picture;
};

} // namespace quintfell
