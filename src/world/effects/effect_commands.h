#pragma once

#include "core/math/easing.h"
#include "core/math/geometry.h"
#include "core/scripts/command.h"
#include "core/scripts/juggler.h"
#include "core/timers/timers.h"

#include <memory>
#include <string>
#include <string_view>

namespace quintfell {

class DisplayNode;
class GameStat;
class ITrajectory;
class SkeletonAnimation;

// A step of a script that takes several frames. A juggler ticks the step until tick() returns true. Make it with
// make_shared, because the script and the juggler share it.
class AnimatedCommand : public ICommand, public IAnimable, public std::enable_shared_from_this<AnimatedCommand> {
public:
    void start(Finish finish) final;
    void done() final;

protected:
    explicit AnimatedCommand(Juggler& juggler) : m_juggler(juggler) {}

    virtual void onStart() {}
    virtual void onDone() {}

private:
    Ref<Juggler> m_juggler;
    Finish m_finish;
};

// Moves a node along a trajectory. The command takes the same time if the node is destroyed meanwhile.
class CmdPlayTrajectory : public AnimatedCommand {
public:
    CmdPlayTrajectory(std::unique_ptr<ITrajectory> trajectory, DisplayNode& target, Juggler& juggler);
    ~CmdPlayTrajectory() override;

    bool tick() override;
    std::string toString(const std::string& indent) const override;

private:
    std::unique_ptr<ITrajectory> m_trajectory;
    Ref<DisplayNode> m_target;
};

// Fades, pops or wobbles a node as the first track of a resource describes.
class CmdPlayDistortion final : public CmdPlayTrajectory {
public:
    CmdPlayDistortion(std::string_view resId, DisplayNode& target, Juggler& juggler);

    std::string toString(const std::string& indent) const override;
};

// Plays a skeletal animation on a canvas as many times as given, and at least once.
class CmdPlaySkeletonAnimation final : public AnimatedCommand {
public:
    CmdPlaySkeletonAnimation(std::string_view resId, DisplayNode& canvas, Point where, Juggler& juggler, int times = 1);
    ~CmdPlaySkeletonAnimation() override;

    bool tick() override;
    std::string toString(const std::string& indent) const override;

private:
    void onStart() override;
    void onDone() override;

    std::string m_resId;
    std::unique_ptr<SkeletonAnimation> m_animation;
    Ref<DisplayNode> m_canvas;
    int m_timesLeft;
};

// Changes the local delta of a stat little by little. The changes are whole numbers, and their sum is exactly the given
// delta.
class CmdAnimateStat final : public AnimatedCommand {
public:
    CmdAnimateStat(std::shared_ptr<GameStat> stat, int delta, int frames, Easing easing, Juggler& juggler);

    bool tick() override;
    std::string toString(const std::string& indent) const override;

private:
    void onStart() override { m_timer.start(m_frames); }

    std::shared_ptr<GameStat> m_stat;
    int m_delta;
    int m_written = 0;
    int m_frames;
    Easing m_easing;
    FramePhaseTimer m_timer;
};

} // namespace quintfell
