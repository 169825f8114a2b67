#include "world/boss/fighter.h"

#include "core/math/numbers.h"
#include "core/scripts/commands.h"
#include "display/trajectory/trajectories.h"
#include "world/effects/effect_commands.h"

namespace quintfell {

static void playToItsEnd(CatPlayer& player, const std::string& animation, Finish finish) {
    player.queue(animation);
    player.addNotification(std::move(finish));
}

std::shared_ptr<ICommand> Fighter::createScript() {
    Commands steps{step(&Fighter::appear), std::make_shared<CmdPlayTrajectory>(way(), m_node, m_arena.juggler),
                   step(&Fighter::arrive), strike()};
    if (!stays())
        steps.insert(steps.end(), {counterStrike(), step(&Fighter::leave)});
    return after(m_plan.pause, std::move(steps));
}

std::shared_ptr<ICommand> Fighter::strike() {
    const auto drain =
        std::make_shared<CmdAnimateStat>(m_arena.hitPoints, wrappedDifference(0, m_plan.damage), m_arena.drainFrames,
                                         getEasingOrElse("easeNone", {}), m_arena.juggler);
    const auto reaction = std::make_shared<CmdParallel>(Commands{letBossPlay(m_plan.strike.bossAnim), drain});
    return std::make_shared<CmdParallel>(
        Commands{play(m_plan.strike.fighterAnim), after(m_plan.strike.delay, {reaction})});
}

std::shared_ptr<ICommand> Fighter::counterStrike() {
    const Blow& blow = *m_plan.counterStrike;
    return std::make_shared<CmdParallel>(
        Commands{letBossPlay(blow.bossAnim), after(blow.delay, {play(blow.fighterAnim), step(&Fighter::vanish)})});
}

std::shared_ptr<ICommand> Fighter::step(void (Fighter::*operation)()) {
    return std::make_shared<CmdCustom>(std::bind_front(operation, shared_from_this()), "fighter");
}

std::shared_ptr<ICommand> Fighter::play(const std::string& animation) {
    return std::make_shared<CmdCustomScript>(
        [self = shared_from_this(), animation](Finish finish) {
            playToItsEnd(*self->m_cat, animation, std::move(finish));
        },
        animation);
}

std::shared_ptr<ICommand> Fighter::letBossPlay(const std::string& animation) const {
    return std::make_shared<CmdCustomScript>(std::bind_front(playToItsEnd, std::ref(m_arena.boss), animation),
                                             animation);
}

std::shared_ptr<ICommand> Fighter::after(int frames, Commands steps) const {
    steps.insert(steps.begin(), std::make_shared<CmdPause>(m_arena.juggler, frames));
    return std::make_shared<CmdSequential>(std::move(steps));
}

std::unique_ptr<LinearTrajectory> Fighter::way() const {
    const Point facing{m_plan.horizontalFlip ? -1.0 : 1.0, 1};
    return std::make_unique<LinearTrajectory>(m_plan.spawn, m_plan.target, m_plan.walkFrames,
                                              LinearTrajectory::Scales{facing, facing});
}

void Fighter::appear() {
    m_node.attachTo(m_arena.canvas);
    way()->safeApply(m_node);
    m_cat.emplace(m_node, AnimVariatorDesc::createByDefault(m_plan.walk), m_plan.scale, m_plan.species);
    m_arena.juggler.start(shared_from_this());
}

void Fighter::leave() {
    m_hasLeft = true;
    m_node.detachFromParent();
    m_cat->close();
}

bool Fighter::tick() {
    m_cat->tick();
    return m_hasLeft;
}

} // namespace quintfell
