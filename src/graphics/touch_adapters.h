#pragma once

#include "core/timers/timers.h"
#include "graphics/touch_adapter.h"

#include <functional>
#include <memory>

namespace quintfell {

// Reports taps only. For nodes that don't change their look while they are touched.
class TapTouchAdapter final : public ITouchAdapter {
public:
    explicit TapTouchAdapter(std::function<void()> onTap) : m_onTap(std::move(onTap)) {}

    void onPush(Point) override { m_pushed = true; }

    void onPop(Point place, bool inside) override;

private:
    std::function<void()> m_onTap;
    bool m_pushed = false;
};

struct ButtonTouchCallbacks {
    std::function<void()> onTap;
    std::function<void()> onHoverOn;
    std::function<void()> onPushOn;
    std::function<void()> onHoverOff; // called when the button is neither hovered nor pushed any more
};

// For buttons on a device whose pointer can hover.
class FullTouchAdapter : public ITouchAdapter {
public:
    // Makes the adapter that suits the device.
    static std::unique_ptr<ITouchAdapter> create(ButtonTouchCallbacks callbacks);

    explicit FullTouchAdapter(ButtonTouchCallbacks callbacks) : m_callbacks(std::move(callbacks)) {}

    void onPush(Point place) override;
    void onMove(Point place, bool inside) override;
    void onPop(Point place, bool inside) override;
    void onHover(Point place, bool inside) override;

protected:
    enum class State { NONE, HOVERED, PUSHED, TRACKING };

    State state() const { return m_state; }

    void change(State state);
    void tap();

private:
    ButtonTouchCallbacks m_callbacks;
    State m_state = State::NONE;
};

// For buttons on a device with a touch screen. A finger can't hover, so a long press takes the place of that.
class FullTouchAdapterEmulated final : public FullTouchAdapter {
public:
    FullTouchAdapterEmulated(ButtonTouchCallbacks callbacks, std::int64_t delayMs)
        : FullTouchAdapter(std::move(callbacks)), m_delayMs(delayMs) {}

    void onPush(Point place) override;
    void onMove(Point place, bool inside) override;
    void onPop(Point place, bool inside) override;

    void tick() override;

private:
    void timePush();

    std::int64_t m_delayMs;
    RealTimer m_timerLongPush;
};

// For handles that are dragged. Unlike a button's adapter, this one also calls onHoverOff when it changes between
// hovered and pushed, before the callback for the new state.
class DragTouchAdapter final : public ITouchAdapter {
public:
    // Receives the distance from the place of the push, in stage units. The other callbacks may be empty.
    using OnDrag = std::function<void(double dx, double dy)>;

    explicit DragTouchAdapter(OnDrag onDrag, std::function<void()> onHoverOn = {}, std::function<void()> onPushOn = {},
                              std::function<void()> onHoverOff = {})
        : m_onDrag(std::move(onDrag)),
          m_callbacks{{}, std::move(onHoverOn), std::move(onPushOn), std::move(onHoverOff)} {}

    void onPush(Point place) override;
    void onMove(Point place, bool inside) override;
    void onPop(Point place, bool inside) override;
    void onHover(Point place, bool inside) override;

private:
    enum class State { NONE, HOVERED, PUSHED };

    void change(State state);

    OnDrag m_onDrag;
    ButtonTouchCallbacks m_callbacks;
    Point m_start;
    bool m_dragMode = false;
    State m_state = State::NONE;
};

} // namespace quintfell
