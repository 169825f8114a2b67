/*
 * Runs libmicrohttpd on the device loop, without threads of its own. watch() waits until the
 * library's epoll descriptor is ready, and serve() lets the library work, which calls receive()
 * for each stage of a request. An Exchange collects the request until ask() hands it to a handler.
 * If the handler hasn't replied by then, the connection is suspended, and the later reply resumes
 * it. Everything shares the loop's thread, so the exchanges need no lock.
 */
#include "sandbox/web_server/web_server.h"

#include "core/logger/logger.h"
#include "core/text/string_utils.h"
#include "sandbox/web_server/loopback_acceptor.h"

#include <asio/posix/stream_descriptor.hpp>
#include <asio/post.hpp>
#include <microhttpd.h>

#include <optional>

namespace quintfell {

namespace {

// Large, because error reports are sent in the address. Not larger, because each request clears half of this memory.
constexpr std::size_t MOST_HEAD_BYTES = 1 << 20;
// 16,777,216 bytes. A longer body makes receive() return MHD_NO, which closes the connection
// without an answer.
constexpr std::size_t MOST_BODY_BYTES = 16 << 20;
constexpr std::chrono::seconds LONGEST_WAIT{60}; // for a handler's answer; every client has given up by then

UrlVariables valuesOf(MHD_Connection* connection, MHD_ValueKind kind) {
    UrlVariables values;
    // Header names are lowered because HTTP ignores their case, while the names of arguments keep
    // theirs. An argument without "=" has a null value and is stored as empty text. If a name is
    // repeated, its last value stays.
    const auto take = +[](void* into, MHD_ValueKind found, const char* name, const char* value) {
        (*static_cast<UrlVariables*>(into))[found == MHD_HEADER_KIND ? StringUtils::lowerCased(name) : name] =
            value ? value : "";
        return MHD_YES;
    };
    MHD_get_connection_values(connection, kind, take, &values);
    return values;
}

// True if the request comes from a web page. A page can make the player's browser call this server, also by a host name
// of the page's own that leads to this machine. In "Sec-Fetch-Site", the browser tells which site a request comes from.
// It sends "none" for an address that the player or the game has opened.
bool isFromWebPage(const UrlVariables& headers) {
    const auto header = [&](const char* name) {
        const auto found = headers.find(name);
        return found != headers.end() ? std::string_view(found->second) : "";
    };
    // Cuts off the port, so "localhost:8080" is compared as "localhost". A request without a host
    // gives empty text and is refused too.
    const std::string_view host = header("host").substr(0, header("host").find(':'));
    const std::string_view site = header("sec-fetch-site");
    return (host != "127.0.0.1" && host != "localhost") || (!site.empty() && site != "none");
}

// The answer must outlive the response, which reads the body from it.
MHD_Response* responseOf(WebServer::Answer& answer) {
    const auto read = +[](void* from, std::uint64_t at, char* bytes, std::size_t most) {
        const std::string& body = *static_cast<const std::string*>(from);
        return at < body.size() ? static_cast<ssize_t>(body.copy(bytes, most, at)) : MHD_CONTENT_READER_END_WITH_ERROR;
    };
    // A cut answer announces one byte more than it has. With a body of 5 bytes the library expects
    // 6, asks again at position 5 and gets the error, which breaks the connection.
    MHD_Response* response =
        MHD_create_response_from_callback(answer.body.size() + (answer.isCut ? 1 : 0), 1 << 16, read, &answer.body, {});
    MHD_add_response_header(response, "Connection", "close");
    for (const auto& [name, value] : answer.headers)
        MHD_add_response_header(response, name.c_str(), value.c_str());
    return response;
}

} // namespace

// Owned by a shared pointer so that waits and posted work can hold weak ones: they don't prolong
// its life, and do nothing once it is gone.
class WebServer::Daemon : public std::enable_shared_from_this<Daemon> {
public:
    explicit Daemon(asio::ip::tcp::acceptor acceptor) : port(acceptor.local_endpoint().port()) {
        const auto onRequest = +[](void* self, MHD_Connection* connection, const char* path, const char* method,
                                   const char*, const char* bytes, std::size_t* size, void**) {
            // Setting the size to 0 tells the library that all bytes were taken; otherwise it
            // would offer them again.
            return static_cast<Daemon*>(self)->receive(connection, method, path, {bytes, std::exchange(*size, 0)});
        };
        const auto onEnd = +[](void* self, MHD_Connection* connection, void**, MHD_RequestTerminationCode) {
            // Drops the exchange, so a reply that comes after this finds nothing to answer.
            static_cast<Daemon*>(self)->m_exchanges.erase(connection);
        };
        acceptor.non_blocking(true);
        // No flag for an internal thread is given, so the library works only while MHD_run() is
        // called. release() hands over the listening socket, which the acceptor would otherwise
        // close at the end of this constructor.
        m_daemon = MHD_start_daemon(MHD_USE_EPOLL | MHD_ALLOW_SUSPEND_RESUME, 0, nullptr, nullptr, onRequest, this,
                                    MHD_OPTION_LISTEN_SOCKET, acceptor.release(), MHD_OPTION_CONNECTION_MEMORY_LIMIT,
                                    MOST_HEAD_BYTES, MHD_OPTION_NOTIFY_COMPLETED, onEnd, this, MHD_OPTION_END);
        if (!m_daemon)
            throw std::system_error(errno, std::generic_category(), "can't start the web server");
        m_events.assign(MHD_get_daemon_info(m_daemon, MHD_DAEMON_INFO_EPOLL_FD)->epoll_fd);
    }
    Daemon(const Daemon&) = delete;
    Daemon& operator=(const Daemon&) = delete;

