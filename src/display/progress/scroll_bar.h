#pragma once

#include "display/animation/animation.h"
#include "graphics/display_node_touch.h"
#include "graphics/touch_adapters.h"

#include <array>

namespace quintfell {

// The scrolling position of a list: 0 at its start, 1 at its end.
class IScrollHelper {
public:
    virtual ~IScrollHelper() = default;
    virtual double phase() const = 0;
    virtual void setPhase(double phase) = 0;

    // The part of the whole way that one line takes, or 0 if there is nothing to scroll.
    virtual double scrollStep() const = 0;
};

// A handle with three looks: normal, under the pointer, and pressed.
class ScrollHandle {
public:
    using MakeAdapter = std::function<std::unique_ptr<ITouchAdapter>(ButtonTouchCallbacks looks)>;

    explicit ScrollHandle(const MakeAdapter& makeAdapter);

    // Reads "normal", "hover" and "push". A missing look is replaced by the normal one.
    void serialize(const Archive& archive);

    DisplayNodeTouch& node() { return m_node; }
    std::array<Animation, 3>& looks() { return m_looks; }

private:
    void show(Animation& look);

    std::array<Animation, 3> m_looks;
    DisplayNodeTouch m_node;
};

// A scroll bar: a slider on a straight track, with a button at each end.
class ScrollBar : public IVisual, public ISerializable {
public:
    ScrollBar();

    void serialize(const Archive& archive) override;

    // Connects the bar with a list, which then follows the bar. The bar follows the list only at update(). With an
    // empty reference the bar keeps its position.
    void safeLink(Ref<IScrollHelper> helper);

    // Call this when the list was scrolled in another way.
    void update();

    // True if the slider stops only at whole lines.
    bool discrete() const { return m_discrete; }
    void setDiscrete(bool discrete) { m_discrete = discrete; }

    double phase() const { return m_phase; }
    DisplayNode& node() override { return m_root; }
    Rectangle bounds() const override { return m_root.getBounds(); }

private:
    double step() const { return m_link ? m_link->scrollStep() : 0; }

    void setPhase(double phase);

    // Moves the slider, and the list with it.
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
