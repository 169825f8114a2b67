/*
 * Script steps that last several frames and share one cycle. start() keeps the script's callback,
 * lets the subclass prepare in onStart() and hands the command to the juggler. Each tick() then
 * advances the trajectory, the animation or the number until it returns true, and done() cleans up
 * in onDone() before it tells the script to go on.
 */
#include "world/effects/effect_commands.h"

#include "core/math/math_utils.h"
#include "core/math/numbers.h"
#include "core/stats/game_stats.h"
#include "core/text/concat.h"
#include "display/skeleton/skeleton_animation.h"
#include "display/trajectory/trajectories.h"

#include <algorithm>

namespace quintfell {

void AnimatedCommand::start(Finish finish) {
    m_finish = std::move(finish);
    onStart();
    m_juggler->start(shared_from_this());
}

void AnimatedCommand::done() {
    onDone();
    // The callback leaves m_finish before it runs, so if it starts this command again, the new
    // callback isn't wiped out afterwards.
    std::exchange(m_finish, {})();
}

CmdPlayTrajectory::CmdPlayTrajectory(std::unique_ptr<ITrajectory> trajectory, DisplayNode& target, Juggler& juggler)
    : AnimatedCommand(juggler), m_trajectory(std::move(trajectory)), m_target(target) {}

CmdPlayTrajectory::~CmdPlayTrajectory() = default;

bool CmdPlayTrajectory::tick() {
    m_trajectory->tick();
    if (m_target)
        m_trajectory->safeApply(*m_target);
    return m_trajectory->complete();
}

std::string CmdPlayTrajectory::toString(const std::string&) const {
    return reportInstance("CmdPlayTrajectory");
}

CmdPlayDistortion::CmdPlayDistortion(std::string_view resId, DisplayNode& target, Juggler& juggler)
    : CmdPlayTrajectory(std::make_unique<DistortionTrajectory>(resId), target, juggler) {}

std::string CmdPlayDistortion::toString(const std::string&) const {
    return reportInstance("CmdPlayDistortion");
}

CmdPlaySkeletonAnimation::CmdPlaySkeletonAnimation(std::string_view resId, DisplayNode& canvas, Point where,
                                                   Juggler& juggler, int times)
    : AnimatedCommand(juggler),
      m_resId(resId),
      m_animation(SkeletonAnimation::create(resId, false)),
      m_canvas(canvas),
      m_timesLeft(std::max(times, 1)) {
    m_animation->node().move(where.x, where.y);
}

CmdPlaySkeletonAnimation::~CmdPlaySkeletonAnimation() = default;

void CmdPlaySkeletonAnimation::onStart() {
    if (m_canvas)
        m_animation->attachTo(*m_canvas);
}

bool CmdPlaySkeletonAnimation::tick() {
    // A finished play is counted in the tick after its end. With two plays, the first end lowers
    // m_timesLeft to 1 and restarts the animation; the second lowers it to 0, which skips the
    // restart and ends the command.
    if (m_animation->complete() && --m_timesLeft > 0)
        m_animation->restart();
    m_animation->tick();
    return m_timesLeft == 0;
}

void CmdPlaySkeletonAnimation::onDone() {
    // tick() must not run after this, because it uses m_animation without a check.
    m_animation.reset();
}

std::string CmdPlaySkeletonAnimation::toString(const std::string&) const {
    return reportInstance("CmdPlaySkeletonAnimation", m_resId, m_timesLeft);
}

CmdAnimateStat::CmdAnimateStat(std::shared_ptr<GameStat> stat, int delta, int frames, Easing easing, Juggler& juggler)
    : AnimatedCommand(juggler),
      m_stat(std::move(stat)),
      m_delta(delta),
      m_frames(frames),
      m_easing(std::move(easing)) {}

bool CmdAnimateStat::tick() {
    const bool isFinished = m_timer.finished();
    const double due = isFinished ? m_delta : MathUtils::easing(m_easing, m_timer, 0, m_delta);
    // Each step is the eased total minus what is already written, so rounding errors don't pile
    // up. For a delta of 10 with eased totals 2.2 and 5.1, the steps are 2 and 3, and the last
    // tick takes m_delta itself and adds the remaining 5.
    const int step = toInt32(due - m_written);
    m_written = wrappedSum(m_written, step);
    m_stat->addLocalDelta(step);
    return isFinished;
}

std::string CmdAnimateStat::toString(const std::string&) const {
    return reportInstance("CmdAnimateStat", m_delta, m_frames);
}

} // namespace quintfell
