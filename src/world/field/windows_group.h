#pragma once

#include "graphics/display_node.h"

#include <span>
#include <string>
#include <vector>

namespace quintfell {

class UIWindow;

// Windows that are shown and hidden together and don't belong to the stack of windows, such as the HUD of a screen.
class WindowsGroup {
public:
    void show(std::span<const std::string> windowIds);

    // Removes the windows from the screen at once, and closes them.
    void hide();

    // True if no window is open. A window that is closing doesn't count.
    bool isEmpty() const;

    void attachTo(DisplayNode& container) { m_canvas.attachTo(container); }
    void detachFromParent() { m_canvas.detachFromParent(); }

private:
    DisplayNode m_canvas;
    std::vector<Ref<UIWindow>> m_windows;
};

} // namespace quintfell
