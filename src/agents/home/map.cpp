// The map: the boss and its battles, and the opponents that disappear after a raid.

#include "agents/home/home_notifications.h"
#include "agents/home/themes.h"
#include "game/home/home_globals.h"
#include "game/map/boss_info.h"
#include "game/results/mission_result_data.h"
#include "servermodel/home/map_items.h"
#include "world/boss/boss_screen.h"
#include "world/home/home_cat_widget.h"
#include "world/map/map_screen.h"
#include "world/view.h"
#include "world/world.h"

namespace quintfell {

namespace {

// Reads the numbers that the server sends about a battle, from front to back. An incomplete group at the end is
// skipped.
class BattleReport {
public:
    BattleReport(const ItemNotify& told, World& world)
        : m_numbers(told.args().data(), static_cast<std::size_t>(told.args_size())), m_world(world) {}

    // The reward: a count, followed by that many pairs of a packed type and an amount.
    ItemUnits takeReward() {
        ItemUnits reward;
        for (int count = m_numbers.empty() ? 0 : take(1)[0]; count > 0 && m_numbers.size() >= 2; --count) {
            const Numbers pair = take(2);
            ItemUnit::tryAppend(reward, pair[0], pair[1], m_world.homeGlobals().stylesLib());
        }
        return reward;
    }

    // All remaining numbers. Each fighter has a cat id and a damage, and with three numbers also an experience.
    std::vector<MissionResultData::Fighter> takeFighters(std::size_t numbersEach) {
        std::vector<MissionResultData::Fighter> fighters;
        while (m_numbers.size() >= numbersEach) {
            const Numbers line = take(numbersEach);
            if (auto* widget = HomeNotifications::findWidget<HomeCatWidget>(m_world, line[0], "fighter"))
                fighters.push_back({widget->agent(), line[1], line.size() > 2 ? line[2] : 0});
        }
        if (!m_numbers.empty())
            HomeNotifications::warning("corrupted");
        return fighters;
    }

private:
    using Numbers = std::span<const std::int32_t>;

    Numbers take(std::size_t count) { return std::exchange(m_numbers, m_numbers.subspan(count)).first(count); }

    Numbers m_numbers;
    World& m_world;
};

void applyBossDefeated(const ItemNotify& told, World& world) {
    HomeNotifications::debug("[BossDefeated]");
    BattleReport report(told, world);
    ItemUnits mainReward = report.takeReward();
    ItemUnits extraReward = report.takeReward();
    const auto result = MissionResultData::parseBossDefeated(
        told.arg2(), told.arg3(), std::move(mainReward), std::move(extraReward), report.takeFighters(3), world.gamec());
    world.view().bossScreen().startBossDefeated(told.arg1(), result, true);
}

void applyBossSurvived(const ItemNotify& told, World& world) {
    HomeNotifications::debug("[BossSurvived]");
    const auto result = MissionResultData::parseBossSurvived(BattleReport(told, world).takeFighters(2), world.gamec());
    world.view().bossScreen().startBossSurvived(told.arg1(), result, true);
}

void applyRaidSpent(const ItemNotify& told, World& world) {
    const auto hostId = told.has_arg5() ? static_cast<std::int64_t>(told.arg5()) : std::int64_t{told.arg1()};
    HomeNotifications::debug("[RaidSpent] hostId=", hostId);
    world.matching().disposeEnemy(static_cast<UserId>(hostId));
}

void showBoss(Boss& boss, World& world) {
    world.boss().updateBoss(boss);
    world.view().mapScreen().updateBoss(boss.level());
}

const AgentType<Boss> BOSS_AGENT{
    .update = showBoss,
    .remove = [](Boss& boss, World& world) { world.boss().removeBoss(boss); },
};

} // namespace

void addHomeMap(LocationTable& table) {
    table.agent(HomeItemClass::boss, BOSS_AGENT);
    table.notification(HomeNotificationType::BossDefeated, applyBossDefeated);
    table.notification(HomeNotificationType::BossSurvived, applyBossSurvived);
    table.notification(HomeNotificationType::RaidSpent, applyRaidSpent);
}

} // namespace quintfell
