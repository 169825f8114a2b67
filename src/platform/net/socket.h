#pragma once

#include "core/events/callbacks.h"

#include <chrono>
#include <cstdint>
#include <span>
#include <string>

namespace quintfell {

// One connection to a peer, carrying bytes both ways. It is over when the object is destroyed, which a callback may do,
// or once it was told to be closed; it is never opened again. Callbacks come from the device loop, never from inside a
// call.
class Socket {
public:
    Socket() = default;
    Socket(const Socket&) = delete;
    Socket& operator=(const Socket&) = delete;
    virtual ~Socket() = default;

    [[nodiscard]] Subscription onConnected(std::function<void()> callback) {
        return m_connected.add(std::move(callback));
    }

    [[nodiscard]] Subscription onData(std::function<void(std::span<const std::uint8_t>)> callback) {
        return m_data.add(std::move(callback));
    }

    // The peer closed the connection, it broke, or it could not be made; with the reason in words.
    [[nodiscard]] Subscription onClosed(std::function<void(const std::string&)> callback) {
        return m_closed.add(std::move(callback));
    }

    // Any number is taken as a port; one that can't exist is a failure like any other.
    virtual void connect(const std::string& host, std::int32_t port, std::chrono::milliseconds timeout) = 0;

    virtual void send(std::span<const std::uint8_t> data) = 0;

protected:
    Callbacks<> m_connected;
    Callbacks<std::span<const std::uint8_t>> m_data;
    Callbacks<const std::string&> m_closed;
};

} // namespace quintfell
