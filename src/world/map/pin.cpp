#include "world/map/pin.h"

#include "core/text/user_id.h"
#include "ui/state/ui_options.h"
#include "ui/window/ui_dispatcher.h"
#include "ui/window/ui_window.h"

namespace quintfell {

void BasePin::activate() {
    if (m_window)
        return;
    m_node.setVisible(true);
    m_window = UIDispatcher::instance()->createWindow(m_windowId, {.context = m_context, .node = m_node});
}

void BasePin::deactivate() {
    if (const Ref<UIWindow> window = std::exchange(m_window, {})) {
        window->detachFromParent();
        window->requestClose();
    }
}

std::string EnemyPin::keyOf(const UserDescription& user) {
    return userIdToString(user.id());
}

EnemyPin::EnemyPin(UserDescription& user)
    : BasePin(std::string(UIOptions::MAP_ENEMY_PIN_WINDOW), Archive().with("^key", keyOf(user))),
      m_user(user),
      m_key(keyOf(user)) {}

} // namespace quintfell
