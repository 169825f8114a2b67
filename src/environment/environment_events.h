#pragma once

#include "core/events/events_queue.h"
#include "core/reports/status_code.h"

namespace quintfell {

// An event that is known by its class alone.
template <class Event>
struct EnvironmentEvent : IEvent {
    static inline const EventId ID;

    const EventId& id() const override { return ID; }
};

// A log-on has ended. It is a success also when the player has no token yet: Environment::isLoggedIn() tells.
struct EvEnviromentInitComplete final : EnvironmentEvent<EvEnviromentInitComplete> {
    EvEnviromentInitComplete(bool success, StatusCode statusCode) : success(success), statusCode(statusCode) {}

    bool success;
    StatusCode statusCode;
};

// Asks the application to show that it waits for the web service, and to log on anew.
struct EvStartWebConnect final : EnvironmentEvent<EvStartWebConnect> {
    explicit EvStartWebConnect(bool initialize) : initialize(initialize) {}

    bool initialize;
};

struct EvBackButtonPressed final : EnvironmentEvent<EvBackButtonPressed> {};

} // namespace quintfell
