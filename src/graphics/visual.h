#pragma once

#include "core/events/callbacks.h"
#include "core/math/geometry.h"
#include "graphics/display_node.h"

#include <functional>

namespace quintfell {

// An object that can be shown. It has a node in the tree, a size and perhaps a colour. Its pictures may load at any
// time, so it reports when its content or its size may have changed.
class IVisual {
public:
    virtual ~IVisual() = default;

    virtual DisplayNode& node() = 0;

    void attachTo(DisplayNode& container) { node().attachTo(container); }
    void detachFromParent() { node().detachFromParent(); }
    void setVisible(bool visible) { node().setVisible(visible); }

    // Places the visual. This replaces the placement from its description; only Animation and BitmapLabel combine the
    // two.
    virtual void setTransform(const Transform& transform) { node().setTransform(transform); }

    // The box that layouts use. Frame animations, labels and sectors include their placement. Composites, skeletons,
    // panels, progress bars and scroll bars use their own coordinates.
    virtual Rectangle bounds() const = 0;

    // Sets the colour in place of the one from the description. Pictures are multiplied by it, so white shows them
    // unchanged. A visual without colours ignores this.
    virtual void applyColor(Color) {}

    [[nodiscard]] Subscription setOnResUpdateCallBack(std::function<void()> callback) {
        return m_resUpdated.add(std::move(callback));
    }

protected:
    // Call this last, because the owner may destroy this visual in its callback.
    void notifyResUpdated() const { m_resUpdated.call(); }

private:
    Callbacks<> m_resUpdated;
};

// An animation. Each tick plays a thirtieth of a second.
class IAnimatedElement : public IVisual {
public:
    virtual void tick() = 0;

    // True once the last frame has been played. If there is nothing to play, true after the next tick at the latest. A
    // repeating animation continues and stays complete.
    virtual bool complete() const = 0;

    // The length of the animation in frames; 1 if there is nothing to play.
    virtual int getFramesLenght() const = 0;
};

class IAnimatedElementRestartable : public IAnimatedElement {
public:
    // Plays from the first frame, and calls back once when the animation is complete. If there is nothing to play, it
    // may call back within this call, after `held` was set. The callback of an earlier restart() is called too, because
    // that play has ended.
    virtual void restart(Subscription& held, std::function<void()> completed) = 0;

    void restart() {
        Subscription nobody;
        restart(nobody, [] {});
    }
};

} // namespace quintfell
