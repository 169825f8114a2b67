#include "world/map/pins_manager.h"

#include "core/logger/logger.h"
#include "core/text/concat.h"

#include <algorithm>

namespace quintfell {

PinsManager::PinsManager(const MapConfig& config, std::uint32_t mapSeed) : m_position(config, mapSeed) {
    m_layer.setVisible(false);
}

EnemyPin* PinsManager::findEnemyByKey(std::string_view key) {
    const auto pin = std::ranges::find(m_enemies, key, &EnemyPin::key);
    return pin != m_enemies.end() ? &*pin : nullptr;
}

void PinsManager::updateEnemies(std::span<const Ref<UserDescription>> enemies) {
    for (const Ref<UserDescription>& enemy : enemies) {
        if (findEnemyByKey(EnemyPin::keyOf(*enemy)))
            continue;
        EnemyPin& pin = m_enemies.emplace_back(*enemy);
        if (m_isActive)
            pin.activate();
    }
    if (m_isActive)
        arrangeEnemies();
    m_changed.dispatch();
}

void PinsManager::disposeEnemy(const UserDescription& enemy) {
    const std::string key = EnemyPin::keyOf(enemy);
    const auto pin = std::ranges::find(m_enemies, key, &EnemyPin::key);
    if (pin == m_enemies.end())
        return Logger::error(concat("[PinsManager][disposeEnemy] unknown enemy: ", key));
    m_position.releasePin(key);
    m_layer.removeIfContains(*pin);
    pin->deactivate();
    m_enemies.erase(pin);
    m_changed.dispatch();
}

void PinsManager::onActivate() {
    m_isActive = true;
    m_player.activate();
    m_boss.activate();
    std::ranges::for_each(m_enemies, &BasePin::activate);
    m_layer.setVisible(true);
}

void PinsManager::onDeactivate() {
    m_isActive = false;
    std::ranges::for_each(m_enemies, &BasePin::deactivate);
    m_player.deactivate();
    m_boss.deactivate();
    m_layer.setVisible(false);
}

void PinsManager::arrange(int level) {
    m_level = level;
    m_layer.clear();
    m_player.moveTo(m_position.playerPosition(level));
    m_boss.moveTo(m_position.bossPosition(level));
    m_layer.insert(m_player);
    m_layer.insert(m_boss);
    arrangeEnemies();
}

void PinsManager::arrangeEnemies() {
    for (EnemyPin& pin : m_enemies) {
        const std::optional<Point> place = m_position.enemyPosition(pin.key(), pin.user().baseSeed(), m_level);
        if (place && !pin.node().parent()) {
            pin.moveTo(*place);
            m_layer.insert(pin);
        }
    }
}

void PinsManager::showPins(bool show) {
    m_boss.node().setVisible(show);
    for (EnemyPin& pin : m_enemies)
        pin.node().setVisible(show);
}

} // namespace quintfell
