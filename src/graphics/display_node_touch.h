#pragma once

#include "graphics/display_node.h"
#include "graphics/touch_adapter.h"
#include "platform/window/pointer.h"

#include <memory>
#include <optional>
#include <span>
#include <vector>

namespace quintfell {

// Through these nodes all touches enter the program. A node follows one touch at a time and tells its adapter; its hit
// areas make it touchable where it shows nothing.
class DisplayNodeTouch : public DisplayNode {
public:
    // Without an adapter it only holds hit areas.
    explicit DisplayNodeTouch(std::unique_ptr<ITouchAdapter> adapter = nullptr);
    ~DisplayNodeTouch() override;

    // Hit areas lie below the children.
    void addHitArea(const Rectangle& rectangle);

    // Both take away the hit areas and the children.
    void clear() override;
    void clearHitArea() { clear(); }

    // Ends hovering without ending the touch.
    void hoverOff();

    // For adapters that time something; whoever owns the node calls it once a frame.
    void tick();

    bool hasAdapter() const { return m_adapter != nullptr; }
    ITouchAdapter* adapter() const { return m_adapter.get(); }

    // What the pointers that concern this node did at the same time, in stage units. With none, the pointer has left
    // it.
    void take(std::span<const Pointer> pointers);

protected:
    Rectangle contentBounds() const override;
    bool hasContentAt(Point local) const override;

private:
    bool isInside(const Pointer& pointer);
    void follow(const Pointer& pointer);
    void breakOff(std::span<const Pointer> pointers);

    std::shared_ptr<ITouchAdapter> m_adapter;
    std::vector<Rectangle> m_hitAreas;
    std::optional<int> m_trackedPointer;
};

} // namespace quintfell
