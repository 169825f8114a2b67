/*
 * Finds nodes by name through two tables that put() keeps in step: m_names lists the nodes of each
 * name, and m_places leads from a node straight to its list entry. NodeAnchors adds signals for a
 * change of the first node of a name. NodeAnchorsGroup keeps a table of its own and copies it into
 * a NodeAnchors only while it is active.
 */
#include "graphics/node_anchors.h"

namespace quintfell {

// The text points into the key in m_names and is valid only until put() removes that name's last
// node.
std::string_view NamedNodes::nameOf(const DisplayNode& node) const {
    const auto known = m_places.find(&node);
    // The entry may be that of a destroyed node, which had the same address.
    const bool stands = known != m_places.end() && *known->second.node;
    return stands ? std::string_view(known->second.name->first) : std::string_view();
}

void NamedNodes::put(DisplayNode& node, std::string_view name) {
    // Lookup is by address, so this also clears the entry of a destroyed node whose address is in
    // use again. The iterators in m_places stay valid when other entries come and go, as map and
    // list guarantee. A node put under its old name again moves to the end of the list.
    if (const auto known = m_places.find(&node); known != m_places.end()) {
        const auto [left, place] = known->second;
        left->second.erase(place);
        if (left->second.empty())
            m_names.erase(left);
        m_places.erase(known);
    }
    if (name.empty())
        return;
    const auto joined = m_names.try_emplace(std::string(name)).first;
    m_places[&node] = {joined, joined->second.insert(joined->second.end(), Ref<DisplayNode>(node))};
}

// Dead nodes are included as null references, so callers must check each one.
std::vector<Ref<DisplayNode>> NamedNodes::all() const {
    std::vector<Ref<DisplayNode>> nodes;
    for (const auto& [name, group] : m_names)
        nodes.insert(nodes.end(), group.begin(), group.end());
    return nodes;
}

std::vector<DisplayNode*> NamedNodes::allByName(std::string_view name) const {
    std::vector<DisplayNode*> nodes;
    if (const auto known = m_names.find(name); known != m_names.end())
        for (const Ref<DisplayNode>& node : known->second)
            if (node)
                nodes.push_back(node.get());
    return nodes;
}

DisplayNode* NamedNodes::findFirst(std::string_view name) const {
    if (const auto known = m_names.find(name); known != m_names.end())
        for (const Ref<DisplayNode>& node : known->second)
            if (node)
                return node.get();
    return nullptr;
}

void NodeAnchors::update(DisplayNode& node, std::string_view name) {
    // Both names are copied, because put() may delete the key that a view points to.
    const std::string left(m_nodes.nameOf(node));
    const std::string joined(name);
    if (left == joined)
        return;
    // Both answers must be taken before put() changes the table. An empty name is never stored, so
    // a node that is new here wasn't first anywhere. A joining node goes to the end of its list,
    // so it is first only if no living node has the name.
    const bool wasFirst = findFirst(left) == &node;
    const bool joinsAsFirst = !joined.empty() && !findFirst(joined);
    m_nodes.put(node, joined);

    // An observer may destroy this object, so it is checked before the second signal.
    const Ref<NodeAnchors> self = this;
    if (wasFirst)
        m_firstChanged.dispatch(left);
    if (joinsAsFirst && self)
        m_firstChanged.dispatch(joined);
}

void NodeAnchorsGroup::update(DisplayNode& node, std::string_view name) {
    m_nodes.put(node, name);
    if (m_active && m_registry)
        m_registry->update(node, name);
}

void NodeAnchorsGroup::toggle(bool active) {
    if (active == m_active)
        return;
    m_active = active;
    // An observer may change the group, so each node is looked up again before it is published.
    const Ref<NodeAnchorsGroup> self = this;
    // The group's own table keeps the names while inactive, and the registry gets an empty name,
    // which removes the node there. m_active is read anew for each node, so if an observer toggles
    // the group, the remaining nodes follow the latest state.
    for (const Ref<DisplayNode>& node : m_nodes.all())
        if (self && m_registry && node)
            m_registry->update(*node, m_active ? std::string(m_nodes.nameOf(*node)) : std::string());
}

} // namespace quintfell
