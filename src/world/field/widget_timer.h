#pragma once

#include "core/events/subscription.h"
#include "graphics/display_node.h"
#include "servermodel/item_timer.h"
#include "world/field/widget_offset.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace quintfell {

class GameProcessList;
class UIWindow;

// A window over a widget that shows how long a process still runs. The process is added to the GameProcessList, where
// the window finds it by "^process" in its context. "^itemId" is the id of the item.
class WidgetTimer {
public:
    // Attaches the timer below the container's other children. The processes must live until close().
    WidgetTimer(DisplayNode& container, std::string_view windowId, std::int32_t itemId, std::string processId,
                GameProcessList& processes);

    // Ends the window and removes the process.
    void close();

    const std::string& processId() const { return m_processId; }
    void setOffset(const WidgetOffset& offset) { m_node.move(offset.point().x, offset.point().y); }

    void setup(std::optional<ItemTimer> timer, TimerBoost boost = {}, std::string displayName = {});
    void clear();

    // Shows or hides the window. A hidden timer keeps its process.
    void show() { toggle(true); }
    void hide() { toggle(false); }

private:
    void toggle(bool visible);

    std::string m_processId;
    GameProcessList& m_processes;
    bool m_empty = true;
    bool m_visible = true;
    DisplayNode m_node;
    Ref<UIWindow> m_view;
    Subscription m_arranged;
};

} // namespace quintfell
