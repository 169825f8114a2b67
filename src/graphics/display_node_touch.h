#pragma once

#include "graphics/display_node.h"
#include "graphics/touch_adapter.h"
#include "platform/window/pointer.h"

#include <memory>
#include <optional>
#include <span>
#include <vector>

namespace quintfell {

// A node that receives touches. It follows one touch at a time and passes it to its adapter. Hit areas make the node
// touchable where it has no content.
class DisplayNodeTouch : public DisplayNode {
public:
    // Without an adapter the node only holds hit areas.
    explicit DisplayNodeTouch(std::unique_ptr<ITouchAdapter> adapter = nullptr);
    ~DisplayNodeTouch() override;

    // Adds a hit area below the children.
    void addHitArea(const Rectangle& rectangle);

    // Both functions remove the hit areas and detach the children.
    void clear() override;
    void clearHitArea() { clear(); }

    // Tells the adapter that no pointer hovers over the node any more. A touch continues.
    void hoverOff();

    // Ticks the adapter. The owner of the node must call this once a frame if the adapter measures time.
    void tick();

    bool hasAdapter() const { return m_adapter != nullptr; }
    ITouchAdapter* adapter() const { return m_adapter.get(); }

    // Handles what pointers did at one moment, in stage units. An empty list means that the pointer has left the node.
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
