#pragma once

#include <httplib.h>

#include <chrono>
#include <thread>

namespace quintfell {

// Answers the requests of a web server on a thread of its own, for as long as it lives.
class ServingThread {
public:
    // The server has its port already.
    explicit ServingThread(httplib::Server& server)
        : m_server(server), m_thread([&server] { server.listen_after_bind(); }) {
        // One that has not begun yet can't be stopped.
        while (!m_server.is_running())
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    ServingThread(const ServingThread&) = delete;
    ServingThread& operator=(const ServingThread&) = delete;

    ~ServingThread() {
        m_server.stop();
        m_thread.join();
    }

private:
    httplib::Server& m_server;
    std::thread m_thread;
};

} // namespace quintfell
