#pragma once

#include "core/events/named_signals.h"
#include "graphics/display_node.h"

#include <list>
#include <map>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace quintfell {

// A table of nodes by name. Several nodes can have the same name; they keep the order in which they were added. A field
// may hold thousands of nodes, so no operation but all() walks through the whole table.
class NamedNodes {
public:
    // Returns the node's name, or an empty text if the node isn't in the table.
    std::string_view nameOf(const DisplayNode& node) const;

    // Puts the node under this name, and only there. An empty name removes the node.
    void put(DisplayNode& node, std::string_view name);

    std::vector<Ref<DisplayNode>> all() const;
    std::vector<DisplayNode*> allByName(std::string_view name) const;
    DisplayNode* findFirst(std::string_view name) const;

private:
    using Nodes = std::list<Ref<DisplayNode>>;
    using Names = std::map<std::string, Nodes, std::less<>>;

    struct Place {
        Names::iterator name;
        Nodes::iterator node;
    };

    Names m_names;
    std::unordered_map<const DisplayNode*, Place> m_places;
};

// Nodes that can be found by a name that the content uses, such as the target of a hint or of a flight. If several
// nodes have the same name, the first one counts. The object that adds a node must remove it before the node is
// destroyed.
class NodeAnchors : public Referable {
public:
    ~NodeAnchors() override { releaseRefs(); }

    // Puts the node under this name, and only there. An empty name removes the node.
    void update(DisplayNode& node, std::string_view name);

    void remove(DisplayNode& node) { update(node, {}); }

    DisplayNode* findFirst(std::string_view name) const { return m_nodes.findFirst(name); }

    // In the order in which the nodes were added.
    std::vector<DisplayNode*> allByName(std::string_view name) const { return m_nodes.allByName(name); }

    bool contains(std::string_view name, const DisplayNode& node) const {
        return !name.empty() && m_nodes.nameOf(node) == name;
    }

    // Calls back when the result of findFirst() for the name has changed.
    [[nodiscard]] Subscription subscribe(std::string_view name, std::function<void()> callback) {
        return m_firstChanged.subscribe(name, std::move(callback));
    }

private:
    NamedNodes m_nodes;
    NamedSignals m_firstChanged;
};

// Anchors that can be found only while their owner is active, for example while a field is on screen.
class NodeAnchorsGroup : public Referable {
public:
    explicit NodeAnchorsGroup(NodeAnchors& registry) : m_registry(registry) {}

    void update(DisplayNode& node, std::string_view name);

    void remove(DisplayNode& node) { update(node, {}); }
    void activate() { toggle(true); }
    void deactivate() { toggle(false); }

private:
    void toggle(bool active);

    Ref<NodeAnchors> m_registry;
    NamedNodes m_nodes;
    bool m_active = false;
};

} // namespace quintfell
