#pragma once

#include "display/animation/composite_animation_slot.h"
#include "display/frames/frame_loader.h"
#include "display/frames/movie.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace quintfell {

// One part of a composite animation: the pictures of a resource, or a slot for others. Its name says what it is. The
// name of a resource may go on with tags, each after a "$": "slot", "add" and "mult" for the blend mode, and any word
// by which callers find the part.
class CompositeAnimationPart {
public:
    // Calls back whenever there is something else to show, but never while the part is made.
    CompositeAnimationPart(std::string_view name, std::function<void()> updated);

    const std::vector<std::string>& tags() const { return m_tags; }
    bool hasTag(std::string_view tag) const;

    DisplayNode& node() { return m_slot ? m_slot->node() : m_movie; }

    // Null hides the part.
    void place(const Transform* placementOrNull);
    void applyColor(Color color);

    // It changes also when it stays in its place.
    bool needTick() const;
    void tick();

    // Null for a part that shows a resource.
    CompositeAnimationSlot* slotOrNull() const { return m_slot.get(); }

    DebugNodeInfo debug_nodeInfo() const { return m_frameLoader.debug_nodeInfo(); }

private:
    void onFramesLoaded();
    BlendMode taggedBlendMode() const;

    std::vector<std::string> m_tags;
    std::unique_ptr<CompositeAnimationSlot> m_slot;
    Movie m_movie;
    Callbacks<> m_updated;
    FrameLoader m_frameLoader;
    Subscription m_slotListener;
};

} // namespace quintfell
