/*
 * Creates windows on a common canvas and keeps references to them, so that they can be removed
 * together.
 */
#include "world/field/windows_group.h"

#include "ui/window/ui_dispatcher.h"
#include "ui/window/ui_window.h"

#include <algorithm>

namespace quintfell {

void WindowsGroup::show(std::span<const std::string> windowIds) {
    // Windows from earlier calls stay in the group; only null entries are dropped.
    std::erase(m_windows, nullptr);
    for (const std::string& id : windowIds)
        if (const Ref<UIWindow> window = UIDispatcher::instance()->createWindow(id, {.node = m_canvas}))
            m_windows.push_back(window);
}

void WindowsGroup::hide() {
    // The list is emptied before the loop starts, so a call back into the group can't disturb it.
    for (const Ref<UIWindow>& window : std::exchange(m_windows, {}))
        if (window) {
            window->detachFromParent();
            window->requestClose();
        }
}

bool WindowsGroup::isEmpty() const {
    return std::ranges::all_of(m_windows, [](const Ref<UIWindow>& window) { return !window || window->closing(); });
}

} // namespace quintfell
