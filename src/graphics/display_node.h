#pragma once

#include "core/lifetime/ref.h"
#include "core/math/transform.h"
#include "graphics/blend_mode.h"

#include <optional>
#include <vector>

namespace quintfell {

class Painter;

// A node of the one tree that is drawn. Nodes don't own their children: whoever makes a node keeps it, and a node that
// ends leaves its parent and lets its children go. Later children lie on top.
class DisplayNode : public Referable {
public:
    DisplayNode();
    DisplayNode(const DisplayNode&) = delete;
    DisplayNode& operator=(const DisplayNode&) = delete;
    ~DisplayNode() override;

    // Puts this node on top of the container's children, or at an index among them; one that is elsewhere is moved.
    void attachTo(DisplayNode& container);
    void attachTo(DisplayNode& container, std::size_t index);
    void detachFromParent();

    // Lets all children go.
    virtual void clear();

    DisplayNode* parent() const { return m_parent; }
    const std::vector<DisplayNode*>& children() const { return m_children; }

    // The node is this one or lies inside it.
    bool contains(const DisplayNode* node) const;

    double x() const { return m_matrix.tx; }
    double y() const { return m_matrix.ty; }

    void move(double x, double y);

    double alpha() const { return m_alpha; }
    void setAlpha(double alpha) { m_alpha = alpha; }

    void setTransform(const Transform& transform);

    Transform getTransform() const { return Transform(m_matrix, m_alpha); }
    const Matrix& matrix() const { return m_matrix; }

    Point localToGlobal(Point local = {}) const;
    Point globalToLocal(Point global) const;

    // A hidden node is neither drawn nor touched.
    bool visible() const { return m_visible; }

    void setVisible(bool visible) { m_visible = visible; }

    // Around everything inside the node, in its own coordinates, or in its parent's.
    virtual Rectangle getBounds() const;
    Rectangle getBoundsInParent() const;

    // The blend mode of what the node draws, and of children whose own mode is AUTO.
    BlendMode blendMode() const { return m_blendMode; }

    void setBlendMode(BlendMode mode) { m_blendMode = mode; }

    // Draws what is inside as it is at the next drawing, whatever changes there, until unfrozen or frozen again.
    void freeze();
    void unfreeze();

    // Shows the hand pointer over the node where the device has a pointer.
    void toggleHandCursor(bool on) { m_handCursor = on; }

    bool handCursor() const { return m_handCursor; }

    // Whether touches reach the node and what is inside it.
    void toggleTouchable(bool on) { m_touchable = on; }

    bool touchable() const { return m_touchable; }

    // Nothing outside the rectangle, in node coordinates, is drawn or touched.
    void setClipRect(std::optional<Rectangle> rectangle);

    const std::optional<Rectangle>& clipRect() const { return m_clipRect; }

    // The topmost visible, touchable node inside this one that has something at the point (in this node's coordinates).
    // Transparent things are touched too.
    DisplayNode* hitTest(Point local);

protected:
    // What the node itself shows, below its children.
    virtual void draw(Painter&) const {}

    // Around what draw() shows, without the children.
    virtual Rectangle contentBounds() const { return {}; }

    // Whether a touch there meets what draw() shows.
    virtual bool hasContentAt(Point local) const { return contentBounds().contains(local); }

    // Shows the children; overridden by nodes that draw them elsewhere first.
    virtual void drawChildren(Painter& painter) const;

private:
    friend class TreePainter;

    DisplayNode* m_parent = nullptr;
    std::vector<DisplayNode*> m_children;
    Matrix m_matrix;
    double m_alpha = 1;
    bool m_visible = true;
    bool m_touchable = true;
    bool m_handCursor = false;
    bool m_isFrozen = false;
    BlendMode m_blendMode = BlendMode::AUTO;
    std::optional<Rectangle> m_clipRect;
};

// A node that touches pass through, with all that is inside it.
class DisplayNodePassive : public DisplayNode {
public:
    DisplayNodePassive() { toggleTouchable(false); }
};

} // namespace quintfell
