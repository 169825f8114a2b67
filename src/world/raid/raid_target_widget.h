#pragma once

#include "servermodel/raid/raid_targets.h"
#include "world/cat/cat_player.h"
#include "world/field/widget_base.h"
#include "world/raid/raid_field.h"

#include <cstdint>
#include <functional>
#include <list>
#include <optional>
#include <string_view>

namespace quintfell {

class World;

// What a host cat and a fish box share: an attempt begins, repeats its last animation until the server has decided,
// plays its outcome, and shows what it has brought. Each attempt ends its own action on the field, once.
class RaidTargetWidget : public WidgetBase {
public:
    // The animation that repeats plays to its end.
    void cancelWaitingActions();

    void tick(bool fieldIsActive) override;
    void close() override;
    bool focusable() const override { return isTouchable() && raidField().isIdle(); }

protected:
    struct Outcome {
        std::string_view animationsKey; // of the style
        std::int32_t tournamentPoints = 0;
        std::string_view keyFlight; // the flier's configuration, when a key was won
        bool showsHeldResults = true;
        bool isCountedFail = false; // the count and the numbers wait for the end of the animations
        bool vanishes = false;
    };

    RaidTargetWidget(const RaidTarget& target, World& world);

    void startAttempt(std::string_view animationsKey, const ToolIds& toolIds);

    // It also plays when no attempt waits for it.
    void finishAttempt(const Outcome& outcome);

    // Last in every update.
    void validateUI(bool showsKey);

    World& world() const { return *m_world; }
    CatPlayer& player() { return *m_player; }
    const CatPlayer& player() const { return *m_player; }

    // Once, from the constructor.
    void createPlayer(AnimVariatorDesc variator, double skeletonScale, std::string_view species);

private:
    RaidField& raidField() const { return static_cast<RaidField&>(field()); }
    void followActionStatus();
    std::function<void()> stopWaiting();

    Ref<World> m_world;
    std::optional<CatPlayer> m_player;
    std::list<RaidActionToken> m_waiting; // each has locked the player once
    Subscription m_statusObserver;
};

} // namespace quintfell
