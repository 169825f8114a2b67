#pragma once

#include "core/math/geometry.h"
#include "tests/playthrough/frame/target.h"

namespace quintfell {

class IFieldWidget;
class Root;
class Sandbox;
class UIWindow;

// What a player sees on the screen in this frame. It is worked out from the tree of nodes, without drawing. Places are
// in stage units.
class Sight {
public:
    using Nodes = Target::Nodes;

    Sight(Root& root, Sandbox* sandbox);

    // Returns the text that the node itself shows, or an empty one.
    static std::string textOf(const DisplayNode& node);
    static Point middleOf(const DisplayNode& node);

    // Returns the matching nodes that are neither hidden nor faded out, in the order of drawing.
    Nodes nodesThat(const std::function<bool(const DisplayNode&)>& fits) const;
    Nodes shown(Nodes nodes) const;

    // True if the target's middle is on the screen, not scrolled away, and not covered by another window.
    bool sees(const Target& target) const;
    // True if the target is shown, but its middle is off the screen or scrolled away.
    bool isBeyondTheEdge(const Target& target) const;
    // Returns a point at which a tap reaches the target or the button that it lies on.
    std::optional<Point> placeToTap(const Target& target) const;
    // Returns the part of the screen to which the node is clipped.
    Rectangle viewportOf(const DisplayNode& node) const;
    // Returns the area of the outermost clip around the node, which is that of its list, or the screen if it has none.
    Rectangle listAround(const DisplayNode& node) const;

    std::vector<UIWindow*> windows() const;
    std::vector<IFieldWidget*> widgets() const;
    const Sandbox& sandbox() const { return *m_sandbox; }

    // Returns the windows, texts and widgets with their places, for the report of a failure.
    std::string describe() const;

private:
    void gather(DisplayNode& node, double alpha);
    bool sees(const DisplayNode& node) const;
    bool takesTap(const DisplayNode& node, Point place) const;
    const DisplayNode* layerOf(const DisplayNode* node) const;
    std::ptrdiff_t depthOf(const DisplayNode* node) const;

    Root& m_root;
    Sandbox* m_sandbox;
    Nodes m_shown;
};

} // namespace quintfell
