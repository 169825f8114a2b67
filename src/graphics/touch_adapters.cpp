#include "graphics/touch_adapters.h"

#include "graphics/caps.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace quintfell {

static void call(const std::function<void()>& callback) {
    if (callback)
        callback();
}

void TapTouchAdapter::onPop(Point, bool inside) {
    if (std::exchange(m_pushed, false) && inside)
        m_onTap();
}

std::unique_ptr<ITouchAdapter> FullTouchAdapter::create(ButtonTouchCallbacks callbacks) {
    if (Caps::device().emulateHover)
        return std::make_unique<FullTouchAdapterEmulated>(std::move(callbacks), Caps::EMULATE_HOVER_DELAY_MS);
    return std::make_unique<FullTouchAdapter>(std::move(callbacks));
}

void FullTouchAdapter::onPush(Point) {
    change(State::PUSHED);
}

void FullTouchAdapter::onMove(Point, bool inside) {
    change(inside ? State::PUSHED : State::TRACKING);
}

void FullTouchAdapter::onPop(Point, bool inside) {
    change(inside ? State::HOVERED : State::NONE);
    if (inside)
        tap();
}

void FullTouchAdapter::tap() {
    if (!ended())
        call(m_callbacks.onTap);
}

void FullTouchAdapter::onHover(Point, bool inside) {
    change(inside ? State::HOVERED : State::NONE);
}

void FullTouchAdapter::change(State state) {
    const State old = std::exchange(m_state, state);
    if (old == state)
        return;
    if (state == State::PUSHED)
        call(m_callbacks.onPushOn);
    else if (state == State::HOVERED)
        call(m_callbacks.onHoverOn);
    else if (old == State::PUSHED || old == State::HOVERED)
        call(m_callbacks.onHoverOff);
}

void FullTouchAdapterEmulated::onPush(Point place) {
    timePush();
    FullTouchAdapter::onPush(place);
}

void FullTouchAdapterEmulated::onMove(Point place, bool inside) {
    if (inside)
        timePush();
    FullTouchAdapter::onMove(place, inside);
}

void FullTouchAdapterEmulated::onPop(Point, bool inside) {
    change(State::NONE);
    if (inside)
        tap();
}

void FullTouchAdapterEmulated::tick() {
    if (state() == State::PUSHED && m_timerLongPush.finished())
        change(State::HOVERED);
}

void FullTouchAdapterEmulated::timePush() {
    if (state() != State::PUSHED)
        m_timerLongPush.start(m_delayMs);
}

void DragTouchAdapter::onPush(Point place) {
    m_start = place;
    m_dragMode = false;
    change(State::PUSHED);
}

void DragTouchAdapter::onMove(Point place, bool) {
    const Point way = place - m_start;
    m_dragMode = m_dragMode || std::max(std::abs(way.x), std::abs(way.y)) > Caps::device().dragEpsilon();
    if (m_dragMode)
        m_onDrag(way.x, way.y);
}

void DragTouchAdapter::onPop(Point place, bool inside) {
    change(inside ? State::HOVERED : State::NONE);
    if (std::exchange(m_dragMode, false) && !ended())
        m_onDrag(place.x - m_start.x, place.y - m_start.y);
}

void DragTouchAdapter::onHover(Point, bool inside) {
    change(inside ? State::HOVERED : State::NONE);
}

void DragTouchAdapter::change(State state) {
    const State old = std::exchange(m_state, state);
    if (old == state)
        return;
    if (old != State::NONE)
        call(m_callbacks.onHoverOff);
    if (ended())
        return;
    if (state == State::PUSHED)
        call(m_callbacks.onPushOn);
    else if (state == State::HOVERED)
        call(m_callbacks.onHoverOn);
}

} // namespace quintfell
