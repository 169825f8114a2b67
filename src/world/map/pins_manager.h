#pragma once

#include "game/map/matching_controller.h"
#include "ui/state/ui_options.h"
#include "world/map/pin.h"
#include "world/map/pins_position_manager.h"

#include <list>

namespace quintfell {

// The pins of the player, the boss and the opponents. They have windows and places only while the map is shown.
class PinsManager final : public IEnemyPins {
public:
    PinsManager(const MapConfig& config, std::uint32_t mapSeed);

    // An opponent has come or gone.
    IObservable& changed() { return m_changed; }

    DisplayNode& canvas() { return m_layer; }
    BasePin& player() { return m_player; }
    PinsPositionManager& position() { return m_position; }
    EnemyPin* findEnemyByKey(std::string_view key);

    // Those who are missing from the list stay.
    void updateEnemies(std::span<const Ref<UserDescription>> enemies) override;
    void disposeEnemy(const UserDescription& enemy) override;

    // Both leave the placing to arrange().
    void onActivate();
    void onDeactivate();

    void arrange(int level);

    // All but the player's.
    void showPins(bool show);

private:
    void arrangeEnemies();

    PinsPositionManager m_position;
    DisplayNodeSorted m_layer;
    BasePin m_player{std::string(UIOptions::MAP_PLAYER_PIN_WINDOW)};
    BasePin m_boss{std::string(UIOptions::MAP_BOSS_PIN_WINDOW)};
    std::list<EnemyPin> m_enemies; // in the order of their arrival
    bool m_isActive = false;
    int m_level = 1;
    Signal m_changed;
};

} // namespace quintfell
