/*
 * Starts a sandbox and uses it from outside, through its web service and its game server, then
 * compares the answers with the state of the player. logOn() fetches the addresses of the methods,
 * which call() and sendReceipt() need, so a test logs on first, and again after restart().
 * WireClient opens a connection to the game server and gathers what arrives through the shared
 * event queue. Several tests break something on purpose, such as the answer, the line or the
 * folder of the players, and check what the player has in the end.
 */
#include "core/serialization/json.h"
#include "core/text/bytes.h"
#include "network/connection.h"
#include "platform/net/http_client.h"
#include "protocol/MsgClient.pb.h"
#include "protocol/MsgItems.pb.h"
#include "tests/support/fake_clock.h"
#include "tests/support/log.h"
#include "tests/support/run_until.h"
#include "tests/support/temporary_folder.h"
#include "tests/support/test_sandbox.h"

#include <fstream>

namespace quintfell {

namespace {

// Tests the sandbox like a client would use it, through real sockets.
class WebServiceTest : public testing::Test {
protected:
    // The callback writes to a local variable, so the subscription is kept in the same scope until
    // the waiting is over. If no answer has come by then, the result is an empty response.
    static HttpResponse fetch(HttpRequest request) {
        std::optional<HttpResponse> answer;
        const Subscription pending =
            HttpClient::instance().send(std::move(request), [&](const HttpResponse& response) { answer = response; });
        runUntil([&] { return answer.has_value(); });
        return answer.value_or(HttpResponse{});
    }

    static Value replyOf(const HttpResponse& response) { return readJson(textOf(response.body)); }
    static std::string dataOf(const ValueMap& parameters) {
        return writeUrlVariables({{"data", writeJson(parameters)}});
    }

    Value command(const ValueMap& parameters) {
        return replyOf(fetch({.url = sandbox->web.connectUrl() + "?" + dataOf(parameters)}));
    }

    // Logs on in two steps: the login gives a clientApiToken, and getClientApi trades it for the
    // user and the addresses of the methods. They are kept in m_api, which urlOf() reads.
    Value logOnWith(const ValueMap& login) {
        m_api = command({{"cmd", "getClientApi"}, {"token", command(login).at("response.clientApiToken")}})["response"];
        return m_api;
    }

    Value logOn(const char* device = "phone") { return logOnWith({{"cmd", "androidDeviceLogin"}, {"device", device}}); }
    Value logOnSocially(const char* token) { return logOnWith({{"cmd", "facebookTokenLogin"}, {"token", token}}); }

    std::string urlOf(const char* method) const { return m_api["api"][method].at("method.http.url").text(); }

    // The address of a method already has a query, so the parameters are joined with an ampersand.
    Value call(const char* method, const ValueMap& parameters = {}) {
        return replyOf(fetch({.url = urlOf(method) + "&" + dataOf(parameters)}));
    }

    HttpResponse sendReceipt(const char* id, const char* productId) {
        // The receipt is JSON inside JSON: it is written as a text first and then becomes a
        // parameter.
        const std::string form = dataOf({{"receipt", writeJson(ValueMap{{"id", id}, {"productId", productId}})}});
        // Where no answer is expected, one second is enough to wait.
        return fetch({.url = urlOf("paymentHandleReceipt"),
                      .method = "POST",
                      .body = {form.begin(), form.end()},
                      .timeout = std::chrono::seconds(isSilenceExpected ? 1 : 60)});
    }

    void restart() {
        // The old sandbox must be gone before testSetup() runs; emplace() alone would evaluate its
        // argument first.
        sandbox.reset();
        sandbox.emplace(testSetup(folder.path()));
    }

    // Declared before the sandbox, which needs the path and is destroyed first.
    TemporaryFolder folder;
    std::optional<Sandbox> sandbox{testSetup(folder.path())};
    bool isSilenceExpected = false;

private:
    Value m_api;
};

// A connection to the game server that keeps the messages it receives.
class WireClient {
public:
    WireClient(const Sandbox& sandbox, int fallbackDepth) : m_connection(sandbox.connectionSettings()) {
        // The subscriptions are members and so already exist when the request is posted, which
        // means that no status is missed.
        post(EvConnectionRequested({"127.0.0.1", sandbox.host.port()}, fallbackDepth));
        runUntil([&] { return status.has_value(); });
    }

    static void post(auto event) { postEvent<decltype(event)>(std::move(event)); }

    template <class Message>
    const Message* last() const {
        for (auto message = heard.rbegin(); message != heard.rend(); ++message)
            if (const auto* found = dynamic_cast<const Message*>(message->get()))
                return found;
        return nullptr;
    }

