/*
 * Keeps three lists in step by index: m_stack, the children of this node and, if there is a click
 * layer, the click areas in it. insert() and onMoved() work out an index from the depths in the
 * stack, and place() then puts the object at that index in all three. The depths are read from the
 * objects at each call, so the order is right only if onMoved() follows each change of depth.
 */
#include "graphics/display_node_sorted.h"

#include "core/logger/logger.h"

#include <algorithm>

namespace quintfell {

// A destroyed node has left the children but not the stack, so dead entries are removed first.
std::size_t DisplayNodeSorted::find(const ISortedObject& object) {
    if (m_stack.size() != children().size())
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
    const auto depthOf = [](const Entry& entry) { return entry.object->depth(); };
    // Finds the first object that is strictly deeper, which puts the new one after its equals.
    // With depths 1, 2, 2, 5 a new object of depth 2 gets index 3.
    const auto above = std::ranges::upper_bound(m_stack, object.depth(), {}, depthOf);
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
    // The entry and the click area go even if the node has another parent by now; only the node
    // itself is left where it is.
    m_stack.erase(m_stack.begin() + static_cast<std::ptrdiff_t>(index));
    if (object.node().parent() == this)
        object.node().detachFromParent();
    else
        Logger::error("[DisplayNodeSorted][remove] bad object");
    if (m_clickLayer)
        object.clickArea().detachFromParent();
    return true;
}

// The lowest object can only move up and the highest only down. These two pass neighbours of the same depth even if
// their own depth hasn't changed.
void DisplayNodeSorted::onMoved(ISortedObject& object) {
    const std::size_t old = find(object);
    // Read after find(), which may have shortened the stack. If the stack is empty this wraps
    // around, but the absent object returns below before the value is used.
    const std::size_t top = m_stack.size() - 1;
    if (m_stack.size() == 1)
        return;
    if (old == m_stack.size())
        return Logger::warning("[DisplayNodeSorted][onMoved] object is absent");
    // The move is done by index, so it must not start if the stack and the children disagree about
    // this object.
    if (old >= children().size() || children()[old] != &object.node())
        return Logger::error("[DisplayNodeSorted][onMoved] bad object");

    const double depth = object.depth();
    std::size_t index = old;
    // An object in the middle moves only if it is strictly out of order, but then passes its
    // equals too. If the top one of depths 1, 3, 3, 9 changes to 3, it goes from index 3 to index
    // 1, below both others.
    if (old == 0 || (old < top && depth > depthAt(old + 1)))
        while (index < top && !(depthAt(index + 1) > depth))
            ++index;
    else if (old == top || depth < depthAt(old - 1))
        while (index > 0 && !(depthAt(index - 1) < depth))
            --index;
    if (index == old)
        return;
    // The index counts places without the object itself, so its old entry must go before place()
    // inserts the new one.
    m_stack.erase(m_stack.begin() + static_cast<std::ptrdiff_t>(old));
    place(object, index);
}

void DisplayNodeSorted::clear() {
    // The click areas are reached through the stack, so this comes before it is emptied. The
    // object pointer may be used only while the node lives.
    for (const Entry& entry : m_stack)
        if (entry.node && m_clickLayer)
            entry.object->clickArea().detachFromParent();
    m_stack.clear();
    DisplayNode::clear();
}

} // namespace quintfell
