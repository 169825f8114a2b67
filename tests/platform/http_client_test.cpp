#include "core/text/concat.h"
#include "platform/loop/device_loop.h"
#include "platform/net/http_client.h"
#include "sandbox/web_server/web_server.h"
#include "tests/support/run_until.h"

#include <asio/io_context.hpp>
#include <asio/ip/tcp.hpp>
#include <asio/write.hpp>
#include <gmock/gmock.h>

namespace quintfell {

using namespace std::chrono_literals;

namespace {

std::string text(const HttpResponse& response) {
    return {response.body.begin(), response.body.end()};
}

class HttpClientTest : public testing::Test {
protected:
    HttpClientTest() {
        m_server.route("/hello", WebServer::Answer{.body = "hello"});
        m_server.route("/echo", [](const auto& request, const auto& reply) {
            reply({request.method + request.headers.at("x-mark") + request.body});
        });
        m_server.route("/moved", WebServer::Answer{.status = 302, .headers = {{"Location", "/hello"}}});
        m_server.route("/astray", WebServer::Answer{.status = 302, .headers = {{"Location", "file:///etc/hostname"}}});
        m_server.route("/slow", [this](const auto&, const auto& reply) {
            ++m_slowRequests;
            m_delays.push_back(DeviceLoop::instance().callAfter(150ms, [this, reply] {
                reply({"slow"});
                ++m_slowAnswers;
            }));
        });
        m_server.route("/long", WebServer::Answer{.body = std::string(1 << 20, 'x')});
    }

    std::string url(const std::string& path) const { return m_server.url(path); }

    HttpResponse answerTo(HttpRequest request) {
        std::optional<HttpResponse> answer;
        const Subscription pending =
            m_client->send(std::move(request), [&](const auto& response) { answer = response; });
        EXPECT_FALSE(answer);
        runUntil([&] { return answer.has_value(); });
        return answer.value_or(HttpResponse{});
    }

