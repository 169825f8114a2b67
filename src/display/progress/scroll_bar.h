#pragma once

#include "display/animation/animation.h"
#include "graphics/display_node_touch.h"
#include "graphics/touch_adapters.h"

#include <array>

namespace quintfell {

// How far something is scrolled: 0 at its start, 1 at its end.
class IScrollHelper {
public:
    virtual ~IScrollHelper() = default;
    virtual double phase() const = 0;
    virtual void setPhase(double phase) = 0;

    // What one line is of the whole way; 0 when there is nothing to scroll.
    virtual double scrollStep() const = 0;
};

// Something to press with three looks: as it lies there, under the pointer, and pressed.
class ScrollHandle {
public:
    using MakeAdapter = std::function<std::unique_ptr<ITouchAdapter>(ButtonTouchCallbacks looks)>;

    explicit ScrollHandle(const MakeAdapter& makeAdapter);

    // From "normal", "hover" and "push"; a look that isn't there is the normal one.
    void serialize(const Archive& archive);

    DisplayNodeTouch& node() { return m_node; }
    std::array<Animation, 3>& looks() { return m_looks; }

private:
    void show(Animation& look);

    std::array<Animation, 3> m_looks;
    DisplayNodeTouch m_node;
};

// Shows and changes how far a list is scrolled: a slider on a straight track, and a button at each end.
class ScrollBar : public IVisual, public ISerializable {
public:
    ScrollBar();

    void serialize(const Archive& archive) override;

    // Shows the list's position from now on, and writes there what the player does. None leaves the bar as it stands.
    void safeLink(Ref<IScrollHelper> helper);

    // To be called when the list was scrolled in another way.
    void update();

    // The slider stops only at whole lines.
    bool discrete() const { return m_discrete; }
    void setDiscrete(bool discrete) { m_discrete = discrete; }

    double phase() const { return m_phase; }
    DisplayNode& node() override { return m_root; }
    Rectangle bounds() const override { return m_root.getBounds(); }

private:
    double step() const { return m_link ? m_link->scrollStep() : 0; }

    void setPhase(double phase);

    // As the player does it: the list follows.
    void scrollTo(double phase);
    void drag(double dx, double dy);

    DisplayNode m_root;
    Animation m_back;
    ScrollHandle m_buttonDec;
    ScrollHandle m_buttonInc;
    ScrollHandle m_slider;
    Point m_posMin;
    Point m_posMax;
    bool m_discrete = false;
    double m_phase = 0;
    double m_startDragPhase = 0;
    Ref<IScrollHelper> m_link;
    bool m_reading = false;
    std::vector<Subscription> m_pictures;
};

} // namespace quintfell
