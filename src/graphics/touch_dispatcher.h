#pragma once

#include "core/lifetime/ref.h"
#include "platform/window/pointer.h"

#include <span>
#include <vector>

namespace quintfell {

class DisplayNode;
class DisplayNodeTouch;

// Brings what the pointers do to the touch nodes of a tree: to all that lie around the topmost thing under the pointer,
// from the inside out. A pressed pointer stays with the nodes on which the press began, whatever becomes of what lay
// under it.
class TouchDispatcher {
public:
    explicit TouchDispatcher(DisplayNode& tree) : m_tree(tree) {}

    // What all pointers did at the same time, in stage units.
    void dispatch(std::span<const Pointer> pointers);

private:
    using Nodes = std::vector<Ref<DisplayNodeTouch>>;

    struct Followed {
        int pointer;
        Nodes nodes;
    };

    struct Delivery {
        Ref<DisplayNodeTouch> node;
        std::vector<Pointer> pointers;
    };

    Nodes nodesAt(Point place);
    Followed& followed(int pointer);

    DisplayNode& m_tree;
    std::vector<Followed> m_followed;
};

} // namespace quintfell
