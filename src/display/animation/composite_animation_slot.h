#pragma once

#include "graphics/visual.h"

#include <memory>
#include <string>
#include <vector>

namespace quintfell {

// Makes an animation of a visual that doesn't move.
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

// A part of a composite animation for other content, which is moved, faded, hidden and coloured with the part. An empty
// slot can also mark a place. A reload of the animation destroys the slot together with its content.
class CompositeAnimationSlot : public IAnimatedElement, public Referable {
public:
    explicit CompositeAnimationSlot(BlendMode blendMode = BlendMode::AUTO) : m_blendMode(blendMode) {}

    // The blend mode of the part, for the owner of the content. The slot itself doesn't use it.
    BlendMode blendMode() const { return m_blendMode; }

    // Adds an element. It takes the slot's colour, which replaces the one in the element's own description.
    void attach(std::unique_ptr<IAnimatedElement> element);

    // Removes the element and returns it, or null if it isn't in this slot.
    std::unique_ptr<IAnimatedElement> detach(const IAnimatedElement& element);

    void attachVisual(std::unique_ptr<IVisual> visual);
    std::unique_ptr<IVisual> detachVisual(const IVisual& visual);

    // Removes all content and the tint.
    void clear();

    DisplayNode& node() override { return m_root; }
    Rectangle bounds() const override { return m_root.getBounds(); }
    Transform getTransform() const { return m_root.getTransform(); }

    void applyColor(Color color) override;

    // An element may destroy the slot or the whole animation in its own tick.
    void tick() override;

    // True if all elements are complete.
    bool complete() const override;

    // The length of the longest element.
    int getFramesLenght() const override;

    // Lists each element's length and whether it is complete.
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
