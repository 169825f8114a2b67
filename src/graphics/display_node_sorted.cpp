#include "graphics/display_node_sorted.h"

#include "core/logger/logger.h"

#include <algorithm>

namespace quintfell {

std::size_t DisplayNodeSorted::find(const ISortedObject& object) {
    std::erase_if(m_stack, [](const Entry& entry) { return !entry.node; });
    return std::ranges::find(m_stack, &object, &Entry::object) - m_stack.begin();
}

void DisplayNodeSorted::place(ISortedObject& object, std::size_t index) {
    m_stack.insert(m_stack.begin() + static_cast<std::ptrdiff_t>(index), {&object, object.node()});
    object.node().attachTo(*this, index);
    if (m_clickLayer)
        object.clickArea().attachTo(*m_clickLayer, index);
}

void DisplayNodeSorted::insert(ISortedObject& object) {
    if (find(object) != m_stack.size()) {
        Logger::error("[DisplayNodeSorted][insert] Already exist");
        return;
    }
    const double depth = object.depth();
    const auto above = std::ranges::find_if(m_stack, [&](const Entry& entry) { return entry.object->depth() > depth; });
    place(object, above - m_stack.begin());
}

void DisplayNodeSorted::remove(ISortedObject& object) {
    if (!removeIfContains(object))
        Logger::warning("[DisplayNodeSorted][remove] object is absent");
}

bool DisplayNodeSorted::removeIfContains(ISortedObject& object) {
    const std::size_t index = find(object);
    if (index == m_stack.size())
        return false;
    m_stack.erase(m_stack.begin() + static_cast<std::ptrdiff_t>(index));
    object.node().detachFromParent();
    if (m_clickLayer)
        object.clickArea().detachFromParent();
    return true;
}

void DisplayNodeSorted::clear() {
    for (const Entry& entry : m_stack)
        if (entry.node && m_clickLayer)
            entry.object->clickArea().detachFromParent();
    m_stack.clear();
    DisplayNode::clear();
}

} // namespace quintfell
