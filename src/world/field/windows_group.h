#pragma once

#include "graphics/display_node.h"

#include <span>
#include <string>
#include <vector>

namespace quintfell {

class UIWindow;

// Windows that come and go together and are not on the stack: the HUD of a screen.
class WindowsGroup {
public:
    void show(std::span<const std::string> windowIds);

    // They vanish at once, and close unseen.
    void hide();

    // A window that has closed by itself no longer counts.
    bool isEmpty() const;

    void attachTo(DisplayNode& container) { m_canvas.attachTo(container); }
    void detachFromParent() { m_canvas.detachFromParent(); }

private:
    DisplayNode m_canvas;
    std::vector<Ref<UIWindow>> m_windows;
};

} // namespace quintfell
