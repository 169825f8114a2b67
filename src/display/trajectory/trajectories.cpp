#include "display/trajectory/trajectories.h"

namespace quintfell {

LinearTrajectory::LinearTrajectory(Point from, Point to, int frames, const Scales& scales, int delayOnStart)
    : m_from(from), m_to(to), m_frames(frames), m_scales(scales), m_delayOnStart(delayOnStart) {}

void LinearTrajectory::updatePoints(std::optional<Point> from, std::optional<Point> to) {
    m_from = from.value_or(m_from);
    m_to = to.value_or(m_to);
}

void LinearTrajectory::tick() {
    if (m_delayOnStart > 0)
        --m_delayOnStart;
    else if (!complete())
        ++m_frame;
}

std::optional<Transform> LinearTrajectory::transform() const {
    const Point position = getPosition();
    const Point scale = m_scales.start + (m_scales.finish - m_scales.start) * phase();
    return Transform::compose(position.x, position.y, 0, scale.x, scale.y, 1);
}

std::optional<Transform> DistortionTrajectory::transform() const {
    const Transform* current = m_distortion.transformOrNull();
    return current ? std::optional(*current) : std::nullopt;
}

} // namespace quintfell
