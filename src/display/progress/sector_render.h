#pragma once

#include "graphics/frame.h"
#include "graphics/quad_batch.h"

#include <string_view>

namespace quintfell {

// Draws the sector of a picture between two angles around a centre, counter-clockwise from the first angle to the
// second. Angles are in degrees: 0 points right, 90 points up.
class SectorRender : public QuadBatch {
public:
    // Sets the picture and the centre of the sector, as an offset from the middle of the picture. An x or y that leads
    // out of the picture counts as 0, and a warning with the owner's name is logged.
    void setResource(const Frame& frame, Point centerOffset, std::string_view owner);

    // Has no texture until setResource() was called.
    const Frame& frame() const { return m_frame; }

    // Equal angles show nothing, and a full turn shows the whole picture.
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
