#pragma once

#include "core/text/url_variables.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

namespace quintfell {

// Answers web requests on the loopback address. It runs on the device loop and has no thread, so a test can have server
// and client in one process. Each request has a connection of its own. Those of web pages are refused.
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
        bool isCut = false; // the line breaks behind the body, as if more had been to come
    };

    // May be called at once, later or never; only the first call counts.
    using Reply = std::function<void(Answer)>;
    using Handler = std::function<void(const Request&, const Reply&)>;

    // Port 0 is any free one. Throws std::system_error when the port is taken.
    explicit WebServer(std::int32_t port = 0);
    ~WebServer();
    WebServer(const WebServer&) = delete;
    WebServer& operator=(const WebServer&) = delete;

    std::int32_t port() const;
    std::string url(std::string_view path) const;

    // Of the routes that a path begins with, the longest takes the request. Without one the answer is 404.
    void route(std::string path, Handler handler);

    // A route that always gives this answer.
    void route(std::string path, Answer answer);

private:
    class Daemon;

    std::shared_ptr<Daemon> m_daemon;
};

} // namespace quintfell
