#include "platform/net/http_client.h"

#include "core/text/bytes.h"
#include "core/text/concat.h"
#include "platform/loop/device_loop.h"
#include "platform/net/curl_loop.h"

#include <asio/io_context.hpp>
#include <asio/post.hpp>

#include <algorithm>
#include <array>
#include <map>
#include <optional>
#include <utility>

namespace quintfell {

namespace {

constexpr std::size_t MOST_HEAD_BYTES = 1 << 20;

template <auto FUNCTION>
struct FreedBy {
    void operator()(auto* object) const { FUNCTION(object); }
};

} // namespace

// The running requests. `done` and `progress` are called in a separate turn of the loop, never within libcurl's work,
// so that they may start and end requests.
struct HttpClient::Transfers final : Subscription::Source, std::enable_shared_from_this<Transfers> {
    struct Transfer {
        Transfers& owner;
        std::uint64_t id;
        HttpRequest request;
        Done done;
        Progress progress;
        HttpResponse response = {};
        bool isHeard = true;
        bool isTooLong = false;
        bool tellsProgress = false;
        std::size_t received = 0; // the received bytes of the body
        std::size_t headBytes = 0;
        std::int64_t total = 0;
        std::array<char, CURL_ERROR_SIZE> error{};
        std::unique_ptr<curl_slist, FreedBy<curl_slist_free_all>> headers = {};
        std::unique_ptr<CURL, FreedBy<curl_easy_cleanup>> curl = {};
    };

    DeviceLoop& loop = DeviceLoop::instance();
    std::map<std::uint64_t, std::shared_ptr<Transfer>> transfers;
    std::uint64_t lastId = 0;
    std::optional<CurlLoop> curlLoop{std::in_place, loop,
                                     [this](CURL* curl, CURLcode result) { finish(curl, result); }};

    std::uint64_t start(HttpRequest request, Done done, Progress progress) {
        const std::uint64_t id = ++lastId;
        const auto transfer =
            std::make_shared<Transfer>(Transfer{*this, id, std::move(request), std::move(done), std::move(progress)});
        prepare(*transfer);
        transfers.emplace(id, transfer);
        curlLoop->add(transfer->curl.get());
        return id;
    }

    void close() {
        for (const auto& [id, transfer] : std::exchange(transfers, {}))
            detach(*transfer);
        curlLoop.reset();
    }

    void end(std::uint64_t id) override {
        const auto found = transfers.find(id);
        if (found == transfers.end())
            return;
        found->second->isHeard = false;
        if (found->second->request.finishesUnheard)
            return;
        detach(*found->second);
        transfers.extract(found); // destroyed last, because destroying the callbacks may end further requests
    }

    bool holds(std::uint64_t id) const override {
        const auto found = transfers.find(id);
        return found != transfers.end() && found->second->isHeard;
    }

private:
    static void prepare(Transfer& transfer) {
        const HttpRequest& request = transfer.request;
        CURL* curl = curl_easy_init();
        transfer.curl.reset(curl);
        curl_easy_setopt(curl, CURLOPT_PRIVATE, &transfer);
        curl_easy_setopt(curl, CURLOPT_URL, request.url.c_str());
        curl_easy_setopt(curl, CURLOPT_PROTOCOLS_STR, "http,https");
        curl_easy_setopt(curl, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
        curl_easy_setopt(curl, CURLOPT_FOLLOWLOCATION, 1L);
        curl_easy_setopt(curl, CURLOPT_MAXREDIRS, 10L);
        curl_easy_setopt(curl, CURLOPT_TIMEOUT_MS, static_cast<long>(request.timeout.count()));
        curl_easy_setopt(curl, CURLOPT_CONNECTTIMEOUT, static_cast<long>(request.longestSilence.count()));
        curl_easy_setopt(curl, CURLOPT_LOW_SPEED_TIME, static_cast<long>(request.longestSilence.count()));
        curl_easy_setopt(curl, CURLOPT_LOW_SPEED_LIMIT, 1L);
        curl_easy_setopt(curl, CURLOPT_NOSIGNAL, 1L);
        curl_easy_setopt(curl, CURLOPT_QUICK_EXIT, 1L); // otherwise the end of a request waits for a silent name server
        curl_easy_setopt(curl, CURLOPT_ERRORBUFFER, transfer.error.data());
        curl_easy_setopt(curl, CURLOPT_HEADERFUNCTION, &takeHeader);
        curl_easy_setopt(curl, CURLOPT_HEADERDATA, &transfer);
        curl_easy_setopt(curl, CURLOPT_WRITEFUNCTION, &takeBody);
        curl_easy_setopt(curl, CURLOPT_WRITEDATA, &transfer);
        prepareMethod(curl, request);

        // Sends a long body at once, without waiting for the server's permission.
        curl_slist* headers = curl_slist_append(nullptr, "Expect:");
        for (const std::string& header : request.headers)
            curl_slist_append(headers, header.c_str());
        transfer.headers.reset(headers);
        curl_easy_setopt(curl, CURLOPT_HTTPHEADER, headers);
    }

    static void prepareMethod(CURL* curl, const HttpRequest& request) {
        if (request.method == "GET")
            return;
        if (request.method == "HEAD") {
            curl_easy_setopt(curl, CURLOPT_NOBODY, 1L);
            return;
        }
        curl_easy_setopt(curl, CURLOPT_POST, 1L);
        curl_easy_setopt(curl, CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request.body.size()));
        curl_easy_setopt(curl, CURLOPT_POSTFIELDS, request.body.data());
        if (request.method != "POST")
            curl_easy_setopt(curl, CURLOPT_CUSTOMREQUEST, request.method.c_str());
    }

