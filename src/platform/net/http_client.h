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
    std::vector<std::string> headers; // "Name: value"
    Value::Bytes body;
    std::chrono::milliseconds timeout = std::chrono::seconds(60); // for the whole exchange; 0 for none
    std::chrono::seconds longestSilence{30};                      // without a byte either way; then the server is gone
    std::size_t mostBytes = 256 << 20;                            // a longer answer is a failure

    // Gets the answer's body piece by piece, which the response then lacks: for what is too long for the memory. It is
    // called while the exchange is at work, so it may neither send nor end requests.
    std::function<void(std::span<const std::uint8_t> piece)> takePiece;

    // Goes on after its subscription ended: for what must reach the server, such as a payment receipt.
    bool finishesUnheard = false;
};

struct HttpResponse {
    int status = 0; // 0 when no server answered; error then says why
    Value::Bytes body;
    std::string error;

    bool ok() const { return status >= 200 && status < 300; }
};

// Web requests, served by the DeviceLoop. Only http and https are spoken, also after a redirect.
class HttpClient {
public:
    using Done = std::function<void(HttpResponse)>;
    using Progress = std::function<void(std::int64_t received, std::int64_t total)>; // total is 0 while unknown

    static HttpClient& instance();

    HttpClient();
    ~HttpClient();
    HttpClient(const HttpClient&) = delete;
    HttpClient& operator=(const HttpClient&) = delete;

    // Done is called once, never inside this call. Progress begins with the head of the answer, which may be long
    // before its body. Ending the subscription ends the exchange too.
    [[nodiscard]] Subscription send(HttpRequest request, Done done, Progress progress = {});

private:
    struct Transfers;

    std::shared_ptr<Transfers> m_transfers;
};

} // namespace quintfell
