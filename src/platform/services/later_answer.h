#pragma once

#include "core/events/callbacks.h"
#include "platform/loop/device_loop.h"

#include <memory>

namespace quintfell {

// The answer that a service owes to one caller. It arrives on a later turn of the device loop, however early it is
// given. Copies are the same answer.
template <class Answer>
class LaterAnswer {
public:
    using Handler = std::function<void(const Answer&)>;

    [[nodiscard]] Subscription to(Handler handler) const { return m_handler->add(std::move(handler)); }

    void give(Answer answer) const {
        auto deliver = [handler = m_handler, answer = std::move(answer)] { handler->call(answer); };
        DeviceLoop::instance().callAfter({}, std::move(deliver)).keepForever();
    }

    // For an answer that is known at once.
    [[nodiscard]] static Subscription give(Answer answer, Handler handler) {
        const LaterAnswer later;
        later.give(std::move(answer));
        return later.to(std::move(handler));
    }

private:
    std::shared_ptr<Callbacks<const Answer&>> m_handler = std::make_shared<Callbacks<const Answer&>>();
};

} // namespace quintfell
