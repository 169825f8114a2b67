/*
 * Keeps the tree as plain pointers in both directions, so a change has to update the parent's list
 * and the child's m_parent together. Points go outwards through the matrices to become global, and
 * inwards through the inverted ones for touches. Children are stored in drawing order, which
 * drawChildren() follows and hitTest() reverses.
 */
#include "graphics/display_node.h"

#include "core/lifetime/census.h"
#include "graphics/painter.h"
#include "graphics/snapshot.h"

#include <algorithm>
#include <utility>

namespace quintfell {

DisplayNode::DisplayNode() {
    ++Census::nodes;
}

DisplayNode::~DisplayNode() {
    --Census::nodes;
    unfreeze();
    // Named with its class because overrides in derived classes no longer apply during
    // destruction.
    DisplayNode::clear();
    detachFromParent();
}

void DisplayNode::attachTo(DisplayNode& container) {
    // If the container is the old parent already, its size must be read without this node.
    detachFromParent();
    attachTo(container, container.m_children.size());
}

void DisplayNode::attachTo(DisplayNode& container, std::size_t index) {
    detachFromParent();
    auto& siblings = container.m_children;
    // The index refers to the list after this node has left it, and one that is too large means
    // the top.
    siblings.insert(siblings.begin() + static_cast<std::ptrdiff_t>(std::min(index, siblings.size())), this);
    m_parent = &container;
}

void DisplayNode::detachFromParent() {
    if (DisplayNode* parent = std::exchange(m_parent, nullptr))
        std::erase(parent->m_children, this);
}

void DisplayNode::clear() {
    for (DisplayNode* child : std::exchange(m_children, {}))
        child->m_parent = nullptr;
}

bool DisplayNode::contains(const DisplayNode* node) const {
    while (node && node != this)
        node = node->m_parent;
    return node != nullptr;
}

void DisplayNode::move(double x, double y) {
    m_matrix.tx = x;
    m_matrix.ty = y;
}

void DisplayNode::setTransform(const Transform& transform) {
    m_matrix = transform.matrix();
    m_alpha = transform.alpha();
}

Point DisplayNode::localToGlobal(Point local) const {
    for (const DisplayNode* node = this; node; node = node->m_parent)
        local = node->m_matrix.apply(local);
    return local;
}

Point DisplayNode::globalToLocal(Point global) const {
    // The root's matrix is undone first and this node's own last, the reverse of localToGlobal().
    if (m_parent)
        global = m_parent->globalToLocal(global);
    return m_matrix.inverted().apply(global);
}

Rectangle DisplayNode::getBounds() const {
    Rectangle bounds = contentBounds();
    // Hidden children count too, and clip rectangles don't make the box smaller.
    for (const DisplayNode* child : m_children)
        bounds = bounds.united(child->getBoundsInParent());
    return bounds;
}

Rectangle DisplayNode::getBoundsInParent() const {
    const Rectangle bounds = getBounds();
    return bounds.empty() ? Rectangle() : Transform(m_matrix).calculateBound(bounds);
}

void DisplayNode::freeze() {
    // Drops the picture of an earlier freeze(), so that the next drawing takes a new one.
    Snapshot::forget(*this);
    m_isFrozen = true;
}

void DisplayNode::unfreeze() {
    if (std::exchange(m_isFrozen, false))
        Snapshot::forget(*this);
}

void DisplayNode::setClipRect(std::optional<Rectangle> rectangle) {
    m_clipRect = rectangle;
}

DisplayNode* DisplayNode::hitTest(Point local) {
    if (!m_visible || !m_touchable || (m_clipRect && !m_clipRect->contains(local)))
        return nullptr;
    for (auto child = m_children.rbegin(); child != m_children.rend(); ++child)
        if (const Matrix& placed = (*child)->m_matrix; !placed.isFlat())
            if (DisplayNode* hit = (*child)->hitTest(placed.inverted().apply(local)))
                return hit;
    // The node's own content lies below its children, so it is asked only after all of them have
    // missed.
    return hasContentAt(local) ? this : nullptr;
}

void DisplayNode::drawChildren(Painter& painter) const {
    for (const DisplayNode* child : m_children)
        painter.node(*child);
}

} // namespace quintfell
