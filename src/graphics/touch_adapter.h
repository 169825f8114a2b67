#pragma once

namespace quintfell {

class DisplayNode;

// Gives meaning to the touches of one node: a tap, a hover, a drag. Places are in stage units. The target is what lies
// under the finger, none while that is outside the node; compare it, and keep no more than a Ref to it.
class ITouchAdapter {
public:
    virtual ~ITouchAdapter() = default;
    virtual void onPush(DisplayNode* target, double x, double y) = 0;
    virtual void onMove(DisplayNode* target, double x, double y) = 0;
    virtual void onPop(DisplayNode* target, double x, double y) = 0;

    // A pointer without a finger down is over the target; none ends it.
    virtual void onHover(DisplayNode* target, double x, double y) = 0;

    // Once a frame, for what takes time.
    virtual void tick() {}
};

} // namespace quintfell
