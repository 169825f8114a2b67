/*
 * Dims the backdrop and puts the windows' node and the log-on animation on the stage in begin(),
 * which the base class calls from run(), and then ticks the animation together with the windows.
 */
#include "app/states/web_connect_overlay.h"

#include "core/logger/logger.h"
#include "display/root/root.h"
#include "servermodel/config/game_options.h"

namespace quintfell {

WebConnectOverlay::WebConnectOverlay(Root& root)
    : WindowedOverlay(root), m_backdrop(root, root.stageSize()), m_logonAnimation(GameOptions::LOGON_ANIMATION) {}

void WebConnectOverlay::begin() {
    Logger::info("[WebConnectOverlay][run]");
    m_backdrop.dim();
    // The window dispatcher was already given this node in run(); attaching it brings the windows
    // into the root.
    m_uiNode.attachTo(root());
    m_logonAnimation.attachTo(root());
    m_logonAnimation.node().move(root().stageSize().width / 2, root().stageSize().height / 2);
}

void WebConnectOverlay::done() {
    Logger::info("[WebConnectOverlay][done]");
    WindowedOverlay::done();
}

void WebConnectOverlay::tick() {
    WindowedOverlay::tick();
    m_logonAnimation.tick();
}

} // namespace quintfell
