#pragma once

#include "game/map/matching_controller.h"
#include "ui/state/ui_options.h"
#include "world/map/pin.h"
#include "world/map/pins_position_manager.h"

#include <list>

namespace quintfell {

// The pins of the player, the boss and the opponents. Their windows are open only while the map is shown, and new pins
// are placed only then.
class PinsManager final : public IEnemyPins {
public:
    PinsManager(const MapConfig& config, std::uint32_t mapSeed);

    // Fires when opponents may have been added or removed.
    IObservable& changed() { return m_changed; }

    DisplayNode& canvas() { return m_layer; }
    BasePin& player() { return m_player; }
    PinsPositionManager& position() { return m_position; }
    EnemyPin* findEnemyByKey(std::string_view key);

    // Adds a pin for each new opponent. Opponents who are missing from the list keep their pins.
    void updateEnemies(std::span<const Ref<UserDescription>> enemies) override;
    void disposeEnemy(const UserDescription& enemy) override;

    // These two functions open and close the windows of the pins. They don't place the pins; arrange() does.
    void onActivate();
    void onDeactivate();

    void arrange(int level);

    // Shows or hides all pins but the player's.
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
