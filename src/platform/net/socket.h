#pragma once

#include "core/events/callbacks.h"

#include <chrono>
#include <cstdint>
#include <span>
#include <string>

namespace quintfell {

// A connection to a peer, for bytes in both directions. It ends when the object is destroyed, which a callback may do,
// or when onClosed() reports it. It can't be opened again. Callbacks are called from the device loop, never within
// connect() or send().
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

    // Called with the reason when the peer has closed the connection, when it is lost, or when it couldn't be made.
    [[nodiscard]] Subscription onClosed(std::function<void(const std::string&)> callback) {
        return m_closed.add(std::move(callback));
    }

    // Connects to a peer. If that fails, also because the port is impossible, onClosed() reports it.
    virtual void connect(const std::string& host, std::int32_t port, std::chrono::milliseconds timeout) = 0;

    virtual void send(std::span<const std::uint8_t> data) = 0;

protected:
    Callbacks<> m_connected;
    Callbacks<std::span<const std::uint8_t>> m_data;
    Callbacks<const std::string&> m_closed;
};

} // namespace quintfell
