#pragma once

#include "core/text/concat.h"
#include "environment/environment_events.h"
#include "network/inet_addr.h"

#include <cstdint>

namespace quintfell {

// The events with which the screen states report to the flow.

struct EvExpansionOverlayComplete final : EnvironmentEvent<EvExpansionOverlayComplete> {
    explicit EvExpansionOverlayComplete(bool success) : success(success) {}

    bool success;
};

struct EvPreloadOverlayComplete final : EnvironmentEvent<EvPreloadOverlayComplete> {
    explicit EvPreloadOverlayComplete(bool success) : success(success) {}

    bool success;
};

struct EvLoginOverlayComplete final : EnvironmentEvent<EvLoginOverlayComplete> {
    EvLoginOverlayComplete(std::uint64_t auth, std::uint64_t userId, InetAddr address)
        : auth(auth), userId(userId), connectionAddr(std::move(address)) {}

    std::uint64_t auth; // from the server's reply; the game doesn't use it
    std::uint64_t userId;
    InetAddr connectionAddr;
};

// Posted if the game server can't be reached or refuses the player.
struct EvLoginOverlayError final : EnvironmentEvent<EvLoginOverlayError> {
    EvLoginOverlayError(StatusCode reason, InetAddr address) : reason(reason), connectionAddr(std::move(address)) {}

    std::string toString() const {
        return concat("LoginOverlayError: #", static_cast<int>(reason), " ", connectionAddr.toString());
    }

    StatusCode reason;
    InetAddr connectionAddr;
};

// Posted when the world has its first items.
struct EvGameplayOverlayReady final : EnvironmentEvent<EvGameplayOverlayReady> {};

struct EvGameplayOverlayClosed final : EnvironmentEvent<EvGameplayOverlayClosed> {
    enum Reason { REASON_CLOSED, REASON_CONNECTION_LOST };
    explicit EvGameplayOverlayClosed(Reason reason) : reason(reason) {}

    Reason reason;
};

} // namespace quintfell