    int m_slowRequests = 0;
    int m_slowAnswers = 0;
    std::optional<HttpClient> m_client{std::in_place};

private:
    WebServer m_server;
    std::vector<Subscription> m_delays;
};

} // namespace

TEST_F(HttpClientTest, SendsMethodHeadersAndBodyAndGivesStatusAndBodyBack) {
    EXPECT_EQ(text(answerTo({.url = url("/hello")})), "hello");
    EXPECT_EQ(text(answerTo({.url = url("/moved")})), "hello");
    EXPECT_EQ(answerTo({.url = url("/nowhere")}).status, 404);
    EXPECT_EQ(text(answerTo({.url = url("/echo"), .method = "PUT", .headers = {"X-Mark: m"}, .body = {'a'}})), "PUTma");

    const Value::Bytes longBody(3 << 20, 'b');
    const HttpResponse echo = answerTo({.url = url("/echo"),
                                        .method = "POST",
                                        .headers = {"X-Mark: m", "Content-Type: application/octet-stream"},
                                        .body = longBody});
    EXPECT_EQ(echo.status, 200);
    EXPECT_TRUE(text(echo) == "POSTm" + std::string(longBody.begin(), longBody.end()));
}

TEST_F(HttpClientTest, TellsWhyNoAnswerCame) {
    const HttpRequest requests[] = {
        {.url = "http://127.0.0.1:1/"},
        {.url = "file:///etc/hostname"},
        {.url = url("/astray")},
        {.url = url("/slow"), .timeout = 20ms},
        {.url = url("/long"), .mostBytes = 1000},
        {.url = url("/long"), .mostBytes = 500'000}, // the whole reply is longer, but none of its pieces is
    };
    for (const HttpRequest& request : requests) {
        const HttpResponse response = answerTo(request);
        EXPECT_EQ(response.status, 0) << request.url;
        EXPECT_FALSE(response.ok());
        EXPECT_NE(response.error, "");
        EXPECT_TRUE(response.body.empty());
    }
}

TEST_F(HttpClientTest, GivesUpAServerThatSaysNothing) {
    using asio::ip::tcp;
    tcp::acceptor silent(DeviceLoop::instance().context(), tcp::endpoint(asio::ip::address_v4::loopback(), 0));
    const std::string address = concat("http://127.0.0.1:", silent.local_endpoint().port(), "/");
    EXPECT_NE(answerTo({.url = address, .longestSilence = 1s}).error, "");
}

TEST_F(HttpClientTest, ReportsProgressBeforeTheEnd) {
    std::int64_t lastReceived = 0;
    bool done = false;
    const Subscription pending = m_client->send(
        {.url = url("/long")}, [&](const auto&) { done = true; },
        [&](std::int64_t received, std::int64_t total) {
            EXPECT_FALSE(done);
            EXPECT_GE(received, lastReceived);
            EXPECT_EQ(total, 1 << 20);
            lastReceived = received;
        });
    runUntil([&] { return done; });
    EXPECT_EQ(lastReceived, 1 << 20);
}

TEST_F(HttpClientTest, TheStatusLineAloneBeginsAnAnswer) {
    using asio::ip::tcp;
    tcp::acceptor acceptor(DeviceLoop::instance().context(), tcp::endpoint(asio::ip::address_v4::loopback(), 0));
    tcp::socket peer(DeviceLoop::instance().context());
    acceptor.async_accept(peer, [&](const asio::error_code&) {
        asio::write(peer, asio::buffer(std::string_view("HTTP/1.1 200 OK\r\n")));
    });
    bool hasBegun = false;
    const Subscription pending = m_client->send(
        {.url = concat("http://127.0.0.1:", acceptor.local_endpoint().port(), "/")}, [](const auto&) {},
        [&](std::int64_t received, std::int64_t) { hasBegun = received == 0; });
    runUntil([&] { return hasBegun; });
}

TEST_F(HttpClientTest, RefusesEndlessHeaderLinesBehindTheBody) {
    using asio::ip::tcp;
    tcp::acceptor acceptor(DeviceLoop::instance().context(), tcp::endpoint(asio::ip::address_v4::loopback(), 0));
    tcp::socket peer(DeviceLoop::instance().context());
    std::string answer = "HTTP/1.1 200 OK\r\nTransfer-Encoding: chunked\r\n\r\n0\r\n";
    for (int line = 0; line < 2000; ++line)
        answer += "X: " + std::string(1000, 'x') + "\r\n";
    answer += "\r\n";
    acceptor.async_accept(peer, [&](const asio::error_code&) {
        asio::async_write(peer, asio::buffer(answer), [](const asio::error_code&, std::size_t) {});
    });
    EXPECT_FALSE(answerTo({.url = concat("http://127.0.0.1:", acceptor.local_endpoint().port(), "/")}).ok());
}

TEST_F(HttpClientTest, CallbacksMaySendAndEndRequests) {
    std::vector<std::string> answers;
    Subscription first, second, ended;
    ended = m_client->send(
        {.url = url("/long")}, [&](const auto&) { answers.push_back("never"); }, [&](auto, auto) { ended.end(); });
    first = m_client->send({.url = url("/hello")}, [&](const auto& response) {
        answers.push_back(text(response));
        first.end();
        second = m_client->send({.url = url("/moved")}, [&](const auto&) { answers.push_back("second"); });
    });
    runUntil([&] { return answers.size() == 2 && !ended; });
    EXPECT_THAT(answers, testing::ElementsAre("hello", "second"));
    EXPECT_FALSE(second);
}

TEST_F(HttpClientTest, GoesOnUnheardOnlyWhenAskedTo) {
    const auto fail = [](const auto&) { FAIL(); };
    m_client->send({.url = url("/slow")}, fail).end();
    m_client->send({.url = url("/slow"), .finishesUnheard = true}, fail).end();
    runUntil([&] { return m_slowAnswers > 0; });
    EXPECT_EQ(m_slowRequests, 1);

    const Subscription cut = m_client->send({.url = url("/slow")}, fail);
    DeviceLoop::instance().run(50ms);
    m_client.reset();
    EXPECT_FALSE(cut);
    DeviceLoop::instance().run(150ms);
}

} // namespace quintfell
