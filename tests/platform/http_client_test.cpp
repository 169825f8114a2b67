#include "core/text/concat.h"
#include "platform/loop/device_loop.h"
#include "platform/net/http_client.h"
#include "sandbox/serving_thread.h"
#include "tests/support/run_until.h"

#include <asio/io_context.hpp>
#include <asio/ip/tcp.hpp>
#include <gmock/gmock.h>

#include <atomic>
#include <thread>

namespace quintfell {

using namespace std::chrono_literals;

namespace {

std::string text(const HttpResponse& response) {
    return {response.body.begin(), response.body.end()};
}

class HttpClientTest : public testing::Test {
protected:
    HttpClientTest() : m_port(m_server.bind_to_any_port("127.0.0.1")) {
        m_server.Get("/hello", [](const auto&, auto& answer) { answer.set_content("hello", "text/plain"); });
        m_server.Post("/echo", [](const auto& request, auto& answer) {
            answer.set_content(request.get_header_value("X-Mark") + request.body, "text/plain");
        });
        m_server.Put("/put", [](const auto& request, auto& answer) { answer.set_content(request.body, "text/plain"); });
        m_server.Get("/moved", [](const auto&, auto& answer) { answer.set_redirect("/hello"); });
        m_server.Get("/astray", [](const auto&, auto& answer) { answer.set_redirect("file:///etc/hostname"); });
        m_server.Get("/slow", [this](const auto&, auto& answer) {
            std::this_thread::sleep_for(150ms);
            answer.set_content("slow", "text/plain");
            ++m_slowAnswers;
        });
        m_server.Get("/long",
                     [](const auto&, auto& answer) { answer.set_content(std::string(1 << 20, 'x'), "text/plain"); });
        m_serving.emplace(m_server);
    }

    ~HttpClientTest() override { m_client.reset(); } // the server waits for open connections

    std::string url(const std::string& path) const { return "http://127.0.0.1:" + std::to_string(m_port) + path; }

    HttpResponse answerTo(HttpRequest request) {
        std::optional<HttpResponse> answer;
        const Subscription pending =
            m_client->send(std::move(request), [&](const auto& response) { answer = response; });
        EXPECT_FALSE(answer);
        runUntil([&] { return answer.has_value(); });
        return answer.value_or(HttpResponse{});
    }

    std::atomic<int> m_slowAnswers = 0;
    std::optional<HttpClient> m_client{std::in_place};

private:
    httplib::Server m_server;
    int m_port;
    std::optional<ServingThread> m_serving;
};

} // namespace

TEST_F(HttpClientTest, SendsMethodHeadersAndBodyAndGivesStatusAndBodyBack) {
    EXPECT_EQ(text(answerTo({.url = url("/hello")})), "hello");
    EXPECT_EQ(text(answerTo({.url = url("/moved")})), "hello");
    EXPECT_EQ(answerTo({.url = url("/nowhere")}).status, 404);
    EXPECT_EQ(text(answerTo({.url = url("/put"), .method = "PUT", .body = {'a', 'b'}})), "ab");

    const Value::Bytes longBody(3 << 20, 'b');
    const HttpResponse echo = answerTo({.url = url("/echo"),
                                        .method = "POST",
                                        .headers = {"X-Mark: m", "Content-Type: application/octet-stream"},
                                        .body = longBody});
    EXPECT_EQ(echo.status, 200);
    EXPECT_TRUE(text(echo) == "m" + std::string(longBody.begin(), longBody.end()));
}

TEST_F(HttpClientTest, TellsWhyNoAnswerCame) {
    const HttpRequest requests[] = {
        {.url = "http://127.0.0.1:1/"},         {.url = "file:///etc/hostname"},          {.url = url("/astray")},
        {.url = url("/slow"), .timeout = 20ms}, {.url = url("/long"), .mostBytes = 1000},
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
            EXPECT_GT(received, lastReceived);
            EXPECT_EQ(total, 1 << 20);
            lastReceived = received;
        });
    runUntil([&] { return done; });
    EXPECT_EQ(lastReceived, 1 << 20);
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
    DeviceLoop::instance().run(50ms);
    EXPECT_EQ(m_slowAnswers, 0);
    m_client->send({.url = url("/slow"), .finishesUnheard = true}, fail).end();
    runUntil([&] { return m_slowAnswers == 1; });

    const Subscription cut = m_client->send({.url = url("/slow")}, fail);
    DeviceLoop::instance().run(50ms);
    m_client.reset();
    EXPECT_FALSE(cut);
    DeviceLoop::instance().run(150ms);
}

} // namespace quintfell
