#include "display/animation/composite_animation_slot.h"

#include <algorithm>

namespace quintfell {

void CompositeAnimationSlot::attach(std::unique_ptr<IAnimatedElement> element) {
    element->applyColor(m_color);
    element->attachTo(m_root);
    Subscription updated = element->setOnResUpdateCallBack([this] { notifyResUpdated(); });
    m_attached.push_back({std::move(element), std::move(updated)});
    notifyResUpdated();
}

void CompositeAnimationSlot::applyColor(Color color) {
    m_color = color;
    for (const Attached& attached : m_attached)
        attached.element->applyColor(color);
}

void CompositeAnimationSlot::tick() {
    const Ref<CompositeAnimationSlot> alive(this);
    for (std::size_t i = 0; alive && i < m_attached.size(); ++i)
        m_attached[i].element->tick();
}

bool CompositeAnimationSlot::complete() const {
    return std::all_of(m_attached.begin(), m_attached.end(),
                       [](const Attached& attached) { return attached.element->complete(); });
}

int CompositeAnimationSlot::getFramesLenght() const {
    int longest = 1;
    for (const Attached& attached : m_attached)
        longest = std::max(longest, attached.element->getFramesLenght());
    return longest;
}

} // namespace quintfell
