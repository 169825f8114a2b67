#pragma once

#include "core/math/easing.h"
#include "core/math/transform.h"
#include "display/animation/distortion.h"

#include <optional>

namespace quintfell {

// The path of a moving object. Its owner ticks it in each frame, applies its transform to the object, and stops when it
// is complete.
class ITrajectory {
public:
    virtual ~ITrajectory() = default;
    virtual void tick() = 0;

    // Returns nothing if the object isn't to be changed.
    virtual std::optional<Transform> transform() const = 0;

    virtual bool complete() const = 0;

    // Applies the transform, if there is one. The target may be any object with setTransform(), such as a node or a
    // visual.
    template <class Target>
    void safeApply(Target& target) const {
        if (const auto current = transform())
            target.setTransform(*current);
    }
};

// Moves within a number of frames, after an optional delay, and changes the scale evenly. Derived classes compute the
// place for each phase, and may override the scale and the alpha.
class TrajectoryBase : public ITrajectory {
public:
    struct Scales {
        Point start{1, 1};
        Point finish{1, 1};
    };

    explicit TrajectoryBase(int frames) : TrajectoryBase(frames, Scales()) {}
    TrajectoryBase(int frames, const Scales& scales, int delayOnStart = 0);

    void tick() override;
    std::optional<Transform> transform() const override;

    bool complete() const override { return m_frame >= m_frames; }
    double phase() const { return m_frames > 0 ? static_cast<double>(m_frame) / m_frames : 1; }
    Point getPosition() const { return calcPosition(phase()); }

protected:
    virtual Point calcPosition(double phase) const = 0;
    virtual double calcScaleX(double phase) const;
    virtual double calcScaleY(double phase) const;
    virtual double calcAlpha(double /*phase*/) const { return 1; }

private:
    int m_frames;
    int m_frame = 0;
    Scales m_scales;
    int m_delayOnStart;
};

// Moves from one point to another at an even speed.
class LinearTrajectory : public TrajectoryBase {
public:
    LinearTrajectory(Point from, Point to, int frames) : LinearTrajectory(from, to, frames, Scales()) {}

    LinearTrajectory(Point from, Point to, int frames, const Scales& scales, int delayOnStart = 0)
        : TrajectoryBase(frames, scales, delayOnStart), m_from(from), m_to(to) {}

    void updatePoints(std::optional<Point> from, std::optional<Point> to);

protected:
    Point calcPosition(double phase) const override { return m_from + (m_to - m_from) * phase; }

private:
    Point m_from;
    Point m_to;
};

// Moves from one point to another with an easing.
class EasingTrajectory : public LinearTrajectory {
public:
    EasingTrajectory(Point from, Point to, int frames, Easing ease)
        : LinearTrajectory(from, to, frames), m_ease(std::move(ease)) {}

protected:
    Point calcPosition(double phase) const override { return LinearTrajectory::calcPosition(m_ease(phase, 0, 1, 1)); }

private:
    Easing m_ease;
};

// Moves along a track of a composite animation.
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
