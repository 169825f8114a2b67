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

// Which node stands under which name. Those under the same one keep the order in which they came. A field may hold
// thousands, so nothing here walks through all of them to find one.
class NamedNodes {
public:
    // Nothing for a node that stands nowhere.
    std::string_view nameOf(const DisplayNode& node) const;

    // Puts the node under a name, and only there. No name takes it out.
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

// Nodes that may be found by names agreed in data: what a hint points at, where a flying thing lands. Several nodes may
// stand under a name; the one that came first counts. Whoever publishes a node also takes it out, before the node ends.
class NodeAnchors : public Referable {
public:
    ~NodeAnchors() override { releaseRefs(); }

    // Puts the node under a name, and only there. No name takes it out.
    void update(DisplayNode& node, std::string_view name);

    void remove(DisplayNode& node) { update(node, {}); }

    DisplayNode* findFirst(std::string_view name) const { return m_nodes.findFirst(name); }

    // In the order in which they came.
    std::vector<DisplayNode*> allByName(std::string_view name) const { return m_nodes.allByName(name); }

    bool contains(std::string_view name, const DisplayNode& node) const {
        return !name.empty() && m_nodes.nameOf(node) == name;
    }

    // Tells that findFirst() has another answer for the name.
    [[nodiscard]] Subscription subscribe(std::string_view name, std::function<void()> callback) {
        return m_firstChanged.subscribe(name, std::move(callback));
    }

private:
    NamedNodes m_nodes;
    NamedSignals m_firstChanged;
};

// Anchors that can be found only while their owner is active: those of a field that is on screen.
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
