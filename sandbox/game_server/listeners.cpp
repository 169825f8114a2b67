#include "sandbox/game_server/listeners.h"

#include "platform/loop/device_loop.h"
#include "platform/net/tcp_socket.h"
#include "sandbox/serving_thread.h"

#include <asio/io_context.hpp>
#include <asio/ip/tcp.hpp>

#include <future>

namespace quintfell {

using asio::ip::tcp;

namespace {

constexpr std::size_t MOST_REQUESTS = 32; // at a time
constexpr std::chrono::seconds LONGEST_WAIT{30};

} // namespace

struct TcpListener::Door : std::enable_shared_from_this<Door> {
    tcp::acceptor acceptor;
    OnAccept onAccept;

    Door(std::int32_t port, OnAccept newOnAccept)
        : acceptor(DeviceLoop::instance().context(),
                   tcp::endpoint(asio::ip::address_v4::loopback(), static_cast<std::uint16_t>(port))),
          onAccept(std::move(newOnAccept)) {}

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

HttpListener::HttpListener(std::int32_t port, OnRequest onRequest)
    : m_onRequest(std::make_shared<const OnRequest>(std::move(onRequest))),
      m_server(std::make_unique<httplib::Server>()) {
    m_server->set_tcp_nodelay(true);
    m_server->set_keep_alive_max_count(1);
    m_server->new_task_queue = [] { return new httplib::ThreadPool(MOST_REQUESTS); };
    m_server->Post(".*", [this](const httplib::Request& request, httplib::Response& response) {
        const Answer answer = waitForAnswer(request.body);
        if (!answer.isCut)
            return response.set_content(answer.body, "application/octet-stream");
        response.set_content_provider(answer.body.size() + 1, "application/octet-stream",
                                      [answer](std::size_t offset, std::size_t, httplib::DataSink& sink) {
                                          return offset < answer.body.size() &&
                                                 sink.write(answer.body.data(), answer.body.size());
                                      });
    });
    m_port = port == 0 ? m_server->bind_to_any_port("127.0.0.1") : port;
    if (m_port < 0 || (port != 0 && !m_server->bind_to_port("127.0.0.1", port)))
        throw std::system_error(std::make_error_code(std::errc::address_in_use));
    m_serving = std::make_unique<ServingThread>(*m_server);
}

HttpListener::~HttpListener() {
    m_isClosing = true; // before the last member, which waits for the requests to end
}

HttpListener::Answer HttpListener::waitForAnswer(const std::string& request) const {
    const auto promise = std::make_shared<std::promise<Answer>>();
    std::future<Answer> answer = promise->get_future();
    DeviceLoop::instance().postFromAnyThread([request, promise, weak = std::weak_ptr(m_onRequest)] {
        if (const auto onRequest = weak.lock())
            (*onRequest)(request, [promise](const Answer& given) { promise->set_value(given); });
    });
    const auto end = std::chrono::steady_clock::now() + LONGEST_WAIT;
    while (!m_isClosing && std::chrono::steady_clock::now() < end)
        if (answer.wait_for(std::chrono::milliseconds(20)) == std::future_status::ready)
            return answer.get();
    return {};
}

} // namespace quintfell
