#pragma once

#include "core/math/geometry.h"
#include "tests/playthrough/frame/target.h"

namespace quintfell {

class IFieldWidget;
class Root;
class Sandbox;
class UIWindow;

// What a player would make of the screen in this frame, worked out from the tree of nodes without drawing it. Places
// are in stage units.
class Sight {
public:
    using Nodes = Target::Nodes;

    Sight(Root& root, Sandbox* sandbox);

    // Empty for a node that shows none.
    static std::string textOf(const DisplayNode& node);
    static Point middleOf(const DisplayNode& node);

    // Of those that are neither hidden nor faded away, in the order of drawing.
    Nodes nodesThat(const std::function<bool(const DisplayNode&)>& fits) const;
    Nodes shown(Nodes nodes) const;

    // Its middle is on the screen, not scrolled away, and not behind something that can't be seen through.
    bool sees(const Target& target) const;
    // It is shown, but its middle lies off the screen or is scrolled away.
    bool isBeyondTheEdge(const Target& target) const;
    // A point of it at which a press reaches it or the button that it lies on.
    std::optional<Point> placeToTap(const Target& target) const;
    // The part of the screen to which the clips around the node confine it.
    Rectangle viewportOf(const DisplayNode& node) const;
    // That of the outermost clip alone: the list in which the node lies, or else the screen.
    Rectangle listAround(const DisplayNode& node) const;

    std::vector<UIWindow*> windows() const;
    std::vector<IFieldWidget*> widgets() const;
    const Sandbox& sandbox() const { return *m_sandbox; }

    // For a failure: the windows, texts and widgets, each with its place.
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
