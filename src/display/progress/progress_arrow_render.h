#pragma once

#include "display/progress/progress_render.h"
#include "graphics/picture.h"

namespace quintfell {

// A needle that turns about its picture's origin from one angle to another, clockwise in degrees.
class ProgressArrowRender : public IProgressRender {
public:
    ProgressArrowRender(double angleMin, double angleMax);

    // The centre is the needle.
    void setResources(const Frame& begin, const Frame& center, const Frame& end) override;

    void setProgress(double begin, double end) override;

    void applyColor(Color color) override { m_arrow.applyColor(color); }
    Rectangle bounds() const override { return m_arrow.frame().originalBound; }

private:
    double m_angleMin;
    double m_angleMax;
    Picture m_arrow{Frame{}};
};

} // namespace quintfell
