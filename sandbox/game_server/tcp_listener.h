#pragma once

#include "platform/net/socket.h"

#include <functional>
#include <memory>

namespace quintfell {

// Lets clients in over TCP. Like all of the sandbox it listens on the loopback address alone. Port 0 is any free one.
class TcpListener {
public:
    using OnAccept = std::function<void(std::unique_ptr<Socket>)>;

    // Throws std::system_error when the port is taken.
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
