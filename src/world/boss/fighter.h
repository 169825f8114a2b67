#pragma once

#include "core/scripts/command.h"
#include "core/scripts/juggler.h"
#include "world/boss/battle_plan.h"
#include "world/cat/cat_player.h"

#include <memory>
#include <optional>

namespace quintfell {

class GameStat;
class LinearTrajectory;

// One cat in the lair. The juggler ticks the fighter and keeps it alive until it has left, so it may leave in a
// callback of its own animation.
class Fighter final : public IAnimable, public std::enable_shared_from_this<Fighter> {
public:
    // What a fighter uses. All of this must outlive the scripts of the battle.
    struct Arena {
        DisplayNode& canvas;
        CatPlayer& boss;
        Juggler& juggler;
        std::shared_ptr<GameStat> hitPoints;
        int drainFrames = 0;
    };

    Fighter(FighterPlan plan, Arena arena) : m_plan(std::move(plan)), m_arena(std::move(arena)) {}

    // Returns the script of the fighter, which keeps it alive. The cat comes and strikes. Unless it has finished the
    // boss, it is then struck back and vanishes.
    std::shared_ptr<ICommand> createScript();

    bool stays() const { return !m_plan.counterStrike; }
    void leave();

    bool tick() override;

private:
    std::shared_ptr<ICommand> step(void (Fighter::*operation)());
    std::shared_ptr<ICommand> play(const std::string& animation);
    std::shared_ptr<ICommand> letBossPlay(const std::string& animation) const;
    std::shared_ptr<ICommand> after(int frames, Commands steps) const;
    std::shared_ptr<ICommand> strike();
    std::shared_ptr<ICommand> counterStrike();
    std::unique_ptr<LinearTrajectory> way() const;

    void appear();
    void arrive() { m_cat->setDefaultVariator(m_plan.idle); }
    void vanish() { m_cat->disappear(); }

    FighterPlan m_plan;
    Arena m_arena;
    DisplayNode m_node;
    std::optional<CatPlayer> m_cat;
    bool m_hasLeft = false;
};

} // namespace quintfell
