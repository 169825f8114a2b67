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

// The common base of host cats and fish boxes, the targets of attacks and thefts. An attempt plays its first
// animations, repeats the last of them until the server has decided, plays the outcome, and shows what was gained or
// lost. Each attempt ends its own action on the field, once.
class RaidTargetWidget : public WidgetBase {
public:
    // Ends the attempts that still wait for the server. The repeating animation plays to its end.
    void cancelWaitingActions();

    void tick(bool fieldIsActive) override;
    void close() override;
    bool focusable() const override { return isTouchable() && raidField().isIdle(); }

protected:
    struct Outcome {
        std::string_view animationsKey; // the key of the animations in the style
        std::int32_t tournamentPoints = 0;
        std::string_view keyFlight; // the configuration of the key's flight; empty if no key was won
        bool showsHeldResults = true;
        bool isCountedFail = false; // the count and the numbers appear after the animations
        bool vanishes = false;
    };

    RaidTargetWidget(const RaidTarget& target, World& world);

    void startAttempt(std::string_view animationsKey, const ToolIds& toolIds);

    // Plays the outcome, even if no attempt waits for it.
    void finishAttempt(const Outcome& outcome);

    // Must be the last call in every update().
    void validateUI(bool showsKey);

    World& world() const { return *m_world; }
    CatPlayer& player() { return *m_player; }
    const CatPlayer& player() const { return *m_player; }

    // Must be called once, in the constructor of the derived class.
    void createPlayer(AnimVariatorDesc variator, double skeletonScale, std::string_view species);

private:
    RaidField& raidField() const { return static_cast<RaidField&>(field()); }
    void followActionStatus();
    std::function<void()> stopWaiting();

    Ref<World> m_world;
    std::optional<CatPlayer> m_player;
    std::list<RaidActionToken> m_waiting; // attempts that wait for the server; each has locked m_player once
    Subscription m_statusObserver;
};

} // namespace quintfell
