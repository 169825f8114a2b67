#include "display/progress/progress_arrow_render.h"

#include "core/math/math_utils.h"
#include "core/math/numbers.h"
#include "core/serialization/archive.h"

namespace quintfell {

ProgressArrowRender::ProgressArrowRender() {
    m_arrow.attachTo(*this);
    setProgress(0, m_phase);
}

void ProgressArrowRender::serialize(const Archive& description) {
    setRange(description.getNumber("anglemin"), description.getNumber("anglemax", 180));
}

void ProgressArrowRender::setResources(const Frame&, const Frame& center, const Frame&) {
    m_arrow.update(center);
}

void ProgressArrowRender::setRange(double min, double max) {
    m_angleMin = min;
    m_angleMax = max;
    setProgress(0, m_phase);
}

void ProgressArrowRender::setProgress(double, double end) {
    m_phase = end;
    const double degrees = MathUtils::interpolate(end, m_angleMin, m_angleMax);
    m_arrow.setTransform(Transform::rotating(toRadians(degrees)));
}

} // namespace quintfell
