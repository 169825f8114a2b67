#pragma once

#include "core/events/callbacks.h"
#include "platform/loop/device_loop.h"

#include <memory>

namespace quintfell {

// The pending answer of a service to a caller. It always arrives in a later turn of the device loop, even if it is
// given at once. All copies stand for the same answer.
template <class Answer>
class LaterAnswer {
public:
    using Handler = std::function<void(const Answer&)>;

    [[nodiscard]] Subscription to(Handler handler) const { return m_handler->add(std::move(handler)); }

    void give(Answer answer) const {
        auto deliver = [handler = m_handler, answer = std::move(answer)] { handler->call(answer); };
        DeviceLoop::instance().callAfter({}, std::move(deliver)).keepForever();
    }

    // Gives an answer that is known already.
    [[nodiscard]] static Subscription give(Answer answer, Handler handler) {
        const LaterAnswer later;
        later.give(std::move(answer));
        return later.to(std::move(handler));
    }

private:
    std::shared_ptr<Callbacks<const Answer&>> m_handler = std::make_shared<Callbacks<const Answer&>>();
};

} // namespace quintfell
