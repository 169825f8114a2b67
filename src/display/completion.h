#pragma once

#include "core/events/callbacks.h"

#include <functional>
#include <memory>
#include <utility>

namespace quintfell {

// Those who wait for the end of one play; each is called once. Whoever plays something calls them as its last
// statement, since they may play it again or destroy it.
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
