#pragma once

#include "core/events/subscription.h"

#include <curl/curl.h>

#include <functional>
#include <map>
#include <memory>

namespace quintfell {

class DeviceLoop;

// Connects libcurl with the device loop. libcurl names the sockets and the delay for which it waits, and the loop tells
// it when they are ready. So nothing has to be polled.
class CurlLoop {
public:
    // Called when an exchange has ended. The callback must not destroy the CurlLoop.
    using Finished = std::function<void(CURL*, CURLcode)>;

    CurlLoop(DeviceLoop& loop, Finished finished);
    ~CurlLoop();
    CurlLoop(const CurlLoop&) = delete;
    CurlLoop& operator=(const CurlLoop&) = delete;

    void add(CURL* exchange) { curl_multi_add_handle(m_multi, exchange); }
    void remove(CURL* exchange) { curl_multi_remove_handle(m_multi, exchange); }

private:
    struct Watch;

    void setDelay(long milliseconds);
    void setWatch(curl_socket_t socket, int wanted);
    void await(const std::shared_ptr<Watch>& watch, int direction);
    void serve(curl_socket_t socket, int ready);

    DeviceLoop& m_loop;
    Finished m_finished;
    CURLM* m_multi;
    std::map<curl_socket_t, std::shared_ptr<Watch>> m_watches;
    Subscription m_delay;
};

} // namespace quintfell
