#include "game/map/boss_info.h"

#include "core/logger/logger.h"
#include "game/game_process_list.h"
#include "servermodel/config/game_options.h"

namespace quintfell {

BossInfo::BossInfo(GameProcessList& processes)
    : m_processes(processes), m_observer(m_boss.changed().addObserver([this] { validateCooldown(); })) {}

int BossInfo::totalHP() const {
    if (const Boss* boss = m_boss.objectOrNull())
        return boss->hp();
    Logger::warning("[BossInfo][totalHP] no boss");
    return 0;
}

bool BossInfo::isReady() const {
    const Boss* boss = m_boss.objectOrNull();
    return boss && boss->isReady();
}

int BossInfo::level() const {
    const Boss* boss = m_boss.objectOrNull();
    return boss ? boss->level() : 1;
}

void BossInfo::attack() {
    if (m_battleLock.isLocked())
        return;
    if (!isReady())
        return Logger::warning("[BossInfo][attack] not ready");
    m_boss.objectOrNull()->attack();
}

void BossInfo::onAttackRefused() {
    if (Boss* boss = m_boss.objectOrNull())
        boss->acknowledgeUpdate();
}

void BossInfo::validateCooldown() {
    if (Boss* boss = m_boss.objectOrNull())
        m_processes.update(GameOptions::PROCESS_ID_BOSS_COOLDOWN, boss->timer(), boss->cooldownBoost());
    else
        m_processes.remove(GameOptions::PROCESS_ID_BOSS_COOLDOWN);
}

} // namespace quintfell
