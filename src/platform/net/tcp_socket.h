#pragma once

#include "platform/net/socket.h"

#include <memory>

namespace quintfell {

// A TCP connection, served by the device loop.
class TcpSocket final : public Socket {
public:
    TcpSocket();

    // Takes over a connection that a listener has accepted.
    explicit TcpSocket(int acceptedHandle);

    ~TcpSocket() override;

    void connect(const std::string& host, std::int32_t port, std::chrono::milliseconds timeout) override;
    void send(std::span<const std::uint8_t> data) override;

private:
    struct Line;

    void close(const std::string& reason);

    std::shared_ptr<Line> m_line;
    Subscription m_timeout;
};

} // namespace quintfell
