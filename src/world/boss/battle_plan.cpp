#include "world/boss/battle_plan.h"

#include "core/logger/logger.h"
#include "core/math/numbers.h"
#include "core/random/random.h"
#include "servermodel/config/game_options.h"

#include <algorithm>

namespace quintfell {

template <class Move>
static const Move& pickMove(const std::vector<Move>& moves) {
    return moves[static_cast<std::size_t>(RandomUtils::numberRange(0, static_cast<double>(moves.size())))];
}

std::vector<FighterPlan> BattlePlanner::plan(std::span<const MissionCatResult> cats, int totalHP) const {
    std::vector<FighterPlan> fighters;
    if (config.fighterPathes.empty()) {
        Logger::warning("[BossScreen] no fighter path");
        return fighters;
    }
    const auto lengthOf = [this](const std::string& first, int delay, const std::string& second) {
        return std::max<double>(framesOf(first), static_cast<double>(delay) + framesOf(second));
    };
    double strikeTime = 0;
    std::int64_t pointsLeft = totalHP;
    for (const MissionCatResult& cat : cats) {
        const FighterPath& path = pickMove(config.fighterPathes);
        const FighterWalk& walk = pickMove(path.fighterWalks);
        const double scale = GameOptions::catScaleByLevel(cat.level);
        const Point target = bossPlace + path.toOffset;
        const Point spawn = spawnPoint(target, path.fromDir);
        const double walkTime = walk.speed * scale != 0 ? (target - spawn).length() / (walk.speed * scale) : 0;
        FighterPlan& fighter = fighters.emplace_back(FighterPlan{
            .species = cat.speciesName,
            .scale = scale,
            .damage = cat.damageCaused,
            .pause = toInt32(std::max(strikeTime - walkTime, 0.0)),
            .spawn = spawn - bossPlace,
            .target = path.toOffset,
            .horizontalFlip = path.horizontalFlip,
            .walk = walk.anim,
            .walkFrames = toInt32(walkTime),
            .idle = pickMove(path.fighterIdleVariators),
            .strike = pickMove(path.strikes),
        });
        pointsLeft -= cat.damageCaused;
        if (pointsLeft <= 0)
            break;
        const Blow& strike = fighter.strike;
        const Blow& answer = fighter.counterStrike.emplace(pickMove(path.counterStrikes));
        strikeTime = std::trunc(fighter.pause + walkTime) +
                     lengthOf(strike.fighterAnim, strike.delay, strike.bossAnim) +
                     lengthOf(answer.bossAnim, answer.delay, answer.fighterAnim) + config.fightersInterval;
    }
    return fighters;
}

Point BattlePlanner::spawnPoint(Point target, Point direction) const {
    if (direction.x == 0)
        return {target.x, stage.height};
    const double slope = direction.y / direction.x;
    const double heightAtLeft = target.y - slope * target.x;
    const double side = direction.x < 0 ? 0 : stage.width;
    const double heightAtSide = slope * side + heightAtLeft;
    if (heightAtSide >= 0 && heightAtSide < stage.height)
        return {side, heightAtSide};
    const double edge = heightAtSide < 0 ? 0 : stage.height;
    return {slope != 0 ? (edge - heightAtLeft) / slope : 0, edge};
}

} // namespace quintfell
