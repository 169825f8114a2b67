#pragma once

#include "graphics/display_node.h"
#include "graphics/touch_adapter.h"

#include <memory>

namespace quintfell {

// Through these nodes all touches enter the program. A node follows one touch at a time and tells its adapter; its hit
// areas make it touchable where it shows nothing.
class DisplayNodeTouch : public DisplayNode {
public:
    // Without an adapter it only holds hit areas.
    explicit DisplayNodeTouch(std::unique_ptr<ITouchAdapter> adapter = nullptr);
    ~DisplayNodeTouch() override;

    void addHitArea(const Rectangle& rectangle);
    void clearHitArea();

    // Ends hovering without ending the touch.
    void hoverOff();

    // For adapters that time something; whoever owns the node calls it once a frame.
    void tick();
};

} // namespace quintfell
