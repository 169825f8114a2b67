#pragma once

#include "core/lifetime/ref.h"
#include "core/math/transform.h"
#include "graphics/blend_mode.h"

#include <optional>
#include <vector>

namespace quintfell {

class Painter;

// A node of the scene graph. A node doesn't own its children; each node belongs to the object that made it. A destroyed
// node leaves its parent and detaches its children. Later children are drawn on top.
class DisplayNode : public Referable {
public:
    DisplayNode();
    DisplayNode(const DisplayNode&) = delete;
    DisplayNode& operator=(const DisplayNode&) = delete;
    ~DisplayNode() override;

    // Adds this node on top of the container's children, or at an index among them. It leaves its old parent first.
    void attachTo(DisplayNode& container);
    void attachTo(DisplayNode& container, std::size_t index);
    void detachFromParent();

    // Detaches all children.
    virtual void clear();

    DisplayNode* parent() const { return m_parent; }
    const std::vector<DisplayNode*>& children() const { return m_children; }

    // True if the given node is this one or lies inside it.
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

    // A hidden node is neither drawn nor touched, nor is anything inside it.
    bool visible() const { return m_visible; }

    void setVisible(bool visible) { m_visible = visible; }

    // The box around everything inside the node, in its own coordinates or in its parent's.
    virtual Rectangle getBounds() const;
    Rectangle getBoundsInParent() const;

    // The blend mode of what the node draws, and of children whose own mode is AUTO.
    BlendMode blendMode() const { return m_blendMode; }

    void setBlendMode(BlendMode mode) { m_blendMode = mode; }

    // Keeps the picture that the node shows at the next drawing, and ignores all later changes inside the node, until
    // unfreeze() or the next freeze(). If the GPU context is lost, the picture is taken again, with those changes.
    void freeze();
    void unfreeze();

    // Shows a hand as the mouse pointer over the node.
    void toggleHandCursor(bool on) { m_handCursor = on; }

    bool handCursor() const { return m_handCursor; }

    // Decides whether touches reach the node and its children.
    void toggleTouchable(bool on) { m_touchable = on; }

    bool touchable() const { return m_touchable; }

    // Restricts drawing and touches to the rectangle, which is in this node's coordinates.
    void setClipRect(std::optional<Rectangle> rectangle);

    const std::optional<Rectangle>& clipRect() const { return m_clipRect; }

    // Returns the topmost visible and touchable node, of this one and all inside it, that has content at the point, or
    // null. The point is in this node's coordinates. Transparent content counts too.
    DisplayNode* hitTest(Point local);

protected:
    // Draws the node's own content, which lies below its children.
    virtual void draw(Painter&) const {}

    // The box around the content of draw(), without the children.
    virtual Rectangle contentBounds() const { return {}; }

    // True if a touch at the point hits the content of draw().
    virtual bool hasContentAt(Point local) const { return contentBounds().contains(local); }

    // Draws the children. Masked nodes override this to draw them into a texture first.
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

// A node that ignores touches, together with all its children.
class DisplayNodePassive : public DisplayNode {
public:
    DisplayNodePassive() { toggleTouchable(false); }
};

} // namespace quintfell
