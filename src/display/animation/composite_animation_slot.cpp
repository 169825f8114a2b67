/*
 * Holds any number of elements under one root node and treats them as a single animation. Each
 * element is stored with the subscription to its updates, so a change in one reaches the slot's
 * own listener, and removing the entry ends the link. Plain visuals go through the same list,
 * wrapped as one-frame animations.
 */
#include "display/animation/composite_animation_slot.h"

#include "core/text/concat.h"

#include <algorithm>

namespace quintfell {

VisualToAnimated::VisualToAnimated(std::unique_ptr<IVisual> visual) : m_visual(std::move(visual)) {
    m_updated = m_visual->setOnResUpdateCallBack([this] { notifyResUpdated(); });
}

void CompositeAnimationSlot::attach(std::unique_ptr<IAnimatedElement> element) {
    element->applyColor(m_color);
    element->attachTo(m_root);
    Subscription updated = element->setOnResUpdateCallBack([this] { notifyResUpdated(); });
    m_attached.push_back({std::move(element), std::move(updated)});
    notifyResUpdated();
}

std::unique_ptr<IAnimatedElement> CompositeAnimationSlot::detach(const IAnimatedElement& element) {
    const auto found = std::find_if(m_attached.begin(), m_attached.end(),
                                    [&](const Attached& attached) { return attached.element.get() == &element; });
    std::unique_ptr<IAnimatedElement> detached;
    if (found != m_attached.end()) {
        // Taken out first, because erasing the entry destroys what it still owns.
        detached = std::move(found->element);
        m_attached.erase(found);
        detached->detachFromParent();
    }
    notifyResUpdated();
    return detached;
}

void CompositeAnimationSlot::attachVisual(std::unique_ptr<IVisual> visual) {
    attach(std::make_unique<VisualToAnimated>(std::move(visual)));
}

std::unique_ptr<IVisual> CompositeAnimationSlot::detachVisual(const IVisual& visual) {
    for (const Attached& attached : m_attached)
        if (auto* wrapper = dynamic_cast<VisualToAnimated*>(attached.element.get());
            wrapper && &wrapper->visual() == &visual) {
            // The wrapper must still hold its visual here, because its node is the visual's. The
            // local pointer then keeps the wrapper alive until release() has taken the visual out.
            // The loop can't go on after this, since its list has changed.
            const auto detached = detach(*wrapper);
            return wrapper->release();
        }
    return nullptr;
}

void CompositeAnimationSlot::clear() {
    m_attached.clear();
    m_color = WHITE;
    notifyResUpdated();
}

void CompositeAnimationSlot::applyColor(Color color) {
    m_color = color;
    for (const Attached& attached : m_attached)
        attached.element->applyColor(color);
}

void CompositeAnimationSlot::tick() {
    // Becomes null if an element's tick destroys the slot, and is tested before m_attached is
    // touched again. The index stays usable if a tick adds elements and the vector reallocates.
    const Ref<CompositeAnimationSlot> alive(this);
    for (std::size_t i = 0; alive && i < m_attached.size(); ++i)
        m_attached[i].element->tick();
}

bool CompositeAnimationSlot::complete() const {
    // This is true for an empty slot too.
    return std::all_of(m_attached.begin(), m_attached.end(),
                       [](const Attached& attached) { return attached.element->complete(); });
}

std::string CompositeAnimationSlot::debug_trace() const {
    std::string trace;
    for (const Attached& attached : m_attached)
        trace += concat(attached.element->getFramesLenght(), "(", attached.element->complete(), ")");
    return trace.empty() ? "<empty>" : trace;
}

int CompositeAnimationSlot::getFramesLenght() const {
    // Lengths of 1, 12 and 5 give 12, and an empty slot gives 1.
    int longest = 1;
    for (const Attached& attached : m_attached)
        longest = std::max(longest, attached.element->getFramesLenght());
    return longest;
}

} // namespace quintfell
