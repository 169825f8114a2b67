#pragma once

#include "display/progress/progress_render.h"
#include "display/progress/sector_render.h"
#include "graphics/picture.h"

namespace quintfell {

// Shows a sector of a picture, with a cap at each of its two edges. The caps turn with the edges.
class ProgressSectorRender : public IProgressRender {
public:
    ProgressSectorRender();

    // Reads "anglestart", "angleend", "centerDx" and "centerDy".
    void serialize(const Archive& description) override;

    // Takes the centre picture for the sector, and the others for the caps at its beginning and end. Without a centre
    // picture, all old pictures stay.
    void setResources(const Frame& begin, const Frame& center, const Frame& end) override;

    void setProgress(double begin, double end) override;

    // Stretches the picture. A side of 0 keeps its size.
    void setSize(double width, double height) override;

    // The angles are measured as in SectorRender, but the sector may open clockwise.
    void setRange(double start, double end) override;

    // Sets the centre of the sector, measured from the middle of the picture.
    void setCenterOffset(Point offset);

    Color color() const override { return m_sector.color(); }
    void applyColor(Color color) override;

    Rectangle bounds() const override { return m_bounds; }

private:
    void showSector(const Frame& frame);
    void build();
    void placeCap(Picture& cap, double angle);

    double m_start = 0;
    double m_sweep = 0; // counter-clockwise, like all angles here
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
