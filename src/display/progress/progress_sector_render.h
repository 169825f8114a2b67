#pragma once

#include "display/progress/progress_render.h"
#include "display/progress/sector_render.h"
#include "graphics/picture.h"

namespace quintfell {

// Opens a sector of a picture around a centre, with caps that are turned to the two edges of what is shown.
class ProgressSectorRender : public IProgressRender {
public:
    // Angles are those of SectorRender, the offset is that of its centre.
    ProgressSectorRender(double angleStart, double angleEnd, Point centerOffset);

    // The centre is the sector's picture, the others are the caps at the beginning and the end.
    void setResources(const Frame& begin, const Frame& center, const Frame& end) override;

    void setProgress(double begin, double end) override;
    void applyColor(Color color) override;

    Rectangle bounds() const override { return m_bounds; }

private:
    void build();
    void placeCap(Picture& cap, double angle);

    double m_start;
    double m_sweep; // counter-clockwise, as all angles
    Point m_centerOffset;
    double m_begin = 0;
    double m_end = 0;
    Rectangle m_bounds;
    SectorRender m_sector;
    Picture m_beginCap{Frame{}};
    Picture m_endCap{Frame{}};
};

} // namespace quintfell
