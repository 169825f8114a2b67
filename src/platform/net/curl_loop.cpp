/*
 * Runs libcurl's transfers on the DeviceLoop without blocking it. libcurl tells setWatch() which
 * sockets to wait for and setDelay() when it wants to be called next. When a socket is ready or
 * the delay is over, serve() passes this to libcurl, which may change its wishes during that call,
 * and then reports the finished transfers.
 */
#include "platform/net/curl_loop.h"

#include "platform/loop/device_loop.h"

#include <asio/io_context.hpp>
#include <asio/posix/stream_descriptor.hpp>

namespace quintfell {

// Shared by m_watches and the handlers of running waits, so it stays valid for them after its
// removal from the map.
struct CurlLoop::Watch {
    asio::posix::stream_descriptor descriptor;
    int wanted = 0;  // the directions to wait for: CURL_POLL_IN and CURL_POLL_OUT
    int awaited = 0; // the directions for which a wait is running
};

CurlLoop::CurlLoop(DeviceLoop& loop, Finished finished)
    : m_loop(loop), m_finished(std::move(finished)), m_multi(curl_multi_init()) {
    const auto onSocket = +[](CURL*, curl_socket_t socket, int wanted, void* self, void*) {
        static_cast<CurlLoop*>(self)->setWatch(socket, wanted);
        return 0;
    };
    const auto onDelay = +[](CURLM*, long milliseconds, void* self) {
        static_cast<CurlLoop*>(self)->setDelay(milliseconds);
        return 0;
    };
    curl_multi_setopt(m_multi, CURLMOPT_SOCKETFUNCTION, onSocket);
    curl_multi_setopt(m_multi, CURLMOPT_SOCKETDATA, this);
    curl_multi_setopt(m_multi, CURLMOPT_TIMERFUNCTION, onDelay);
    curl_multi_setopt(m_multi, CURLMOPT_TIMERDATA, this);
}

CurlLoop::~CurlLoop() {
    curl_multi_cleanup(m_multi);
}

void CurlLoop::setDelay(long milliseconds) {
    // libcurl has a single timer, so a new delay replaces the old one, and -1 only stops it. Even
    // a delay of 0 goes through the loop, because libcurl must not be called from within its own
    // callback.
    m_delay.end();
    if (milliseconds >= 0)
        m_delay = m_loop.callAfterRealTime(std::chrono::milliseconds(milliseconds),
                                           [this] { serve(CURL_SOCKET_TIMEOUT, 0); });
}

void CurlLoop::setWatch(curl_socket_t socket, int wanted) {
    if (wanted == CURL_POLL_REMOVE) {
        if (const auto found = m_watches.extract(socket)) {
            // A handler may already be queued without an error. It sees the 0 and returns without
            // calling serve().
            found.mapped()->wanted = 0;
            found.mapped()->descriptor.release(); // without closing the socket, which belongs to libcurl
        }
        return;
    }
    std::shared_ptr<Watch>& watch = m_watches[socket];
    if (!watch) {
        watch = std::make_shared<Watch>(Watch{asio::posix::stream_descriptor(m_loop.context())});
        asio::error_code ignored; // if waiting fails, the request ends by its timeout
        watch->descriptor.assign(socket, ignored);
    }
    watch->wanted = wanted;
    await(watch, CURL_POLL_IN);
    await(watch, CURL_POLL_OUT);
}

void CurlLoop::await(const std::shared_ptr<Watch>& watch, int direction) {
    if (!(watch->wanted & direction) || (watch->awaited & direction))
        return;
    watch->awaited |= direction;
    const bool reads = direction == CURL_POLL_IN;
    watch->descriptor.async_wait(
        reads ? asio::posix::stream_descriptor::wait_read : asio::posix::stream_descriptor::wait_write,
        [this, watch, direction, reads](const asio::error_code& error) {
            // Cleared first, because each wait ends after one event. serve() may lead to
            // setWatch(), which can then start the next wait itself; the await() below sees the
            // bit set again and doesn't start a second one.
            watch->awaited &= ~direction;
            if (error || !(watch->wanted & direction))
                return; // libcurl no longer waits for this direction, and the CurlLoop may have been destroyed
            serve(watch->descriptor.native_handle(), reads ? CURL_CSELECT_IN : CURL_CSELECT_OUT);
            await(watch, direction);
        });
}

void CurlLoop::serve(curl_socket_t socket, int ready) {
    int running = 0;
    curl_multi_socket_action(m_multi, socket, ready, &running);
    int waiting = 0;
    // One action can finish several transfers, so this reads until no message is left. A message
    // isn't used after m_finished(), which may remove its handle.
    while (const CURLMsg* message = curl_multi_info_read(m_multi, &waiting))
        if (message->msg == CURLMSG_DONE)
            m_finished(message->easy_handle, message->data.result);
}

} // namespace quintfell
