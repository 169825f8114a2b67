#pragma once

#include "core/events/events_queue.h"
#include "core/timers/clock.h"
#include "network/inet_addr.h"
#include "protocol/messages.h"

#include <string>
#include <utility>

namespace quintfell {

// The events through which the game and its connection talk over the events queue.

// Asks for a connection to a game server. The depth chooses among the ways to reach it; see Connection. An existing
// connection is closed first.
struct EvConnectionRequested final : IEvent {
    static inline const EventId ID;

    EvConnectionRequested(InetAddr addr, int depth) : inetAddr(std::move(addr)), fallbackDepth(depth) {}
    const EventId& id() const override { return ID; }

    const InetAddr inetAddr;
    const int fallbackDepth;
};

// The connection was made, was closed on request, or failed.
struct EvConnectionStatus final : IEvent {
    static inline const EventId ID;

    enum Status { ESTABLISHED = 0, CLOSED = 1, ERROR = 2 };

    EvConnectionStatus(Status newStatus, std::string text, InetAddr original, InetAddr effective, int depth)
        : status(newStatus),
          message(std::move(text)),
          originalAddr(std::move(original)),
          effectiveAddr(std::move(effective)),
          fallbackDepth(depth) {}
    const EventId& id() const override { return ID; }

    const Status status;
    const std::string message; // the reason, when the connection ended
    const InetAddr originalAddr;
    const InetAddr effectiveAddr; // with the port that was really used
    const int fallbackDepth;
};

struct EvSendNetworkMessage final : IEvent {
    static inline const EventId ID;

    explicit EvSendNetworkMessage(MessagePtr newMessage) : message(std::move(newMessage)) {}

    template <std::derived_from<google::protobuf::Message> Message>
    explicit EvSendNetworkMessage(Message newMessage)
        : message(std::make_shared<const Message>(std::move(newMessage))) {}

    const EventId& id() const override { return ID; }

    const MessagePtr message;
};

struct EvNetworkMessage final : IEvent {
    static inline const EventId ID;

    explicit EvNetworkMessage(MessagePtr newMessage) : message(std::move(newMessage)) {}
    const EventId& id() const override { return ID; }

    const MessagePtr message;
    const std::int64_t timestamp = Clock::now(); // time of arrival
};

// Asks the connection to resume its session at once.
struct EvReconnectRequested final : IEvent {
    static inline const EventId ID;
    const EventId& id() const override { return ID; }
};

struct EvDisconnectRequested final : IEvent {
    static inline const EventId ID;
    const EventId& id() const override { return ID; }
};

} // namespace quintfell
