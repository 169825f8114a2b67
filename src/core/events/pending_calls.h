#pragma once

#include "core/events/subscription.h"

#include <list>

namespace quintfell {

// Holds the subscriptions of calls that are out at the same time and are each answered once. Those that were answered
// are forgotten; the others end with this.
class PendingCalls {
public:
    // The place for the subscription of one more call.
    Subscription& next() {
        m_calls.remove_if([](const Subscription& call) { return !call; });
        return m_calls.emplace_back();
    }

private:
    std::list<Subscription> m_calls;
};

} // namespace quintfell
