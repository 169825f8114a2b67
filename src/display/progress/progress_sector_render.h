#pragma once

#include "display/progress/progress_render.h"
#include "display/progress/sector_render.h"
#include "graphics/picture.h"

namespace quintfell {

// Opens a sector of a picture around a centre, with caps that are turned to the two edges of what is shown.
class ProgressSectorRender : public IProgressRender {
public:
    ProgressSectorRender();

    // From "anglestart", "angleend", "centerDx" and "centerDy".
    void serialize(const Archive& description) override;

    // The centre is the sector's picture, the others are the caps at the beginning and the end.
    void setResources(const Frame& begin, const Frame& center, const Frame& end) override;

    void setProgress(double begin, double end) override;

    // Stretches the picture; 0 leaves it as it is.
    void setSize(double width, double height) override;

    // The angles are those of SectorRender.
    void setRange(double start, double end) override;

    // From the middle of the picture.
    void setCenterOffset(Point offset);

    Color color() const override { return m_sector.color(); }
    void applyColor(Color color) override;

    Rectangle bounds() const override { return m_bounds; }

private:
    void showSector(const Frame& frame);
    void build();
    void placeCap(Picture& cap, double angle);

    double m_start = 0;
    double m_sweep = 0; // counter-clockwise, as all angles
    Point m_centerOffset;
    Size m_size;
    double m_begin = 0;
    double m_end = 0;
    Rectangle m_bounds;
    SectorRender m_sector;
    Picture m_beginCap{Frame{}};
    Picture m_endCap{Frame{}};
};

} // namespace quintfell
