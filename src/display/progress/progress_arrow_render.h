#pragma once

#include "display/progress/progress_render.h"
#include "graphics/picture.h"

namespace quintfell {

// A needle that turns around the origin of its picture, between two angles. They are in degrees, clockwise.
class ProgressArrowRender : public IProgressRender {
public:
    ProgressArrowRender();

    // Reads "anglemin" and "anglemax".
    void serialize(const Archive& description) override;

    // Takes the centre picture as the needle and ignores the others.
    void setResources(const Frame& begin, const Frame& center, const Frame& end) override;

    void setProgress(double begin, double end) override;

    // Does nothing, because the needle always has the size of its picture.
    void setSize(double, double) override {}

    void setRange(double min, double max) override;
    Color color() const override { return m_arrow.color(); }
    void applyColor(Color color) override { m_arrow.applyColor(color); }
    Rectangle bounds() const override { return m_arrow.frame().originalBound; }

private:
    double m_angleMin = 0;
    double m_angleMax = 180;
    double m_phase = 1; // 1 until setProgress() is called
    Picture m_arrow{Frame{}};
};

} // namespace quintfell
