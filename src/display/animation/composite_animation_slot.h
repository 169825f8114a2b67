#pragma once

#include "graphics/visual.h"

#include <memory>
#include <vector>

namespace quintfell {

// A part of a composite animation that shows nothing of its own: what others attach to it moves, fades, hides and is
// coloured with the part. It also marks places. It ends when the animation is loaded anew, and what it holds with it.
class CompositeAnimationSlot : public IAnimatedElement, public Referable {
public:
    void attach(std::unique_ptr<IAnimatedElement> element);

    DisplayNode& node() override { return m_root; }
    Rectangle bounds() const override { return m_root.getBounds(); }
    Transform getTransform() const { return m_root.getTransform(); }

    void applyColor(Color color) override;

    // An element may end the slot, or the whole animation, from its tick.
    void tick() override;

    // All that it holds is.
    bool complete() const override;

    // The longest of what it holds.
    int getFramesLenght() const override;

private:
    struct Attached {
        std::unique_ptr<IAnimatedElement> element;
        Subscription updated;
    };

    DisplayNode m_root;
    Color m_color = WHITE;
    std::vector<Attached> m_attached;
};

} // namespace quintfell
