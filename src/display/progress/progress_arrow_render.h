#pragma once

#include "display/progress/progress_render.h"
#include "graphics/picture.h"

namespace quintfell {

// A needle that turns about its picture's origin from one angle to another, clockwise in degrees.
class ProgressArrowRender : public IProgressRender {
public:
    ProgressArrowRender();

    // From "anglemin" and "anglemax".
    void serialize(const Archive& description) override;

    // The centre is the needle.
    void setResources(const Frame& begin, const Frame& center, const Frame& end) override;

    void setProgress(double begin, double end) override;

    // It is always as large as its picture.
    void setSize(double, double) override {}

    void setRange(double min, double max) override;
    Color color() const override { return m_arrow.color(); }
    void applyColor(Color color) override { m_arrow.applyColor(color); }
    Rectangle bounds() const override { return m_arrow.frame().originalBound; }

private:
    double m_angleMin = 0;
    double m_angleMax = 180;
    double m_phase = 1; // until it is told otherwise
    Picture m_arrow{Frame{}};
};

} // namespace quintfell
