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

// One part of a composite animation: either the pictures of a resource, or a slot for other content. The part's name is
// the id of the resource. It may contain tags, each after a "$": "slot" makes the part a slot, "add" and "mult" are
// blend modes, and other tags are words by which callers find the part.
class CompositeAnimationPart {
public:
    // Calls back whenever the part's content has changed, but never within the constructor.
    CompositeAnimationPart(std::string_view name, std::function<void()> updated);

    const std::vector<std::string>& tags() const { return m_tags; }
    bool hasTag(std::string_view tag) const;

    DisplayNode& node() { return m_slot ? m_slot->node() : m_movie; }

    // Places the part. Null hides it.
    void place(const Transform* placementOrNull);
    void applyColor(Color color);

    // True if the part's content changes by itself, so that it must be ticked.
    bool needTick() const;
    void tick();

    // Returns null for a part that shows a resource.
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
