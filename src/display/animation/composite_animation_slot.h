#pragma once

#include "graphics/visual.h"

#include <memory>
#include <string>
#include <vector>

namespace quintfell {

// Lets something that doesn't move take the place of something that does.
class VisualToAnimated : public IAnimatedElement {
public:
    explicit VisualToAnimated(std::unique_ptr<IVisual> visual);

    IVisual& visual() { return *m_visual; }
    std::unique_ptr<IVisual> release() { return std::move(m_visual); }
    DisplayNode& node() override { return m_visual->node(); }
    void setTransform(const Transform& transform) override { m_visual->setTransform(transform); }
    Rectangle bounds() const override { return m_visual->bounds(); }
    void applyColor(Color color) override { m_visual->applyColor(color); }
    void tick() override {}
    bool complete() const override { return true; }
    int getFramesLenght() const override { return 1; }

private:
    std::unique_ptr<IVisual> m_visual;
    Subscription m_updated;
};

// A part of a composite animation that shows nothing of its own: what others attach to it moves, fades, hides and is
// coloured with the part. It also marks places. It ends when the animation is loaded anew, and what it holds with it.
class CompositeAnimationSlot : public IAnimatedElement, public Referable {
public:
    explicit CompositeAnimationSlot(BlendMode blendMode = BlendMode::AUTO) : m_blendMode(blendMode) {}

    // That of its part, for whoever puts something here; the slot itself blends nothing.
    BlendMode blendMode() const { return m_blendMode; }

    void attach(std::unique_ptr<IAnimatedElement> element);

    // Gives the element back; none when it is not here.
    std::unique_ptr<IAnimatedElement> detach(const IAnimatedElement& element);

    void attachVisual(std::unique_ptr<IVisual> visual);
    std::unique_ptr<IVisual> detachVisual(const IVisual& visual);

    // Also takes the tint away.
    void clear();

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

    // The length of each thing that it holds, and whether that is complete.
    std::string debug_trace() const;

private:
    struct Attached {
        std::unique_ptr<IAnimatedElement> element;
        Subscription updated;
    };

    DisplayNode m_root;
    BlendMode m_blendMode;
    Color m_color = WHITE;
    std::vector<Attached> m_attached;
};

} // namespace quintfell
