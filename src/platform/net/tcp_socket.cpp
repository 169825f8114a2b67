#include "platform/net/tcp_socket.h"

#include "core/text/concat.h"
#include "platform/loop/device_loop.h"

#include <asio/connect.hpp>
#include <asio/io_context.hpp>
#include <asio/ip/tcp.hpp>
#include <asio/write.hpp>

#include <array>
#include <utility>
#include <vector>

namespace quintfell {

using asio::ip::tcp;

// The time for an address that doesn't answer, if there are others to try. A lost packet is repeated after a second.
static constexpr std::chrono::seconds LONGEST_ATTEMPT(2);

// The socket of the system. It lives until its last operation has ended, so it may outlive the TcpSocket.
struct TcpSocket::Line : std::enable_shared_from_this<Line> {
    TcpSocket* owner;
    tcp::socket socket{DeviceLoop::instance().context()};
    tcp::resolver resolver{DeviceLoop::instance().context()};
    std::array<std::uint8_t, 16 * 1024> incoming;
    std::vector<std::uint8_t> waiting;
    std::vector<std::uint8_t> outgoing;
    Subscription attempt;

    explicit Line(TcpSocket* newOwner) : owner(newOwner) {}

    void close() {
        owner = nullptr;
        asio::error_code ignored;
        resolver.cancel();
        socket.close(ignored);
    }

    // Uses the system's resolver only for names, because it needs another thread.
    void resolve(const std::string& host, std::int32_t port) {
        asio::error_code isName;
        const tcp::endpoint endpoint(asio::ip::make_address(host, isName), static_cast<std::uint16_t>(port));
        if (!isName)
            return connect(tcp::resolver::results_type::create(endpoint, host, {}));
        resolver.async_resolve(host, std::to_string(port), tcp::resolver::numeric_service,
                               [self = shared_from_this()](const asio::error_code& error, const auto& endpoints) {
                                   if (self->goesOn(error))
                                       self->connect(endpoints);
                               });
    }

    // Leaves an address that doesn't answer for the next one, because a player's IPv6 may lead nowhere.
    void connect(const tcp::resolver::results_type& endpoints) {
        const auto tryNext = [self = shared_from_this(), left = endpoints.size()](const auto&, const auto&) mutable {
            self->attempt.end();
            if (--left > 0)
                self->attempt = DeviceLoop::instance().callAfterRealTime(LONGEST_ATTEMPT, [line = self.get()] {
                    asio::error_code ignored;
                    line->socket.cancel(ignored);
                });
            return true;
        };
        asio::async_connect(socket, endpoints, tryNext,
                            [self = shared_from_this()](const asio::error_code& error, const tcp::endpoint&) {
                                self->attempt.end();
                                if (!self->goesOn(error))
                                    return;
                                self->start();
                                self->owner->m_timeout.end();
                                self->owner->m_connected.call();
                            });
    }

    void start() {
        asio::error_code ignored;
        socket.set_option(tcp::no_delay(true), ignored);
        read();
    }

    void read() {
        socket.async_read_some(asio::buffer(incoming),
                               [self = shared_from_this()](const asio::error_code& error, std::size_t size) {
                                   if (!self->goesOn(error))
                                       return;
                                   self->owner->m_data.call(std::span(self->incoming).first(size));
                                   if (self->owner)
                                       self->read();
                               });
    }

    // Writes up to 64 KB into the system's buffer at once, so that a socket can be closed right after a short message.
    void write() {
        outgoing = std::exchange(waiting, {});
        asio::async_write(socket, asio::buffer(outgoing),
                          [self = shared_from_this()](const asio::error_code& error, std::size_t) {
                              self->outgoing.clear();
                              if (self->goesOn(error) && !self->waiting.empty())
                                  self->write();
                          });
    }

    bool goesOn(const asio::error_code& error) {
        if (owner && error)
            owner->close(error == asio::error::eof ? "The peer closed the connection" : error.message());
        return owner && !error;
    }
};

TcpSocket::TcpSocket() : m_line(std::make_shared<Line>(this)) {}

TcpSocket::TcpSocket(int acceptedHandle) : TcpSocket() {
    m_line->socket.assign(tcp::v4(), acceptedHandle);
    m_line->start();
}

TcpSocket::~TcpSocket() {
    m_line->close();
}

void TcpSocket::connect(const std::string& host, std::int32_t port, std::chrono::milliseconds timeout) {
    if (port <= 0 || port > 65535) {
        m_timeout = DeviceLoop::instance().callAfter({}, [this, port] { close(concat("There is no port ", port)); });
        return;
    }
    m_timeout =
        DeviceLoop::instance().callAfterRealTime(timeout, [this] { close("No connection within the time given"); });
    m_line->resolve(host, port);
}

void TcpSocket::send(std::span<const std::uint8_t> data) {
    if (!m_line->owner)
        return;
    m_line->waiting.insert(m_line->waiting.end(), data.begin(), data.end());
    if (m_line->outgoing.empty() && !m_line->waiting.empty())
        m_line->write();
}

void TcpSocket::close(const std::string& reason) {
    m_timeout.end();
    m_line->close();
    m_closed.call(reason);
}

} // namespace quintfell
