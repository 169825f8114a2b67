#pragma once

#include "core/events/events_queue.h"
#include "core/reports/status_code.h"

namespace quintfell {

// The base of events that have one id for their class.
template <class Event>
struct EnvironmentEvent : IEvent {
    static inline const EventId ID;

    const EventId& id() const override { return ID; }
};

// A log-on has ended. It also counts as a success if the player has no token yet; see Environment::isLoggedIn().
struct EvEnviromentInitComplete final : EnvironmentEvent<EvEnviromentInitComplete> {
    EvEnviromentInitComplete(bool success, StatusCode statusCode) : success(success), statusCode(statusCode) {}

    bool success;
    StatusCode statusCode;
};

// Asks the application to show that it is waiting for the web service, and to log on again if `initialize` is true.
struct EvStartWebConnect final : EnvironmentEvent<EvStartWebConnect> {
    explicit EvStartWebConnect(bool initialize) : initialize(initialize) {}

    bool initialize;
};

struct EvBackButtonPressed final : EnvironmentEvent<EvBackButtonPressed> {};

} // namespace quintfell
