/*
 * Shows a darkened backdrop and, once startWheel is called, an animation in the middle of the
 * stage.
 */
#include "app/loading/waiting_screen.h"

#include "servermodel/config/game_options.h"

#include <cmath>

namespace quintfell {

WaitingScreen::WaitingScreen(DisplayNode& canvas, Size stage) : m_stage(stage), m_backdrop(m_layer, stage) {
    m_layer.attachTo(canvas);
    m_backdrop.dim();
}

void WaitingScreen::startWheel() {
    // A second call replaces the wheel with a new one.
    m_wheel.emplace(GameOptions::LOGON_ANIMATION).attachTo(m_layer);
    placeWheel();
}

void WaitingScreen::tick() {
    if (m_wheel)
        m_wheel->tick();
}

void WaitingScreen::onResize(Size stage) {
    m_stage = stage;
    m_backdrop.onResize(stage);
    placeWheel();
}

void WaitingScreen::placeWheel() {
    // Before startWheel there is nothing to place. The stored stage size lets a wheel that starts
    // later find the middle.
    if (m_wheel)
        m_wheel->node().move(std::trunc(m_stage.width / 2), std::trunc(m_stage.height / 2));
}

} // namespace quintfell
