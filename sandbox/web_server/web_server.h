#pragma once

#include "core/text/url_variables.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

namespace quintfell {

// Answers web requests on the loopback address. It runs on the device loop without a thread, so a test can have server
// and client in one process. Each request has its own connection. Requests from web pages are refused.
class WebServer {
public:
    struct Request {
        std::string method;
        std::string path;
        UrlVariables query;
        UrlVariables headers; // names in lower case
        std::string body;
    };

    struct Answer {
        std::string body;
        unsigned status = 200;
        UrlVariables headers;
        bool isCut = false; // the connection breaks after the body, as if more of it was missing
    };

    // May be called at once, later or never; only the first call counts.
    using Reply = std::function<void(Answer)>;
    using Handler = std::function<void(const Request&, const Reply&)>;

    // With port 0, the system chooses a free port. Throws std::system_error if the port is taken.
    explicit WebServer(std::int32_t port = 0);
    ~WebServer();
    WebServer(const WebServer&) = delete;
    WebServer& operator=(const WebServer&) = delete;

    std::int32_t port() const;
    std::string url(std::string_view path) const;

    // Adds a handler for all paths that begin with this one. If several routes match a request, the longest takes it.
    // Without a match, the answer is 404.
    void route(std::string path, Handler handler);

    // Adds a route that always gives this answer.
    void route(std::string path, Answer answer);

private:
    class Daemon;

    std::shared_ptr<Daemon> m_daemon;
};

} // namespace quintfell
