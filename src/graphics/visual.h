#pragma once

#include "core/events/callbacks.h"
#include "core/math/geometry.h"
#include "graphics/display_node.h"

#include <functional>

namespace quintfell {

// Anything that can be shown: it has a node in the tree, a size and perhaps a colour. Its pictures load in their own
// time, so it says whenever what it shows, or its size, may have changed.
class IVisual {
public:
    virtual ~IVisual() = default;

    virtual DisplayNode& node() = 0;

    void attachTo(DisplayNode& container) { node().attachTo(container); }
    void detachFromParent() { node().detachFromParent(); }
    void setVisible(bool visible) { node().setVisible(visible); }

    // Places the visual. What has a placement of its own adds this one to it.
    virtual void setTransform(const Transform& transform) { node().setTransform(transform); }

    // Around the content; empty while there is none. Frame animations, labels and sectors answer with their placement
    // applied. Composites, skeletons, panels, progress and scroll bars answer in their own coordinates, wherever they
    // stand.
    virtual Rectangle bounds() const = 0;

    // Multiplies the colours of the content; white leaves it as it is. What has no colour ignores it.
    virtual void applyColor(Color) {}

    [[nodiscard]] Subscription setOnResUpdateCallBack(std::function<void()> callback) {
        return m_resUpdated.add(std::move(callback));
    }

protected:
    // Call it last: the owner may answer by destroying this visual.
    void notifyResUpdated() const { m_resUpdated.call(); }

private:
    Callbacks<> m_resUpdated;
};

// Something that plays, a thirtieth of a second for each tick.
class IAnimatedElement : public IVisual {
public:
    virtual void tick() = 0;

    // True once it played through its last frame, and always when there is nothing to play. What plays in a circle
    // stays complete and goes on.
    virtual bool complete() const = 0;

    // The length of one play; 1 when there is nothing to play.
    virtual int getFramesLenght() const = 0;
};

class IAnimatedElementRestartable : public IAnimatedElement {
public:
    // Plays from the first frame, and calls back once, when this play completes. With nothing to play that is at once:
    // the subscription is held by then. Who waited for the play before learns that it has ended.
    virtual void restart(Subscription& held, std::function<void()> completed) = 0;

    void restart() {
        Subscription nobody;
        restart(nobody, [] {});
    }
};

} // namespace quintfell
