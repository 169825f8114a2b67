#include "core/events/promise.h"
#include "core/serialization/byte_reader.h"
#include "core/serialization/json.h"
#include "core/serialization/read_file.h"
#include "core/serialization/replace_file.h"
#include "core/text/bytes.h"
#include "platform/store/zip_archive.h"
#include "sandbox/web_service/zip_folder.h"
#include "tests/environment/environment_fixture.h"

#include <fstream>

namespace quintfell {

using LogonTest = EnvironmentFixture;

TEST_F(LogonTest, TheFirstStartLogsOnByTheDeviceAndTheSecondByItsTokenAsTheSamePlayer) {
    EXPECT_THAT(
        environment().makeReport(),
        StartsWith("REPORT:\nclientRootUrl=client/\nserverAddr=<null>\nlocales=en, google, android, mobile, common\n"));
    services().browser.deliverStartAddress();
    EXPECT_EQ(nextEvent(), "on");
    EXPECT_FALSE(environment().isLoggedIn());
    environment().startAutoLogon();
    ASSERT_EQ(nextEvent(), "on");

    const rules::Player player = m_sandbox.player();
    ASSERT_TRUE(environment().connectionParamsOrNull());
    EXPECT_EQ(environment().connectionParamsOrNull()->addr, InetAddr({"127.0.0.1", m_sandbox.host.port()}));
    EXPECT_EQ(environment().connectionParamsOrNull()->loginToken, player.keys.at("login"));
    EXPECT_THAT(environment().makeAbsoluteWebUrl("a.png"),
                testing::MatchesRegex("https://127.0.0.1:[0-9]+/client/a.png"));
    EXPECT_THAT(environment().botAvatars(), Not(IsEmpty()));
    EXPECT_EQ(m_run->playerInfo.getString("account_type"), "ddl");
    EXPECT_EQ(m_run->playerInfo.getString("ddl_id").size(), 32);
    EXPECT_EQ(m_web.calls[0].language, "en-GB");

    restart({{"TAG", "seven"}});
    services().browser.deliverStartAddress();
    EXPECT_EQ(nextEvent(), "on");
    EXPECT_EQ(awaitCall("getClientApi", 2)["rev"], "seven");
    EXPECT_EQ(m_web.callsOf("androidDeviceLogin").size(), 1);
    EXPECT_EQ(m_sandbox.player().id, player.id);

    awaitCall("notificationRegisterDevice");
    const std::string written = testing::PrintToString(m_log.take()) + environment().makeReport();
    for (const auto& [kind, secret] : player.keys)
        EXPECT_THAT(written, Not(HasSubstr(secret))) << kind;
}

TEST_F(LogonTest, TwoGamesThatStartAtOnceOnANewDeviceLogOnAsTheSame) {
    LocalStorage("player_info", m_folder.path() / "device").set("ddl_id", "of the other game");
    EXPECT_EQ(logOn(), "on");
    EXPECT_EQ(awaitCall("androidDeviceLogin")["device"], "of the other game");
}

TEST_F(LogonTest, EachFailureHasItsStatusAndAnotherTryGetsIn) {
    const auto reply = [](std::string_view user, std::string_view env = R"({"swfUrl": "//a/b"})") {
        return WebService::Mishap{
            .body = concat(R"({"result": "E_OK", "response": {"user": )", user, R"(, "env": )", env, "}}")};
    };
    const struct {
        std::string call;
        WebService::Mishap mishap;
        std::string outcome;
    } cases[] = {
        {"androidDeviceLogin", {.result = "E_MAINTENANCE"}, "E_MAINTENANCE"},
        {"androidDeviceLogin", {.result = "E_OK"}, "E_OK"},
        {"getClientApi", {.result = "E_NEED_UPDATE"}, "E_NEED_UPDATE"},
        {"getClientApi", {.result = "E_NEW"}, "E_ERROR"},
        {"getClientApi", {.result = "E_INVALID_TOKEN"}, "E_INVALID_TOKEN"},
        {"getClientApi", {.result = "E_OK", .status = 500}, "E_ERROR"},
        {"getClientApi", {.body = "<html>"}, "E_ERROR"},
        {"getClientApi", {.body = R"({"response": {}})"}, "E_ERROR"},
        {"getClientApi", {.body = "{", .cutsLine = true}, "E_ERROR"},
        {"getClientApi", reply(R"({"host": "h", "token": "secret"})"), "E_LOGON_ERROR"},
        {"getClientApi", reply(R"({"host": "h", "port": 0, "token": "secret"})"), "E_LOGON_ERROR"},
        {"getClientApi", reply(R"({"host": "h", "port": 1})"), "E_LOGON_ERROR"},
        {"getClientApi", reply(R"({"host": "h", "port": 1, "token": "secret"})", "{}"), "E_LOGON_ERROR"},
        {"getClientApi", reply(R"({"host": "h", "port": "12", "token": "secret"})"), "on"},
    };
    for (const auto& [call, mishap, outcome] : cases) {
        SCOPED_TRACE(mishap.result + mishap.body);
        m_web.mishaps = {{call, mishap}};
        EXPECT_EQ(logOn(), outcome);
        EXPECT_EQ(environment().isApiReady(), outcome == "on");
    }
    EXPECT_THAT(environment().makeReport(), HasSubstr("serverAddr=h:12\n"));
    EXPECT_THAT(m_log.take(), Not(Contains(HasSubstr("secret"))));
}

TEST_F(LogonTest, AKeptTokenThatIsRefusedIsReplacedOnceAsSoonAsTheDeviceHasItsIdentifier) {
    environment().localData().setClientApiToken("stale");
    services().deviceId.trouble.isSilent = true;
    int told = 0;
    Subscription waiting;
    environment().requestDeviceId(waiting, [&] { ++told; });
    environment().startInitialize();
    awaitCall("getClientApi");
    wait(1000);
    services().deviceId.trouble.isSilent = false;
    EXPECT_EQ(told, 0);
    EXPECT_THAT(m_web.callsOf("androidDeviceLogin"), IsEmpty());
    wait(1000);
    EXPECT_EQ(nextEvent(), "on");
    wait(1000);
    EXPECT_EQ(told, 1);
    EXPECT_EQ(awaitCall("androidDeviceLogin")["device"], m_run->playerInfo.getString("ddl_id"));
    EXPECT_EQ(environment().localData().getClientApiTokenOrNull(), m_sandbox.player().keys.at("api"));

    m_web.mishaps["getClientApi"] = {.result = "E_INVALID_TOKEN"};
    EXPECT_EQ(logOnAnew(), "E_INVALID_TOKEN");
    EXPECT_EQ(m_web.callsOf("androidDeviceLogin").size(), 2);
}

TEST_F(LogonTest, ASocialLogInMayFailBeCancelledOrComeBackByAnAddress) {
    environment().localData().setLogonType("facebook");
    services().social.trouble.logInError = "down";
    EXPECT_EQ(logOn(), "E_FACEBOOK");

    services().social.trouble = {};
    m_panel.answers = {"Cancel"};
    EXPECT_EQ(logOn(), "on");
    EXPECT_FALSE(environment().isLoggedIn());
    EXPECT_FALSE(environment().localData().getLogonTypeOrNull());

    services().browser.deliverStartAddress(concat(SocialNetwork::ANSWER_ADDRESS, "access_token=account-2"));
    EXPECT_EQ(nextEvent(), "on");
    EXPECT_EQ(m_sandbox.player().keys.at("social"), "account-2");
    EXPECT_EQ(environment().localData().getLogonTypeOrNull(), "facebook");

    m_panel.answers = {"Account 1"};
    environment().startFacebookLogon();
    EXPECT_EQ(nextEvent(), "on");
    EXPECT_EQ(m_sandbox.player().keys.at("social"), "account-1");
}

TEST_F(LogonTest, ASocialTokenThatIsRefusedIsSentOnlyOnce) {
    m_panel.answers = {"Account 1", "Account 2"};
    environment().localData().setLogonType("facebook");
    m_web.mishaps["facebookTokenLogin"] = {.result = "E_INVALID_TOKEN", .times = 1};
    EXPECT_EQ(logOn(), "E_INVALID_TOKEN");
    EXPECT_EQ(logOnAnew(), "on");
    EXPECT_EQ(m_panel.asked.size(), 2);
    EXPECT_EQ(m_sandbox.player().keys.at("social"), "account-2");
}

TEST_F(LogonTest, OnlyACallbackRepeatsTheLogOnAndRelogonForgetsIt) {
    ASSERT_EQ(logOn(), "on");
    services().browser.deliverStartAddress();
    EXPECT_EQ(nextEvent(), "on");
    services().browser.deliverStartAddress();
    services().browser.deliverStartAddress("other://callback?method=x");
    wait();
    EXPECT_THAT(m_events, IsEmpty());
    services().browser.deliverStartAddress("brasswick-quintfell://callback?method=utilRestartClient");
    EXPECT_EQ(nextEvent(), "on");
    EXPECT_EQ(m_web.callsOf("getClientApi").size(), 1);

    int changes = 0;
    const Subscription changed = environment().apiChanged().addObserver([&] { ++changes; });
    environment().relogon();
    EXPECT_EQ(nextEvent(), "web connect true");
    EXPECT_EQ(changes, 1);
    EXPECT_FALSE(environment().isApiReady() || environment().connectionParamsOrNull());
    EXPECT_EQ(environment().makeAbsoluteWebUrl("a"), "undefined");
    EXPECT_TRUE(environment().isLoggedIn());

    restart({{"CALLBACK_SCHEME", ""}});
    services().browser.deliverStartAddress();
    EXPECT_EQ(nextEvent(), "on");
    services().browser.deliverStartAddress("callback?method=x");
    wait();
    EXPECT_THAT(m_events, IsEmpty());
}

TEST_F(LogonTest, MethodsThatCanNotBeUsedAreReportedByNameAndTheOthersWork) {
    const Value descriptors = readJson(R"({
        "paymentHandleReceipt": {"type": "browser", "browser": {"url": "http://a/?secret", "target": "t"}},
        "utilRestartClient": {"type": "browser", "browser": {"url": "https://a/restart?secret", "target": "t"}},
        "utilRegisterEvent": {"type": "browser", "browser": {"url": "file:///bin/sh?secret", "target": "t"}},
        "utilSendWebReport": {"type": "browser", "browser": {"url": "http://a/?secret"}},
        "b": {"type": "http"}, "c": {"type": "function"}, "d": {"type": "pigeon"}})");
    m_web.methods.otherDescriptors = descriptors.map();
    ASSERT_EQ(logOn(), "on");
    EXPECT_THAT(m_reports.errors, ElementsAre(HasSubstr("API method\nb\n"), HasSubstr("\nc\n"), HasSubstr("\nd\n"),
                                              HasSubstr("\nutilSendWebReport\n")));
    EXPECT_THAT(m_reports.web,
                ElementsAre(StartsWith("API_DESCRIPTOR_ERROR\npaymentHandleReceipt action type mismatch")));
    EXPECT_FALSE(environment().canSendWebReport());
    EXPECT_TRUE(environment().canSendBackendReport() && environment().canSendGMAEvent());
    EXPECT_TRUE(environment().canReloadGame());

