#pragma once

#include "core/serialization/type_factory.h"
#include "display/frames/frame_loader.h"
#include "display/progress/sector_render.h"
#include "graphics/visual.h"

namespace quintfell {

// A slice of a picture, between two angles that its owner sets at any time. They are those of SectorRender.
class Sector : public IVisual, public ISerializable {
public:
    Sector();

    // From "frame", "centerDx" and "centerDy".
    void serialize(const Archive& archive) override;

    void setSector(double angle1, double angle2);

    DisplayNode& node() override { return m_render; }

    // Around the slice.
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
