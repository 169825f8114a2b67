#pragma once

#include "core/serialization/archive.h"
#include "graphics/display_node.h"

#include <memory>
#include <string>

namespace quintfell {

class SkeletonAnimation;

// The ring under a selected widget. "animIn" plays once and stops at its last frame. After "animOut" the ring is gone.
class WidgetSelection {
public:
    explicit WidgetSelection(const Archive& description);
    ~WidgetSelection();

    void update(const Archive& description);
    void activate() { toggle(true); }
    void deactivate() { toggle(false); }
    void tick();

    void attachTo(DisplayNode& container) { m_node.attachTo(container); }
    void detachFromParent() { m_node.detachFromParent(); }

private:
    void toggle(bool active);
    void restart();

    std::string cfg_animIn;
    std::string cfg_animOut;
    bool m_active = false;
    DisplayNodePassive m_node;
    std::unique_ptr<SkeletonAnimation> m_animation;
};

} // namespace quintfell