    // Called for each line of the response's header. Progress is reported from the first line on. The library keeps all
    // lines, and doesn't limit those that may follow the body.
    static std::size_t takeHeader(const char*, std::size_t, std::size_t size, void* userData) {
        Transfer& transfer = *static_cast<Transfer*>(userData);
        transfer.headBytes += size;
        if (transfer.headBytes > MOST_HEAD_BYTES)
            return 0;
        curl_off_t total = 0;
        curl_easy_getinfo(transfer.curl.get(), CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &total);
        transfer.total = std::max<std::int64_t>(total, 0);
        transfer.owner.announceProgress(transfer);
        return size;
    }

    static std::size_t takeBody(const char* data, std::size_t, std::size_t size, void* userData) {
        Transfer& transfer = *static_cast<Transfer*>(userData);
        const HttpRequest& request = transfer.request;
        transfer.isTooLong = size > request.mostBytes - transfer.received;
        if (transfer.isTooLong)
            return CURL_WRITEFUNC_ERROR;
        transfer.received += size;
        const std::span<const std::uint8_t> piece = bytesOf({data, size});
        if (request.takePiece)
            request.takePiece(piece);
        else
            keep(piece, transfer);
        transfer.owner.announceProgress(transfer);
        return size;
    }

    static void keep(std::span<const std::uint8_t> piece, Transfer& transfer) {
        Value::Bytes& body = transfer.response.body;
        // Reserves the whole length at once, because a long body would otherwise be copied each time it grows.
        if (std::cmp_less_equal(transfer.total, transfer.request.mostBytes))
            body.reserve(static_cast<std::size_t>(transfer.total));
        body.insert(body.end(), piece.begin(), piece.end());
    }

    void announceProgress(Transfer& transfer) {
        if (!transfer.progress || std::exchange(transfer.tellsProgress, true))
            return;
        asio::post(loop.context(), [self = shared_from_this(), id = transfer.id] { self->tellProgress(id); });
    }

    void tellProgress(std::uint64_t id) {
        const auto found = transfers.find(id);
        if (found == transfers.end() || !found->second->isHeard)
            return;
        const std::shared_ptr<Transfer> transfer = found->second;
        transfer->tellsProgress = false;
        transfer->progress(static_cast<std::int64_t>(transfer->received), transfer->total);
    }

    void finish(CURL* curl, CURLcode result) {
        Transfer* transfer = nullptr;
        curl_easy_getinfo(curl, CURLINFO_PRIVATE, &transfer);
        HttpResponse& response = transfer->response;
        if (result == CURLE_OK) {
            long status = 0;
            curl_easy_getinfo(curl, CURLINFO_RESPONSE_CODE, &status);
            response.status = static_cast<int>(status);
        } else {
            response.body.clear();
            response.error = transfer->isTooLong
                                 ? concat("The answer has more than ", transfer->request.mostBytes, " bytes")
                             : transfer->error[0] ? transfer->error.data()
                                                  : curl_easy_strerror(result);
        }
        detach(*transfer);
        asio::post(loop.context(), [self = shared_from_this(), id = transfer->id] { self->tellDone(id); });
    }

    void tellDone(std::uint64_t id) {
        const auto found = transfers.extract(id);
        if (found && found.mapped()->isHeard)
            found.mapped()->done(std::move(found.mapped()->response));
    }

    void detach(Transfer& transfer) {
        if (!transfer.curl)
            return;
        curlLoop->remove(transfer.curl.get());
        transfer.curl.reset();
    }
};

HttpClient& HttpClient::instance() {
    static HttpClient client;
    return client;
}

HttpClient::HttpClient() {
    curl_global_init(CURL_GLOBAL_DEFAULT);
    m_transfers = std::make_shared<Transfers>();
}

HttpClient::~HttpClient() {
    m_transfers->close();
}

Subscription HttpClient::send(HttpRequest request, Done done, Progress progress) {
    const std::uint64_t id = m_transfers->start(std::move(request), std::move(done), std::move(progress));
    return {m_transfers, id};
}

} // namespace quintfell
