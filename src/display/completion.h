#pragma once

#include "core/events/callbacks.h"

#include <functional>
#include <memory>
#include <utility>

namespace quintfell {

// The callbacks for the end of one play of an animation. Each is called once. Call them as the last statement, because
// a callback may restart or destroy the animation.
class Completion {
public:
    void add(Subscription& held, std::function<void()> callback) {
        if (!m_waiting)
            m_waiting = std::make_unique<Callbacks<>>();
        held = m_waiting->add(std::move(callback));
    }

    void call() {
        if (const auto waiting = std::exchange(m_waiting, nullptr))
            waiting->call();
    }

private:
    std::unique_ptr<Callbacks<>> m_waiting;
};

} // namespace quintfell