    // Returns the id from the reply, which is 0 when the token is refused.
    std::uint64_t logIn(const Value& token) {
        // An older reply would end the wait at once.
        heard.clear();
        MsgClient::LoginByToken login;
        login.set_token(token.text());
        post(EvSendNetworkMessage(login));
        runUntil([&] { return last<MsgClient::LoginReply>() != nullptr; });
        return last<MsgClient::LoginReply>()->id();
    }

    std::optional<EvConnectionStatus::Status> status;
    std::vector<MessagePtr> heard;

private:
    Connection m_connection;
    // The event queue is shared, and these subscriptions don't tell connections apart, so there
    // should be one client at a time.
    Subscription m_status =
        EventsQueue::instance().subscribe<EvConnectionStatus>([this](const auto& event) { status = event.status; });
    Subscription m_message = EventsQueue::instance().subscribe<EvNetworkMessage>(
        [this](const auto& event) { heard.push_back(event.message); });
};

} // namespace

TEST_F(WebServiceTest, ADeviceIsTheSamePlayerAfterARestartAndNoOtherIs) {
    const Value first = logOn();
    EXPECT_EQ(first.at("user.port"), Value(sandbox->host.port()));
    EXPECT_EQ(first.at("user.profile.additional.level"), Value(1));
    EXPECT_TRUE(first.at("env.swfUrl").text().starts_with("//127.0.0.1:"));
    restart();
    EXPECT_EQ(logOn().at("user.idHex"), first.at("user.idHex"));
    EXPECT_NE(logOn("tablet").at("user.idHex"), first.at("user.idHex"));

    // The token for the game server is not accepted in place of the clientApiToken.
    EXPECT_EQ(command({{"cmd", "getClientApi"}, {"token", first.at("user.token")}})["result"].text(),
              "E_INVALID_TOKEN");
    EXPECT_EQ(command({{"cmd", "androidDeviceLogin"}})["result"].text(), "E_ERROR");
    // %7B is a lone opening brace, so the JSON can't be read.
    EXPECT_EQ(replyOf(fetch({.url = sandbox->web.connectUrl() + "?data=%7B"}))["result"].text(), "E_ERROR");
    EXPECT_EQ(replyOf(fetch({.url = urlOf("paymentGetDescription") + "0"}))["result"].text(), "E_ERROR");
}

TEST_F(WebServiceTest, AnswersThePlayerButNoWebPage) {
    const auto statusWith = [&](const char* header) {
        return fetch({.url = sandbox->host.web.url("/store"), .headers = {header}}).status;
    };
    EXPECT_EQ(statusWith("Sec-Fetch-Site: none"), 200) << "as when the game opens the address in a browser";
    for (const char* header : {"Sec-Fetch-Site: cross-site", "Sec-Fetch-Site: same-site", "Host: example.com:14080"})
        EXPECT_EQ(statusWith(header), 403) << header;
}

TEST_F(WebServiceTest, APurchaseIsCreditedOnceWhateverBecomesOfTheAnswer) {
    const WebService::Mishap mishaps[] = {{.result = "E_ERROR"}, {.body = "<html>"}, {},
                                          {.status = 503},       {.cutsLine = true}, {.staysSilent = true}};
    logOn();
    int purchases = 0;
    for (WebService::Mishap mishap : mishaps) {
        // With afterWork the purchase is booked before the answer goes wrong, so the second
        // attempt must find it processed. Without it the second attempt does the work. Either way
        // the player ends up with 275 more coins.
        for (const bool afterWork : {false, true}) {
            const std::string id = concat("purchase", ++purchases);
            const int coins = sandbox->player().held("coins");
            mishap.afterWork = afterWork;
            sandbox->web.mishaps["paymentHandleReceipt"] = mishap;
            isSilenceExpected = mishap.staysSilent;
            const HttpResponse lost = sendReceipt(id.c_str(), "coins_medium");
            // A cut line and silence both leave the client with status 0.
            EXPECT_EQ(lost.status, mishap.cutsLine || mishap.staysSilent ? 0 : mishap.status) << id;
            EXPECT_EQ(textOf(lost.body), mishap.result.empty() ? mishap.body : R"({"result":"E_ERROR"})") << id;

            isSilenceExpected = false;
            // The new sandbox has no mishaps set and must know an earlier purchase from the
            // folder.
            restart();
            logOn();
            const Value again = replyOf(sendReceipt(id.c_str(), "coins_medium"));
            EXPECT_EQ(again["result"].text(), "E_OK") << id;
            EXPECT_EQ(again.at("response.alreadyProcessed"), Value(afterWork)) << id;
            EXPECT_EQ(sandbox->player().held("coins"), coins + 275) << id;
        }
    }
    // The receipt is remembered beyond the player who sent it first.
    logOn("thief");
    EXPECT_TRUE(replyOf(sendReceipt("purchase1", "coins_medium")).at("response.alreadyProcessed").boolean());
    EXPECT_EQ(replyOf(sendReceipt("new", "no such thing"))["result"].text(), "E_ERROR");
}

TEST_F(WebServiceTest, APurchaseThatCannotBeSavedIsNotConfirmed) {
    logOn();
    const int coins = sandbox->player().held("coins");
    std::filesystem::remove_all(folder.path() / "players");
    const Log log;
    EXPECT_EQ(sendReceipt("1", "coins_small").status, 500);
    EXPECT_EQ(sandbox->player().held("coins"), coins);
}

TEST_F(WebServiceTest, EveryProductCanBeBought) {
    logOn();
    const Value products = call("paymentGetDescription").at("response.products");
    ASSERT_FALSE(products.list().empty());
    for (const Value& product : products.list()) {
        const int coins = sandbox->player().held("coins");
        sendReceipt(product["id"].text().c_str(), product["id"].text().c_str());
        EXPECT_EQ(sandbox->player().home.the(rules::Type::debug_purchaseOffers).num2,
                  product.at("content.coins.base").number());
        if (product["group"].text() != "coins")
            continue; // other products come with a bonus or arrive later
        EXPECT_EQ(sandbox->player().held("coins") - coins,
                  product.at("content.coins.base").number() + product.at("content.coins.extra").number());
    }
}

TEST_F(WebServiceTest, ARemapGivesTheAccountTheChosenProfile) {
    // Each case names the account, how many profiles it offers and which one is chosen.
    for (const auto& [account, profiles, selected] :
         {std::tuple{"account-1", 1, 0}, {"account-2", 2, 1}, {"account-2", 2, 0}}) {
        // Each case uses its own device, such as account-21 and account-20 for the same account.
        logOn(concat(account, selected).c_str());
        const Value remap = call("remapCreateTransaction", {{"facebookToken", account}})["response"];
        ASSERT_EQ(remap["profiles"].list().size(), profiles);
        const auto complete = [&](int index) {
            return call("remapCompleteTransaction",
                        {{"transactionId", remap["transactionId"]}, {"selected", index}})["result"]
                .text();
        };
        // The index one past the end is refused, but the transaction stays open for a valid
        // choice, which then uses it up.
        EXPECT_EQ(complete(profiles), "E_ERROR");
        EXPECT_EQ(complete(selected), "E_OK");
        EXPECT_EQ(complete(selected), "E_ERROR");
        const Value user = logOnSocially(account)["user"];
        EXPECT_EQ(user["idHex"], remap["profiles"].list()[selected]["idHex"]);
        EXPECT_EQ(user.at("profile.additional.level").number() >= 2, selected == 1);
    }
}

TEST_F(WebServiceTest, NamesRecipientsAndTellsStories) {
    sandbox->game.surprises = {rules::Surprise::GIFTS};
    logOn();
    for (const char* request : {"gift", "default"}) {
        const Value recipients =
            call("invitationGetRequestRecipients", {{"request", request}}).at("response.recipients");
        ASSERT_FALSE(recipients.list().empty());
        EXPECT_EQ(recipients.list()[0]["gameIdHex"].isText(), request == std::string("gift"));
    }
    const Value::List place{ValueMap{{"name", "{place}"}, {"value", "3"}}};
    const Value story = call("sharingGetDescription", {{"id", "cup"}, {"substitution", place}});
    EXPECT_TRUE(story.at("response.text").text().find(" 3rd ") != std::string::npos);
    EXPECT_EQ(call("sharingGetDescription", {{"id", "nothing"}})["result"].text(), "E_ERROR");

    // An unchanged lastId shows that no item was added at home.
    const std::int32_t lastId = sandbox->player().home.lastId;
    EXPECT_EQ(replyOf(fetch({.url = urlOf("invitationCompleteRequest") + "&data=%7B"}))["result"].text(), "E_ERROR");
    EXPECT_EQ(sandbox->player().home.lastId, lastId) << "nobody is thanked for an unreadable request";
}

TEST_F(WebServiceTest, ATestSeesLongReportsAndChangesTheMethods) {
    // Must be set before logging on, as the methods are part of that answer. An empty value
    // removes a method, and a map gives it another description.
    sandbox->web.methods.otherDescriptors = {{"utilRegisterEvent", {}},
                                             {"utilRestartClient", ValueMap{{"type", "browser"}}}};
    // Strikes once, so that the second call succeeds.
    sandbox->web.mishaps["utilSendWebReport"] = {.result = "E_MAINTENANCE", .times = 1};
    const Value api = logOn()["api"];
    EXPECT_FALSE(api.map().contains("utilRegisterEvent"));
    EXPECT_EQ(api.at("utilRestartClient.method.type").text(), "browser");

    const Log log;
    // JSON doubles each of the 100,000 quotes, so the report exceeds 200,000 characters. The plus
    // and the ampersand would be misread if they were sent unencoded.
    const ValueMap report{{"message", "1+1 & " + std::string(100'000, '"')}};
    EXPECT_EQ(call("utilSendWebReport", report)["result"].text(), "E_MAINTENANCE");
    EXPECT_EQ(call("utilSendWebReport", report)["result"].text(), "E_OK");
    EXPECT_TRUE(sandbox->web.callsOf("utilSendWebReport") == std::vector<Value>(2, report));
}

TEST_F(WebServiceTest, ServesAvatarsAndTheExpansion) {
    EXPECT_TRUE(textOf(fetch({.url = logOn().at("user.profile.avatar").text()}).body).starts_with("\x89PNG"));
    EXPECT_EQ(fetch({.url = sandbox->web.expansionUrl()}).status, 404);

    Sandbox::Setup setup = testSetup(folder.path());
    setup.clientFolder = folder.path() / "client";
    std::filesystem::create_directories(setup.clientFolder / "packs");
    // The temporary stream closes at the end of the statement, so the file is complete before the
    // sandbox starts.
    std::ofstream(setup.clientFolder / "packs/a.txt") << "meow";
    sandbox.emplace(setup);
    const HttpResponse zip = fetch({.url = sandbox->web.expansionUrl()});
    EXPECT_TRUE(textOf(zip.body).starts_with("PK"));
    // A zip keeps file names uncompressed, so the name can be searched for.
    EXPECT_NE(textOf(zip.body).find("packs/a.txt"), std::string::npos);
}

TEST_F(WebServiceTest, SaysWhichPortIsTaken) {
    Sandbox::Setup setup = testSetup(folder.path());
    setup.webPort = sandbox->host.httpPort();
    try {
        // Must throw, because the running sandbox holds the port; otherwise FAIL() ends the test.
        const Sandbox second(setup);
        FAIL();
    } catch (const std::system_error& error) {
        EXPECT_TRUE(std::string(error.what()).starts_with(concat("can't listen on port ", setup.webPort)));
    }
}

TEST_F(WebServiceTest, TheGameServerTakesOnlyItsTokensAndIsReachedWithTheWireClosed) {
    constexpr int BY_HTTP = 4;
    const Value token = logOn().at("user.token");
    sandbox->host.closeWire();
    const Log log;
    EXPECT_EQ(WireClient(*sandbox, 0).status, EvConnectionStatus::ERROR);

    // The wire is still closed in the first pass, so the client has to get through by HTTP. It is
    // opened at the end of that pass for the client without a fallback.
    for (const int way : {BY_HTTP, 0}) {
        WireClient client(*sandbox, way);
        // The refused tokens must not spoil the connection, as the valid one follows on it.
        EXPECT_EQ(client.logIn("made up"), 0);
        EXPECT_EQ(client.logIn(sandbox->player().keys.at("api")), 0);
        EXPECT_EQ(client.logIn(token), sandbox->player().id);
        sandbox->host.openWire();
    }
    EXPECT_TRUE(sandbox->host.server.session(1).isOver());
}

TEST_F(WebServiceTest, ATestTurnsTheClockAndKnowsWhenAllIsQuiet) {
    FakeClock clock;
    sandbox->arrange([](rules::Turn& turn) { turn.set("energy", 8); });
    WireClient client(*sandbox, 0);
    client.logIn(logOn().at("user.token"));
    // Advances the clock and delivers messages until nothing is left to do. Returns the energy
    // from the newest item list, or 0 if there is none or it doesn't mention energy.
    const auto energyAfter = [&](int seconds) {
        clock.advance(seconds * 1000);
        while (sandbox->catchUp())
            EventsQueue::instance().processAll();
        if (const auto* list = client.last<MsgItems::ItemList>())
            for (const MsgItems::Item& item : list->changed())
                if (HomeItemType{item.type()} == HomeItemType::debug_energy)
                    return item.num1();
        return 0;
    };
    // One energy comes after 30 seconds, not a second earlier.
    EXPECT_EQ(energyAfter(29), 0);
    EXPECT_EQ(energyAfter(1), 9);

    // What is due while the line is broken and the players can't be saved arrives later.
    const Log log;
    std::filesystem::rename(folder.path() / "players", folder.path() / "away");
    sandbox->host.server.cutLines();
    // The tenth energy falls due 30 seconds after the ninth, and so within this gap.
    clock.advance(30'000);
    sandbox->catchUp();
    std::filesystem::rename(folder.path() / "away", folder.path() / "players");
    clock.advance(10'000);
    // No more time passes here; the wait is for the reconnected client to get the list.
    runUntil([&] { return energyAfter(0) == 10; });
    EXPECT_EQ(client.status, EvConnectionStatus::ESTABLISHED);
}

} // namespace quintfell
