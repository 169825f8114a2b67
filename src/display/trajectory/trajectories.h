#pragma once

#include "core/math/easing.h"
#include "core/math/transform.h"
#include "display/animation/distortion.h"

#include <optional>

namespace quintfell {

// Moves something frame by frame: its owner ticks it, applies it, and stops when it is complete.
class ITrajectory {
public:
    virtual ~ITrajectory() = default;
    virtual void tick() = 0;

    // None leaves what is moved as it was.
    virtual std::optional<Transform> transform() const = 0;

    virtual bool complete() const = 0;

    // The target is a node, a visual, or whatever else takes a transform.
    template <class Target>
    void safeApply(Target& target) const {
        if (const auto current = transform())
            target.setTransform(*current);
    }
};

// From point to point in a number of frames, and from scale to scale. It may wait for some frames before it starts.
class LinearTrajectory : public ITrajectory {
public:
    struct Scales {
        Point start{1, 1};
        Point finish{1, 1};
    };

    LinearTrajectory(Point from, Point to, int frames) : LinearTrajectory(from, to, frames, Scales()) {}

    LinearTrajectory(Point from, Point to, int frames, const Scales& scales, int delayOnStart = 0);

    void updatePoints(std::optional<Point> from, std::optional<Point> to);

    void tick() override;
    std::optional<Transform> transform() const override;

    bool complete() const override { return m_frame >= m_frames; }
    double phase() const { return m_frames > 0 ? static_cast<double>(m_frame) / m_frames : 1; }
    Point getPosition() const { return m_from + (m_to - m_from) * progress(phase()); }

protected:
    // How much of the way is done.
    virtual double progress(double phase) const { return phase; }

private:
    Point m_from;
    Point m_to;
    int m_frames;
    int m_frame = 0;
    Scales m_scales;
    int m_delayOnStart;
};

class EasingTrajectory : public LinearTrajectory {
public:
    EasingTrajectory(Point from, Point to, int frames, Easing ease)
        : LinearTrajectory(from, to, frames), m_ease(std::move(ease)) {}

protected:
    double progress(double phase) const override { return m_ease(phase, 0, 1, 1); }

private:
    Easing m_ease;
};

// Along a track of a composite animation.
class DistortionTrajectory : public ITrajectory {
public:
    explicit DistortionTrajectory(std::string_view resId, int track = 0) : m_distortion(resId, track) {}

    void tick() override { m_distortion.tick(); }

    std::optional<Transform> transform() const override;

    bool complete() const override { return m_distortion.complete(); }

private:
    Distortion m_distortion;
};

} // namespace quintfell
