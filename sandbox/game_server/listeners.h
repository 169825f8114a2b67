#pragma once

#include "platform/net/socket.h"

#include <atomic>
#include <functional>
#include <memory>
#include <string>

namespace httplib {
class Server;
}

namespace quintfell {

class ServingThread;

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

// Takes the web requests of clients. Each waits in a thread of the web server's until its answer is there, while all
// that is done for it is done on the program's own thread.
class HttpListener {
public:
    struct Answer {
        std::string body;
        bool isCut = false; // the line breaks behind these bytes
    };

    using OnAnswer = std::function<void(const Answer&)>;
    using OnRequest = std::function<void(const std::string& body, OnAnswer)>;

    HttpListener(std::int32_t port, OnRequest onRequest);
    ~HttpListener();
    HttpListener(const HttpListener&) = delete;
    HttpListener& operator=(const HttpListener&) = delete;

    std::int32_t port() const { return m_port; }

private:
    Answer waitForAnswer(const std::string& request) const;

    std::shared_ptr<const OnRequest> m_onRequest;
    std::unique_ptr<httplib::Server> m_server;
    std::int32_t m_port;
    std::atomic<bool> m_isClosing = false;
    std::unique_ptr<ServingThread> m_serving;
};

} // namespace quintfell
