#include "world/map/map_screen.h"

#include "core/logger/logger.h"
#include "core/math/numbers.h"
#include "servermodel/config/game_options.h"

namespace quintfell {

MapScreen::MapScreen(DisplayNode& layer, Size stage, std::uint32_t mapSeed)
    : m_config(GameOptions::MAP_CONFIG),
      m_mapSeed(mapSeed),
      m_stage(stage),
      m_pins(*m_config, mapSeed),
      m_reload(m_config.updated().addObserver([this] {
          m_pins.position().cleanup();
          refresh();
      })) {
    m_canvas.attachTo(layer);
    m_sectors.attachTo(m_canvas);
    m_pins.canvas().attachTo(layer);
    m_hud.attachTo(layer);
    refresh();
}

void MapScreen::activate() {
    if (std::exchange(m_isActive, true))
        return;
    m_wasActivated = true;
    m_pins.onActivate();
    drawMap();
    m_hud.show(m_config->hud);
}

void MapScreen::deactivate() {
    if (!std::exchange(m_isActive, false))
        return;
    if (m_state != State::WAIT)
        onMoveEnd();
    m_hud.hide();
    m_pins.onDeactivate();
    m_grid.reset();
    drawDebug();
}

void MapScreen::onResize(Size stage) {
    m_stage = stage;
    refresh();
}

void MapScreen::refresh() {
    m_pins.position().refreshEnemiesGridSettings();
    m_pins.position().resetScale(road().scale(), m_stage);
    if (!m_isActive)
        return;
    m_hud.hide();
    m_hud.show(m_config->hud);
    drawMap();
    if (m_state == State::JUMP) // its way was that on the old stage
        startJump();
}

void MapScreen::drawMap() {
    m_grid.emplace(*m_config, road(), m_mapSeed, m_shownLevel);
    m_grid->canvas().attachTo(m_canvas, 0);
    m_pins.arrange(m_shownLevel);
    drawDebug();
}

void MapScreen::showDebug(bool show) {
    m_showsDebug = show;
    drawDebug();
}

void MapScreen::drawDebug() {
    m_sectors.reset();
    if (!m_grid)
        return;
    m_grid->showDebug(m_showsDebug);
    if (m_showsDebug)
        m_pins.position().drawSectors(m_sectors);
}

// Steps from level to level

void MapScreen::updateBoss(int level) {
    m_realLevel = level;
    applyBossLevel();
}

// An update of the boss during a step starts that step again.
void MapScreen::applyBossLevel() {
    if (m_shownLevel > m_realLevel)
        Logger::error("[MapScreen] Boss level decreased");
    if (m_shownLevel < m_realLevel && m_wasActivated)
        m_state = State::WAIT_MOVE;
    else
        m_shownLevel = m_realLevel;
}

void MapScreen::tick() {
    if (!m_isActive)
        return;
    if (std::exchange(m_isDirty, false)) {
        m_pins.canvas().move(0, 0);
        m_pins.showPins(true);
        drawMap();
    }
    switch (m_state) {
    case State::WAIT:
        return;
    case State::WAIT_MOVE:
        return startJump();
    case State::JUMP:
        return jump();
    case State::MOVE:
        return scroll();
    }
}

void MapScreen::startJump() {
    m_jump = {m_pins.position().playerPosition(m_shownLevel), m_pins.position().bossPosition(m_shownLevel),
              m_config->framesPerJump, m_config->jumpWidth, m_config->jumpHeight};
    m_pins.showPins(false);
    m_state = State::JUMP;
}

void MapScreen::jump() {
    m_pins.player().moveTo(m_jump.tick());
    if (!m_jump.complete())
        return;
    m_scroll = StepPhase(m_config->scrollFrames);
    m_state = State::MOVE;
}

// The way is computed anew in every frame, because the stage and the grid may have changed since the last one.
void MapScreen::scroll() {
    const Point start = road().gridOffsetByBossLevel(m_shownLevel);
    const Point way = m_config->levelStep() * -road().scale() * m_scroll.tick();
    m_grid->canvas().move(start.x + way.x, start.y + way.y);
    m_pins.canvas().move(way.x, way.y);
    m_pins.player().moveTo(m_pins.position().bossPosition(m_shownLevel));
    if (m_scroll.complete())
        onMoveEnd();
}

void MapScreen::onMoveEnd() {
    m_shownLevel = wrappedSum(m_shownLevel, 1);
    m_isDirty = true;
    m_state = State::WAIT;
    m_pins.position().cleanup();
    applyBossLevel();
}

} // namespace quintfell
