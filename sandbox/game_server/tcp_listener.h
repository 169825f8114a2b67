#pragma once

#include "platform/net/socket.h"

#include <functional>
#include <memory>

namespace quintfell {

// Accepts clients over TCP. Like the whole sandbox, it listens only on the loopback address.
class TcpListener {
public:
    using OnAccept = std::function<void(std::unique_ptr<Socket>)>;

    // With port 0, the system chooses a free port. Throws std::system_error if the port is taken.
    TcpListener(std::int32_t port, OnAccept onAccept);
    ~TcpListener();
    TcpListener(const TcpListener&) = delete;
    TcpListener& operator=(const TcpListener&) = delete;

    std::int32_t port() const;

private:
    struct Door;

    std::shared_ptr<Door> m_door;
};

} // namespace quintfell
