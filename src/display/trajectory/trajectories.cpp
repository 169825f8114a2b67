/*
 * Turns a count of frames into a transform: tick() advances the count, phase() makes it a share of
 * the whole, and the calc methods give place, scale and alpha for it. A distortion brings its own
 * transform instead.
 */
#include "display/trajectory/trajectories.h"

#include "core/math/math_utils.h"

namespace quintfell {

TrajectoryBase::TrajectoryBase(int frames, const Scales& scales, int delayOnStart)
    : m_frames(frames), m_scales(scales), m_delayOnStart(delayOnStart) {}

void TrajectoryBase::tick() {
    // The delay comes on top of the frames: with a delay of 2 and 10 frames, the movement is
    // complete after 12 ticks.
    if (m_delayOnStart > 0)
        --m_delayOnStart;
    else if (!complete())
        ++m_frame;
}

std::optional<Transform> TrajectoryBase::transform() const {
    const double now = phase();
    const Point position = calcPosition(now);
    return Transform::compose(position.x, position.y, 0, calcScaleX(now), calcScaleY(now), calcAlpha(now));
}

double TrajectoryBase::calcScaleX(double phase) const {
    return MathUtils::interpolate(phase, m_scales.start.x, m_scales.finish.x);
}

double TrajectoryBase::calcScaleY(double phase) const {
    return MathUtils::interpolate(phase, m_scales.start.y, m_scales.finish.y);
}

void LinearTrajectory::updatePoints(std::optional<Point> from, std::optional<Point> to) {
    // The phase stays, so a change on the way puts the object at the same share of the new line.
    m_from = from.value_or(m_from);
    m_to = to.value_or(m_to);
}

std::optional<Transform> DistortionTrajectory::transform() const {
    const Transform* current = m_distortion.transformOrNull();
    return current ? std::optional(*current) : std::nullopt;
}

} // namespace quintfell