    ~Daemon() {
        m_events.release(); // the library closes this descriptor itself
        // The library requires that no connection is still suspended when the daemon stops.
        for (const auto& [connection, exchange] : m_exchanges)
            if (exchange->isSuspended)
                MHD_resume_connection(connection);
        MHD_stop_daemon(m_daemon);
    }

    void watch() {
        m_events.async_wait(asio::posix::stream_descriptor::wait_read,
                            [weak = weak_from_this()](const asio::error_code& error) {
                                if (const auto self = weak.lock(); self && !error) {
                                    self->serve();
                                    // A wait reports only once, so each one has to start the next.
                                    self->watch();
                                }
                            });
    }

    const std::int32_t port;
    std::map<std::string, Handler> routes;

private:
    struct Exchange {
        MHD_Connection* connection;
        Request request;
        std::optional<Answer> answer;
        bool isSuspended = false;
        Subscription patience;
    };

    void serve() {
        MHD_run(m_daemon);
        MHD_UNSIGNED_LONG_LONG rest = 0;
        // A timeout of 0 means that the library has work left which the descriptor may not
        // announce. It is posted rather than looped over, so that other work on the device loop
        // gets its turn.
        if (MHD_get_timeout(m_daemon, &rest) == MHD_YES && rest == 0)
            serveSoon();
    }

    void serveSoon() {
        asio::post(m_events.get_executor(), [weak = weak_from_this()] {
            if (const auto self = weak.lock())
                self->serve();
        });
    }

