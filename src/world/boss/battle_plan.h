#pragma once

#include "game/results/mission_result_data.h"
#include "world/boss/boss_config.h"

#include <functional>
#include <optional>
#include <span>

namespace quintfell {

// What one cat does in a battle.
struct FighterPlan {
    std::string species;
    double scale = 1;
    int damage = 0;
    int pause = 0; // frames from the start of the battle until the cat sets out
    Point spawn;   // this and the target are relative to the boss, who moves when the stage is resized
    Point target;
    bool horizontalFlip = false;
    std::string walk;
    int walkFrames = 0;
    AnimVariatorDesc idle;
    Blow strike;
    std::optional<Blow> counterStrike; // empty for the cat that finishes the boss
};

// Turns the server's result into a battle to watch. The cats come one after the other, each with a random path and
// random moves. No more of them come once the boss has no hit points left.
struct BattlePlanner {
    std::vector<FighterPlan> plan(std::span<const MissionCatResult> cats, int totalHP) const;

    // Returns the point where a line from the target in the given direction leaves the stage. A vertical line always
    // leaves it at the bottom.
    Point spawnPoint(Point target, Point direction) const;

    const BossConfig& config;
    Size stage;
    Point bossPlace;
    std::function<int(std::string_view animation)> framesOf;
};

} // namespace quintfell