    environment().sendWebReport("dropped");
    environment().sendGMAEvent(AnalyticsEvent::custom("refused"));
    environment().reloadGame();
    environment().showAppStore();
    const std::string callback = R"({"callback":"brasswick-quintfell://callback?method=utilRestartClient"})";
    EXPECT_THAT(
        services().browser.opened.all(),
        ElementsAre("https://a/restart?secret&" + writeUrlVariables({{"data", callback}}), StartsWith("http://")));
    EXPECT_THAT(m_log.take(), Not(Contains(HasSubstr("secret"))));
}

TEST_F(LogonTest, RepliesThatNobodyWaitsForMaySayAnything) {
    ASSERT_EQ(logOn(), "on");
    for (const char* method : {"utilSendWebReport", "utilRegisterEvent"})
        m_web.mishaps[method] = {.body = "ok"};
    environment().sendWebReport("a");
    environment().sendGMAEvent(AnalyticsEvent::giftsSend(2));
    awaitCall("utilRegisterEvent");
    waitForReplies();
    EXPECT_THAT(m_reports.errors, IsEmpty());
}

TEST_F(LogonTest, ReportsArriveWholeAlsoWhenTheEnvironmentHasEnded) {
    ASSERT_EQ(logOn(), "on");
    const std::string text = "a+b & ü%\n" + std::string(30'000, 'x');
    environment().sendWebReport(text);
    environment().sendBackendReport("CONNECTED", "fine", {});
    environment().sendGMAEvent(AnalyticsEvent::giftsSend(2));
    m_run.reset();
    EXPECT_EQ(awaitCall("utilSendWebReport")["message"], text);
    EXPECT_EQ(writeJson(awaitCall("utilSendBackendUserReport")),
              R"({"address":"unknown","details":"fine","event":"CONNECTED"})");
    EXPECT_EQ(writeJson(awaitCall("utilRegisterEvent")), R"({"events":[{"eventId":"game:gifts:send","value":2}]})");
}

TEST_F(LogonTest, OnlyThePushTokenAfterTheLogOnIsSentAndRefusalsComeToAnEnd) {
    ASSERT_EQ(logOn(), "on");
    EXPECT_EQ(awaitCall("notificationRegisterDevice")["androidToken"].text().size(), 32);
    EXPECT_EQ(services().push.registrations(), 2);

    services().push.trouble.refuses = true;
    ASSERT_EQ(logOn(), "on");
    wait();
    EXPECT_EQ(services().push.registrations(), 4);
    services().push.trouble.isUnsupported = true;
    ASSERT_EQ(logOn(), "on");
    EXPECT_EQ(services().push.registrations(), 4);
    EXPECT_EQ(m_web.callsOf("notificationRegisterDevice").size(), 1);
}

TEST_F(LogonTest, OptionsNameAnotherGameServerAndStartTheAttributionAndTheStore) {
    LocalStorage local("game_server", m_folder.path());
    EXPECT_THROW(environment().connectionSettings(local), DataError);
    m_sandbox.connectionSettings().write(local);
    EXPECT_EQ(environment().connectionSettings(local).httpPort, m_sandbox.host.httpPort());
    EXPECT_THAT(services().attribution.all(), IsEmpty());

    restart({{"SERVER_PUBLIC_KEY", serverSide().key.modulus()},
             {"FRAME_CHECK_MASK", "0xF00DF00D"},
             {"ADJUST_APP_TOKEN", "secret"},
             {"GOOGLE_PLAY_KEY", "the billing key"}});
    EXPECT_EQ(services().store.billingKey(), "the billing key");
    const ConnectionSettings settings = environment().connectionSettings(local);
    EXPECT_EQ(settings.server.key.modulus(), serverSide().key.modulus());
    EXPECT_EQ(settings.server.frameCheckMask, 0xF00DF00D);
    EXPECT_EQ(settings.httpPort, 80);
    EXPECT_THAT(services().attribution.all(), ElementsAre("start production"));
}

TEST_F(LogonTest, TheExpansionGetsItsNameOnlyWhenItIsWhole) {
    restart({{"EXPANSION_URL", m_web.expansionUrl()}});
    ExpansionDownloader& expansion = services().expansion;
    const Subscription status =
        expansion.onStatus([&](auto state, auto) { m_events.emplace_back(ExpansionDownloader::stateText(state)); });
    const Subscription completed = expansion.completed().addObserver([&] { m_events.emplace_back("complete"); });
    const auto download = [&] {
        expansion.download();
        const std::string first = nextEvent();
        return first == "DOWNLOADING" ? nextEvent() : first;
    };
    expansion.require(12, 1);
    EXPECT_EQ(expansion.file().filename(), "main.0000012.com.brasswick.quintfell.obb");
    EXPECT_EQ(download(), "FAILED");
    expansion.require(12, 0);
    expansion.trouble.pauses = true;
    EXPECT_EQ(download(), "PAUSED_NETWORK_UNAVAILABLE");
    expansion.trouble = {};
    m_web.mishaps["expansion"] = {.body = "PK", .cutsLine = true, .times = 1};
    EXPECT_EQ(download(), "FAILED");
    EXPECT_FALSE(expansion.isPresent());

    m_web.mishaps["expansion"] = {.body = "PK", .times = 1};
    EXPECT_EQ(download(), "complete");
    EXPECT_THROW(ZipArchive(expansion.file()), DataError);
    EXPECT_EQ(download(), "complete");
    EXPECT_TRUE(expansion.isPresent());
    const ZipArchive archive(expansion.file());
    EXPECT_EQ(archive.read("timer.yaml"), readFile(CONTENT_FOLDER "/conf/timer.yaml"));
    EXPECT_FALSE(archive.read("Timer.yaml"));
    EXPECT_FALSE(archive.read("timer.yaml", 1));
}

TEST(Expansion, AnEntryThatIsDamagedAnywhereIsMissingOrWhole) {
    const TemporaryFolder files, work;
    const std::filesystem::path zip = work.path() / "main.obb";
    const std::string_view text = "purr, purr, purr";
    replaceFile(files.path() / "cat.txt", text);
    zipFolder(files.path(), zip);
    const std::string whole(textOf(readFile(zip)));

    for (std::size_t place = 0; place < whole.size(); ++place) {
        std::string bent = whole;
        bent[place] ^= 1;
        std::ofstream(zip, std::ios::binary) << bent;
        try {
            const std::optional<Value::Bytes> entry = ZipArchive(zip).read("cat.txt");
            EXPECT_TRUE(!entry || textOf(*entry) == text) << place;
        } catch (const DataError&) {
            EXPECT_GE(place, whole.find(text) + text.size()) << "a damaged entry has spoilt the archive";
        }
    }
}

class RemapTest : public EnvironmentFixture {
protected:
    void SetUp() override { ASSERT_EQ(logOn(), "on"); }

    Remapper& remapper() { return environment().remapper(); }

    void getReady(const std::string& account) {
        m_panel.answers = {account};
        remapper().initiateTransaction();
        ASSERT_EQ(nextEvent(), "remap ready");
    }

    std::string createTransaction() {
        std::string result;
        const auto promise = std::make_shared<Promise>([&](const std::string& given) { result = given; });
        remapper().createTransaction(promise);
        runUntil([&] { return !result.empty(); });
        return result;
    }
};

TEST_F(RemapTest, ThePlayerChoosesAProfileOnceAndLogsOnAsThatOne) {
    getReady("Account 2");
    EXPECT_TRUE(remapper().isReady());
    ASSERT_EQ(createTransaction(), "E_OK");
    EXPECT_FALSE(remapper().isReady());
    ASSERT_EQ(remapper().transactionAllProfiles().size(), 2);
    ASSERT_THAT(remapper().transactionValuableProfiles(), ElementsAre(&remapper().transactionAllProfiles()[1]));
    const EnvironmentUserInfo chosen = remapper().transactionAllProfiles()[1];

    for (const int index : {-1, 2, 1, 1})
        remapper().completeTransaction(index);
    EXPECT_EQ(nextEvent(), "remap complete");
    EXPECT_FALSE(remapper().hasOpenedTransaction() || environment().isLoggedIn());
    environment().relogon();
    EXPECT_EQ(nextEvent(), "web connect true");
    EXPECT_EQ(logOn(), "on");
    EXPECT_EQ(m_web.callsOf("remapCompleteTransaction").size(), 1);

    const rules::Player& player = m_sandbox.player();
    EXPECT_EQ(std::tuple(chosen.id, chosen.name, chosen.level, chosen.fish, chosen.coins),
              std::tuple(player.id, player.name, player.level(), player.held("fish"), player.held("coins")));
}

TEST_F(RemapTest, EveryOtherEndLeavesThePlayerAsTheyWere) {
    EXPECT_EQ(createTransaction(), "E_ERROR");
    EXPECT_EQ(nextEvent(), "remap error no_fb_token");
    m_panel.answers = {"Cancel"};
    remapper().initiateTransaction();
    EXPECT_EQ(nextEvent(), "remap canceled");
    services().social.trouble.logInError = "down";
    remapper().initiateTransaction();
    EXPECT_EQ(nextEvent(), "remap error facebook");
    services().social.trouble = {};

    getReady("Account 1");
    answerWith("remapCreateTransaction", R"({"transactionId": "t", "profiles": []})");
    EXPECT_EQ(createTransaction(), "E_ERROR");
    EXPECT_EQ(nextEvent(), "remap error api");
    EXPECT_THAT(m_reports.web, ElementsAre(StartsWith("RESPONSE_PARSE_ERROR\n[Remapper][createTransaction] {")));
    EXPECT_EQ(remapper().lastErrorOrNull(), "api");

    getReady("Account 1");
    m_web.mishaps = {{"remapCompleteTransaction", {.status = 503}}};
    ASSERT_EQ(createTransaction(), "E_OK");
    remapper().completeTransaction(0);
    EXPECT_EQ(nextEvent(), "remap error api");
    EXPECT_EQ(m_panel.asked.size(), 2); // the panel isn't asked again, because the token was kept

    getReady("Account 2");
    m_web.mishaps = {{"remapCreateTransaction", {.result = "E_FACEBOOK"}}};
    EXPECT_EQ(createTransaction(), "E_ERROR");
    EXPECT_EQ(nextEvent(), "remap error api");
    getReady("Account 2");
    EXPECT_EQ(m_panel.asked.size(), 3); // a refused token isn't kept
    EXPECT_TRUE(environment().isLoggedIn());
    remapper().cancel();
    EXPECT_FALSE(remapper().hasOpenedTransaction() || environment().localData().getIsGoingToRemap());
}

TEST_F(RemapTest, ALogInThatHasLeftTheGameIsTakenUpByTheNextStart) {
    services().social.trouble.answersByStartAddress = true;
    remapper().initiateTransaction();
    restart();
    services().browser.deliverStartAddress(concat(SocialNetwork::ANSWER_ADDRESS, "access_token=account-1"));
    EXPECT_THAT((std::array{nextEvent(), nextEvent()}), testing::UnorderedElementsAre("remap ready", "on"));
    EXPECT_TRUE(remapper().isReady());
    EXPECT_THAT(m_web.callsOf("facebookTokenLogin"), IsEmpty());
}

} // namespace quintfell
