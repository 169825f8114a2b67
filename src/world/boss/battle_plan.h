#pragma once

#include "game/results/mission_result_data.h"
#include "world/boss/boss_config.h"

#include <functional>
#include <optional>
#include <span>

namespace quintfell {

// The part of one cat in a battle.
struct FighterPlan {
    std::string species;
    double scale = 1;
    int damage = 0;
    int pause = 0; // frames from the start of the battle until it sets out
    Point spawn;
    Point target;
    bool horizontalFlip = false;
    std::string walk;
    int walkFrames = 0;
    AnimVariatorDesc idle;
    Blow strike;
    std::optional<Blow> counterStrike; // none for the cat that finishes the boss
};

// Turns what the server has decided into a battle to watch: the cats come one after the other, each on a way and with
// moves drawn by chance, until one of them has used up the hit points.
struct BattlePlanner {
    std::vector<FighterPlan> plan(std::span<const MissionCatResult> cats, int totalHP) const;

    // Where the line from the target in that direction leaves the stage. A vertical one always leaves at the bottom.
    Point spawnPoint(Point target, Point direction) const;

    const BossConfig& config;
    Size stage;
    Point bossPlace;
    std::function<int(std::string_view animation)> framesOf;
};

} // namespace quintfell
