/*
 * Carries an attempt from its start to its reward. startAttempt() opens an action on the field,
 * locks the player and queues the first animations. finishAttempt() queues the outcome, and
 * stopWaiting() then takes the oldest waiting token and unlocks the player. Notifications in the
 * player's queue start the reward and end the action, so both keep time with the animations and
 * not with the server's reply. While the field is in action, followActionStatus() keeps balloons
 * and hand cursors off.
 */
#include "world/raid/raid_target_widget.h"

#include "core/math/numbers.h"
#include "core/scripts/frame_items.h"
#include "core/scripts/state_commands.h"
#include "game/inventory.h"
#include "servermodel/config/game_options.h"
#include "world/effects/flier_effect.h"
#include "world/effects/profit_effect.h"
#include "world/effects/widget_effects.h"
#include "world/view.h"
#include "world/world.h"

namespace quintfell {

namespace {

// Shows the numbers that fly up from a target, and the key that it had. This also works after the widget was removed.
struct AttemptReward {
    void operator()() const {
        RaidField& field = world->view().raidField();
        const auto effect = std::make_shared<ProfitEffect>(place, field.effectsLayer());
        if (showsHeldResults)
            field.configureEffectAndReleaseActionResults(*effect);
        effect->appendIfAny(GameOptions::PROFIT_ICON_TOURNAMENT_POINTS, tournamentPoints);
        world->juggler().start(effect);
        if (!keyFlight.empty())
            flyKey(field.localToGlobal(place));
    }

    void flyKey(Point from) const {
        const std::string stat(GameOptions::STATS_ID_RAID_KEYS_FOUND);
        const auto countKey = std::make_shared<CmdAddStatsLocalDelta>(world->statsList(), stat, 1);
        // The flight is given the command that restores the key subtracted in finishAttempt(). If
        // no flight starts, the key is restored here, or the count would stay one too low.
        if (!FlierEffect::tryStart(keyFlight, from, countKey, *world, world->view().effectsNode()))
            world->statsList().addStatsLocalDelta(stat, 1);
    }

    Ref<World> world;
    Point place;
    std::int32_t tournamentPoints;
    std::string keyFlight;
    bool showsHeldResults;
};

} // namespace

RaidTargetWidget::RaidTargetWidget(const RaidTarget& target, World& world)
    : WidgetBase(world.view().raidField(), target.id(), world.view().raidField().positionTypeOfRoom(target.roomIdx()),
                 target.widgetStyle()),
      m_world(world),
      m_statusObserver(raidField().actionStatusChanged().addObserver([this] { followActionStatus(); })) {}

void RaidTargetWidget::createPlayer(AnimVariatorDesc variator, double skeletonScale, std::string_view species) {
    m_player.emplace(node(), std::move(variator), skeletonScale, species);
}

void RaidTargetWidget::validateUI(bool showsKey) {
    setWish(showsKey ? style().getString("keyWishIcon") : "");
    followActionStatus();
    validateClickArea();
}

void RaidTargetWidget::followActionStatus() {
    static_cast<DisplayNodeTouch&>(clickArea()).toggleHandCursor(focusable());
    setBalloonVisible(raidField().isIdle());
}

void RaidTargetWidget::tick(bool fieldIsActive) {
    WidgetBase::tick(fieldIsActive);
    m_player->tick();
}

void RaidTargetWidget::close() {
    m_statusObserver = {};
    WidgetBase::close();
    m_player->close();
    cancelWaitingActions();
}

void RaidTargetWidget::startAttempt(std::string_view animationsKey, const ToolIds& toolIds) {
    // The action begins first, so focusable() is already false when the focus is refused.
    m_waiting.push_back(raidField().beginAction());
    field().refuseFocus(*this);
    m_player->lock();
    m_player->queueVec(textsOf(style().getArray(animationsKey)));

    const Inventory& inventory = m_world->inventory();
    std::vector<const EarnableDesc*> tools;
    for (const std::int32_t id : toolIds)
        if (const ActionTool* tool = inventory.findActionTool(id))
            tools.push_back(inventory.findActionToolStyle(*tool));
    ToolsUsageEffect::start(tools, style().getNumber("toolUsageEffectXInterval"),
                            style().getInteger("toolUsageEffectFramesInterval"), position(), field(),
                            m_world->juggler());
}

// The server has already counted the key or the fail. The count is lowered locally until the player has seen it happen.
void RaidTargetWidget::finishAttempt(const Outcome& outcome) {
    const std::vector<std::string> animations = textsOf(style().getArray(outcome.animationsKey));
    // The reward holds its own copy of the flight's name, because it runs later, when the outcome
    // may be gone.
    const AttemptReward reward{m_world, position(), outcome.tournamentPoints, std::string(outcome.keyFlight),
                               outcome.showsHeldResults};
    if (!outcome.keyFlight.empty())
        m_world->statsList().addStatsLocalDelta(GameOptions::STATS_ID_RAID_KEYS_FOUND, -1);

    if (outcome.isCountedFail) {
        m_world->statsList().addStatsLocalDelta(GameOptions::STATS_ID_RAID_FAILS, -1);
    } else {
        // The delay counts from the notification, which is queued before the outcome's animations.
        // With 60 frames and an offset of -15, the reward starts 45 frames after the outcome
        // begins.
        const int frames =
            wrappedSum(CatAnimation::vecFramesNum(animations), style().getInteger("rewardShowFramesOffset"));
        m_player->addNotification(
            [reward, frames] { reward.world->juggler().start(std::make_shared<DelayedCall>(frames, reward)); });
    }
    m_player->queueVec(animations);
    // The unlock comes after the outcome is queued, so the player has something to go on to when
    // the repeating stops.
    const std::function<void()> endAction = stopWaiting();
    if (outcome.isCountedFail)
        m_player->addNotification([reward] {
            reward.world->statsList().addStatsLocalDelta(GameOptions::STATS_ID_RAID_FAILS, 1);
            reward();
        });
    // For a counted fail, the numbers must come before this: the end of the last action releases
    // the held results, and the effect would have none to show.
    m_player->addNotification(endAction);
    if (outcome.vanishes)
        m_player->disappear();
}

void RaidTargetWidget::cancelWaitingActions() {
    // With two waiting attempts the player is unlocked twice, and each action ends when its own
    // notification is reached.
    while (!m_waiting.empty())
        m_player->addNotification(stopWaiting());
}

// Lets the attempt that has waited longest go on. Returns a function that ends its action.
std::function<void()> RaidTargetWidget::stopWaiting() {
    // An outcome without a waiting attempt has no lock to undo and no action to end.
    if (m_waiting.empty())
        return [] {};
    // std::function needs a callable that can be copied, but a token can only be moved, so it is
    // held by a shared pointer.
    const auto token = std::make_shared<RaidActionToken>(std::move(m_waiting.front()));
    m_waiting.pop_front();
    m_player->unlock();
    return [token] { token->end(); };
}

} // namespace quintfell
