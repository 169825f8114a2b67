#pragma once

#include "core/timers/time_context.h"
#include "protocol/messages.h"

#include <functional>

namespace quintfell {

struct ActionArgs;

// Applies a notification of the server to the world.
using NotificationHandler = std::function<void(const MsgItems::ItemNotify&)>;

// The part of a location that its items need: it sends their actions and has the clocks. currentTime() is the game
// time, in which the timers of items count.
class IItemContext : public ITimeContext {
public:
    virtual void applyAction(const ActionArgs& args) = 0;

    // The server's calendar time, which tournaments use.
    virtual ITimeContext& systemTimeContext() = 0;

    virtual const NotificationHandler& notificationHandler() const = 0;
};

} // namespace quintfell
