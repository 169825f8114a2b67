#pragma once

#include "core/events/named_signals.h"
#include "graphics/display_node.h"

#include <string>
#include <string_view>
#include <vector>

namespace quintfell {

struct NodeAnchor {
    Ref<DisplayNode> node;
    std::string name;
};

// Nodes that may be found by names agreed in data: what a hint points at, where a flying thing lands. Several nodes may
// stand under a name; the one that came first counts. Whoever publishes a node also takes it out, before the node ends.
class NodeAnchors : public Referable {
public:
    ~NodeAnchors() override { releaseRefs(); }

    // Puts the node under a name, and only there. No name takes it out.
    void update(DisplayNode& node, std::string_view name);

    void remove(DisplayNode& node) { update(node, {}); }

    DisplayNode* findFirst(std::string_view name) const;

    // In the order in which they came.
    std::vector<DisplayNode*> allByName(std::string_view name) const;

    bool contains(std::string_view name, const DisplayNode& node) const;

    // Tells that findFirst() has another answer for the name.
    [[nodiscard]] Subscription subscribe(std::string_view name, std::function<void()> callback) {
        return m_firstChanged.subscribe(name, std::move(callback));
    }

private:
    std::vector<NodeAnchor> m_anchors;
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
    std::vector<NodeAnchor> m_anchors;
    bool m_active = false;
};

} // namespace quintfell
