#include "graphics/node_anchors.h"

#include <algorithm>

namespace quintfell {

// Nodes that have ended go too.
static void takeOut(std::vector<NodeAnchor>& anchors, const DisplayNode& node) {
    std::erase_if(anchors, [&](const NodeAnchor& anchor) { return !anchor.node || anchor.node.get() == &node; });
}

static std::string nameOf(const std::vector<NodeAnchor>& anchors, DisplayNode& node) {
    const auto known = std::ranges::find(anchors, Ref<DisplayNode>(node), &NodeAnchor::node);
    return known == anchors.end() ? std::string() : known->name;
}

void NodeAnchors::update(DisplayNode& node, std::string_view name) {
    const std::string left = nameOf(m_anchors, node);
    const std::string joined(name);
    if (left == joined)
        return;
    const bool wasFirst = findFirst(left) == &node;
    const bool joinsAsFirst = !joined.empty() && !findFirst(joined);
    takeOut(m_anchors, node);
    if (!joined.empty())
        m_anchors.push_back({node, joined});

    const Ref<NodeAnchors> self = this;
    if (wasFirst)
        m_firstChanged.dispatch(left);
    if (joinsAsFirst && self)
        m_firstChanged.dispatch(joined);
}

DisplayNode* NodeAnchors::findFirst(std::string_view name) const {
    for (const NodeAnchor& anchor : m_anchors)
        if (anchor.node && anchor.name == name)
            return anchor.node.get();
    return nullptr;
}

std::vector<DisplayNode*> NodeAnchors::allByName(std::string_view name) const {
    std::vector<DisplayNode*> nodes;
    for (const NodeAnchor& anchor : m_anchors)
        if (anchor.node && anchor.name == name)
            nodes.push_back(anchor.node.get());
    return nodes;
}

bool NodeAnchors::contains(std::string_view name, const DisplayNode& node) const {
    return std::ranges::any_of(
        m_anchors, [&](const NodeAnchor& anchor) { return anchor.node.get() == &node && anchor.name == name; });
}

void NodeAnchorsGroup::update(DisplayNode& node, std::string_view name) {
    takeOut(m_anchors, node);
    if (!name.empty())
        m_anchors.push_back({node, std::string(name)});
    if (m_active && m_registry)
        m_registry->update(node, name);
}

void NodeAnchorsGroup::toggle(bool active) {
    if (active == m_active)
        return;
    m_active = active;
    // Whoever is told of an anchor may change the group, so each node is looked up again when its turn comes.
    const Ref<NodeAnchorsGroup> self = this;
    for (const NodeAnchor& anchor : std::vector(m_anchors))
        if (self && m_registry && anchor.node)
            m_registry->update(*anchor.node, m_active ? nameOf(m_anchors, *anchor.node) : std::string());
}

} // namespace quintfell
