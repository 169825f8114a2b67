#include "world/boss/boss_config.h"

#include "core/logger/logger.h"

namespace quintfell {

static std::vector<Blow> readBlows(const std::vector<Archive>& descs, std::string_view delayKey) {
    std::vector<Blow> blows;
    blows.reserve(descs.size());
    for (const Archive& desc : descs)
        blows.push_back({desc.getString("fighterAnim"), desc.getString("bossAnim"), desc.getInteger(delayKey)});
    return blows;
}

static FighterPath readFighterPath(const Archive& archive) {
    FighterPath path{
        .fromDir = archive.getPoint("fromDir"),
        .toOffset = archive.getPoint("toOffset"),
        .horizontalFlip = archive.getBool("horizontalFlip"),
        .strikes = readBlows(archive.getDescs("strikes"), "bossDelay"),
        .counterStrikes = readBlows(archive.getDescs("counterStrikes"), "fighterDelay"),
    };
    for (const Archive& variator : archive.getDescs("fighterIdleVariators"))
        path.fighterIdleVariators.push_back(AnimVariatorDesc::create(variator));
    for (const Archive& walk : archive.getDescs("fighterWalks"))
        path.fighterWalks.push_back({walk.getString("anim"), walk.getNumber("speed")});
    return path;
}

BossConfig BossConfig::read(const Archive& archive) {
    BossConfig config{
        .back = archive.getString("back"),
        .backRect = archive.getRectangle("backRect"),
        .hud = textsOf(archive.getArray("hud")),
        .hitHPInterpolationDuration = archive.getInteger("hitHPInterpolationDuration"),
        .bossPos = archive.getPoint("bossPos"),
        .bossIdleVariator = AnimVariatorDesc::create(archive.getDesc("bossIdleVariator")),
        .bossDefeatedStartAnim = archive.getString("bossDefeatedStartAnim"),
        .bossDefeatedVariator = AnimVariatorDesc::create(archive.getDesc("bossDefeatedVariator")),
        .bossDefeatedWindow = archive.getString("bossDefeatedWindow"),
        .bossSurvivedVariator = AnimVariatorDesc::create(archive.getDesc("bossSurvivedVariator")),
        .bossSurvivedWindow = archive.getString("bossSurvivedWindow"),
        .fightersInterval = archive.getInteger("fightersInterval"),
        .afterBattlePause = archive.getInteger("afterBattlePause"),
        .backButtonActions = UIAction::createList(archive, "backButtonActions"),
    };
    for (const Archive& desc : archive.getDescs("fighterPathes")) {
        FighterPath path = readFighterPath(desc);
        if (path.fighterIdleVariators.empty() || path.fighterWalks.empty() || path.strikes.empty() ||
            path.counterStrikes.empty())
            Logger::warning("[BossScreen] a fighter path with an empty list is left out");
        else
            config.fighterPathes.push_back(std::move(path));
    }
    return config;
}

} // namespace quintfell
