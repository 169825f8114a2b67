#pragma once

#include "graphics/quad_batch.h"
#include "resources/loaded_config.h"
#include "world/field/windows_group.h"
#include "world/map/grid.h"
#include "world/map/jump_handler.h"
#include "world/map/pins_manager.h"
#include "world/screen.h"

#include <optional>

namespace quintfell {

// The road from the player to the boss, with the opponents around it. For each boss that has fallen since the player
// last looked, it plays a step: the player's pin hops to where the boss stood, and the land scrolls on by one level.
class MapScreen final : public IScreen {
public:
    MapScreen(DisplayNode& layer, Size stage, std::uint32_t mapSeed);

    void activate() override;

    // Also ends a running step at once.
    void deactivate() override;

    void tick() override;
    void onResize(Size stage) override;
    void showDebug(bool show) override;
    BackButtonResult handleBackButton() override { return useActions(m_isActive, m_config->backButtonActions); }

    PinsManager& pins() { return m_pins; }
    bool isActive() const { return m_isActive; }

    void updateBoss(int level);

    // The shown level, which may be behind the real one.
    int bossLevel() const { return m_shownLevel; }

private:
    enum class State {
        WAIT,      // nothing to play
        WAIT_MOVE, // a step begins at the next tick of the shown map
        JUMP,      // the player's pin hops to where the boss stood
        MOVE,      // the land scrolls on
    };

    Road road() const { return {*m_config, m_stage}; }
    void refresh();
    void drawMap();
    void drawDebug();
    void applyBossLevel();
    void startJump();
    void jump();
    void scroll();
    void onMoveEnd();

    LoadedConfig<MapConfig> m_config;
    std::uint32_t m_mapSeed;
    Size m_stage;
    DisplayNode m_canvas;
    std::optional<Grid> m_grid;
    QuadBatch m_sectors;
    PinsManager m_pins;
    WindowsGroup m_hud;

    bool m_isActive = false;
    bool m_wasActivated = false;
    bool m_isDirty = false;
    bool m_showsDebug = false;
    int m_realLevel = 1;
    int m_shownLevel = 1;
    State m_state = State::WAIT;
    JumpHandler m_jump;
    StepPhase m_scroll;
    Subscription m_reload;
};

} // namespace quintfell
