#pragma once

#include "core/events/subscription.h"
#include "core/serialization/value.h"

#include <chrono>
#include <cstdint>
#include <functional>
#include <memory>
#include <span>
#include <string>
#include <vector>

namespace quintfell {

struct HttpRequest {
    std::string url;
    std::string method = "GET";
    std::vector<std::string> headers; // each as "Name: value"
    Value::Bytes body;
    std::chrono::milliseconds timeout = std::chrono::seconds(60); // for the whole exchange; 0 means no limit
    std::chrono::seconds longestSilence{30};                      // the request fails after this time without any data
    std::size_t mostBytes = 256 << 20;                            // a longer response is a failure

    // Receives the body in pieces, for a body that is too large for the memory. The response then has no body. The
    // function must not start or end requests.
    std::function<void(std::span<const std::uint8_t> piece)> takePiece;

    // Continues after the subscription has ended. For data that must reach the server, such as a payment receipt.
    bool finishesUnheard = false;
};

struct HttpResponse {
    int status = 0; // 0 if no complete response came; `error` is the reason then
    Value::Bytes body;
    std::string error;

    bool ok() const { return status >= 200 && status < 300; }
};

// Sends web requests, which the DeviceLoop serves. Only http and https are allowed, also after a redirect.
class HttpClient {
public:
    using Done = std::function<void(HttpResponse)>;
    using Progress = std::function<void(std::int64_t received, std::int64_t total)>; // total is 0 while it is unknown

    static HttpClient& instance();

    HttpClient();
    ~HttpClient();
    HttpClient(const HttpClient&) = delete;
    HttpClient& operator=(const HttpClient&) = delete;

    // Sends a request. Calls `done` once, but never within this function. The first progress is reported with the
    // response's header, which may arrive long before the body. Ending the subscription cancels the request, unless
    // `finishesUnheard` is set.
    [[nodiscard]] Subscription send(HttpRequest request, Done done, Progress progress = {});

private:
    struct Transfers;

    std::shared_ptr<Transfers> m_transfers;
};

} // namespace quintfell
