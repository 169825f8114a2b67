#pragma once

#include "graphics/frame.h"
#include "graphics/quad_batch.h"

#include <string_view>

namespace quintfell {

// Shows the slice of a picture that a ray sweeps as it turns about a centre, counter-clockwise on the screen from one
// angle to another. Angles are in degrees: 0 points right, 90 up.
class SectorRender : public QuadBatch {
public:
    // The centre's offset is measured from the middle of the picture; one that leads out of it counts as 0, with a
    // warning in the name of the owner.
    void setResource(const Frame& frame, Point centerOffset, std::string_view owner);

    // Without a texture before the first one.
    const Frame& frame() const { return m_frame; }

    // Equal angles show nothing, a full turn the whole picture.
    void drawSector(double angle1, double angle2);

    Color color() const { return m_color; }
    void applyColor(Color color);

    // In the picture's own coordinates.
    Point center() const { return m_center; }

private:
    void addWedge(double angle1, double angle2);

    Frame m_frame;
    TextureLink m_link;
    Point m_center;
    double m_angle1 = 0;
    double m_angle2 = 0;
    Color m_color = WHITE;
};

} // namespace quintfell