    // Called by the library for the head, for each part of the body, at the end of the body, and once more when a late
    // answer has come.
    MHD_Result receive(MHD_Connection* connection, const char* method, const char* path, std::string_view bytes) {
        // The first call for a connection creates an empty entry here. That call brings only the
        // head, so it just stores the request and lets the library go on.
        std::shared_ptr<Exchange>& exchange = m_exchanges[connection];
        if (!exchange) {
            exchange = std::make_shared<Exchange>(Exchange{
                connection,
                {method, path, valuesOf(connection, MHD_GET_ARGUMENT_KIND), valuesOf(connection, MHD_HEADER_KIND)}});
            return MHD_YES;
        }
        if (!bytes.empty())
            return exchange->request.body.append(bytes).size() <= MOST_BODY_BYTES ? MHD_YES : MHD_NO;
        // No bytes means that the body is complete. After a resume the library calls again in the
        // same way, but then the answer exists and the handler isn't asked twice.
        if (!exchange->answer)
            ask(exchange->request, replyTo(exchange));
        if (!exchange->answer)
            return suspend(exchange);
        MHD_Response* response = responseOf(*exchange->answer);
        const MHD_Result result = MHD_queue_response(connection, exchange->answer->status, response);
        // Gives up only this reference; the queued response keeps its own. Its body stays in the
        // exchange, which lasts until onEnd.
        MHD_destroy_response(response);
        return result;
    }

    void ask(const Request& request, const Reply& reply) const {
        if (isFromWebPage(request.headers))
            return reply({.status = 403});
        try {
            // A longer path sorts after its own beginning, so going backwards finds the longest
            // match first: "/a/b/c" reaches "/a/b" before "/a".
            for (auto route = routes.rbegin(); route != routes.rend(); ++route)
                if (request.path.starts_with(route->first))
                    return route->second(request, reply);
            reply({.status = 404});
        } catch (const std::exception& error) {
            Logger::error(concat("[WebServer][", request.path, "] ", error.what()));
            // Has no effect if the handler replied before it threw, since the first answer stays.
            reply({.status = 500});
        }
    }

    MHD_Result suspend(const std::shared_ptr<Exchange>& exchange) {
        exchange->isSuspended = true;
        // The reply holds the exchange only weakly; a strong pointer would make the exchange own
        // itself through its patience. After 60 seconds without an answer, the client gets an
        // empty body that breaks off.
        exchange->patience =
            DeviceLoop::instance().callAfter(LONGEST_WAIT, [reply = replyTo(exchange)] { reply({.isCut = true}); });
        MHD_suspend_connection(exchange->connection);
        return MHD_YES;
    }

    Reply replyTo(const std::shared_ptr<Exchange>& waiting) {
        // Using this is fine once the lock succeeds, because the exchanges belong to this daemon's
        // map.
        return [this, weak = std::weak_ptr(waiting)](Answer answer) {
            const auto exchange = weak.lock();
            if (!exchange || exchange->answer)
                return;
            exchange->answer = std::move(answer);
            // False if the handler replies within ask(); receive() then finds the answer itself,
            // and there is nothing to resume.
            if (std::exchange(exchange->isSuspended, false)) {
                MHD_resume_connection(exchange->connection);
                // A resumed connection moves on only at the next MHD_run(). That is posted,
                // because a reply may come while the library is still running.
                serveSoon();
            }
        };
    }

    MHD_Daemon* m_daemon = nullptr;
    asio::posix::stream_descriptor m_events{DeviceLoop::instance().context()};
    std::map<MHD_Connection*, std::shared_ptr<Exchange>> m_exchanges;
};

WebServer::WebServer(std::int32_t port) : m_daemon(std::make_shared<Daemon>(listenOnLoopback(port))) {
    // Can't move into the constructor of Daemon, where weak_from_this() is still empty and the
    // first wait would find no daemon.
    m_daemon->watch();
}

WebServer::~WebServer() = default;

std::int32_t WebServer::port() const {
    return m_daemon->port;
}

std::string WebServer::url(std::string_view path) const {
    return concat("http://127.0.0.1:", port(), path);
}

void WebServer::route(std::string path, Handler handler) {
    // A second handler for the same path replaces the first.
    m_daemon->routes[std::move(path)] = std::move(handler);
}

void WebServer::route(std::string path, Answer answer) {
    route(std::move(path), [answer = std::move(answer)](const Request&, const Reply& reply) { reply(answer); });
}

} // namespace quintfell
