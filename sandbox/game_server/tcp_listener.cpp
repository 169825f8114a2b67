#include "sandbox/game_server/tcp_listener.h"

#include "platform/net/tcp_socket.h"
#include "sandbox/web_server/loopback_acceptor.h"

namespace quintfell {

using asio::ip::tcp;

struct TcpListener::Door : std::enable_shared_from_this<Door> {
    tcp::acceptor acceptor;
    OnAccept onAccept;

    Door(std::int32_t port, OnAccept newOnAccept)
        : acceptor(listenOnLoopback(port)), onAccept(std::move(newOnAccept)) {}

    void open() {
        acceptor.async_accept([self = shared_from_this()](const asio::error_code& error, tcp::socket socket) {
            if (!self->acceptor.is_open())
                return;
            if (!error)
                self->onAccept(std::make_unique<TcpSocket>(socket.release()));
            self->open();
        });
    }
};

TcpListener::TcpListener(std::int32_t port, OnAccept onAccept)
    : m_door(std::make_shared<Door>(port, std::move(onAccept))) {
    m_door->open();
}

TcpListener::~TcpListener() {
    m_door->acceptor.close();
}

std::int32_t TcpListener::port() const {
    return m_door->acceptor.local_endpoint().port();
}

} // namespace quintfell
