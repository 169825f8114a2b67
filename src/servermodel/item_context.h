#pragma once

#include "core/timers/time_context.h"
#include "protocol/messages.h"

#include <functional>

namespace quintfell {

struct ActionArgs;

// Does what a notification of the server's means for the world.
using NotificationHandler = std::function<void(const MsgItems::ItemNotify&)>;

// What an item knows of the place that it is in: where its actions go, and the clocks. Its current time is the game
// time, in which the timers of items count.
class IItemContext : public ITimeContext {
public:
    virtual void applyAction(const ActionArgs& args) = 0;

    // The server's calendar time, in which tournaments count.
    virtual ITimeContext& systemTimeContext() = 0;

    virtual const NotificationHandler& notificationHandler() const = 0;
};

} // namespace quintfell
