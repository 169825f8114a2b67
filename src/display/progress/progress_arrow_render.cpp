#include "display/progress/progress_arrow_render.h"

#include "core/math/math_utils.h"
#include "core/math/numbers.h"

namespace quintfell {

ProgressArrowRender::ProgressArrowRender(double angleMin, double angleMax)
    : m_angleMin(angleMin), m_angleMax(angleMax) {
    m_arrow.attachTo(*this);
    setProgress(0, 1);
}

void ProgressArrowRender::setResources(const Frame&, const Frame& center, const Frame&) {
    m_arrow.update(center);
}

void ProgressArrowRender::setProgress(double, double end) {
    const double degrees = MathUtils::interpolate(end, m_angleMin, m_angleMax);
    m_arrow.setTransform(Transform::rotating(toRadians(degrees)));
}

} // namespace quintfell
