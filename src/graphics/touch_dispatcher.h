#pragma once

#include "core/lifetime/ref.h"
#include "platform/window/pointer.h"

#include <span>
#include <vector>

namespace quintfell {

class DisplayNode;
class DisplayNodeTouch;

// Delivers the actions of the pointers to the touch nodes of a tree. They go to all touch nodes around the topmost node
// under the pointer, from the innermost to the outermost. A pressed pointer stays with the nodes on which the press
// began, wherever it moves.
class TouchDispatcher {
public:
    explicit TouchDispatcher(DisplayNode& tree) : m_tree(tree) {}

    // Delivers what all pointers did at one moment, in stage units.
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
