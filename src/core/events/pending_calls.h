#pragma once

#include "core/events/subscription.h"

#include <list>

namespace quintfell {

// Holds the subscriptions of several calls that run at the same time and are each answered once. Answered ones are
// removed. The others end with this object.
class PendingCalls {
public:
    // Returns the place for the subscription of a new call. Fill it before the next call of this function, which
    // removes all empty places.
    Subscription& next() {
        m_calls.remove_if([](const Subscription& call) { return !call; });
        return m_calls.emplace_back();
    }

private:
    std::list<Subscription> m_calls;
};

} // namespace quintfell
