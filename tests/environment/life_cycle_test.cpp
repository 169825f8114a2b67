#include "environment/environment_events.h"
#include "environment/life_cycle.h"
#include "environment/tracking/google_analytics_handler.h"
#include "environment/tracking/orvo.h"
#include "platform/loop/device_loop.h"
#include "platform/services/device_system.h"
#include "platform/services/publisher_sdk.h"
#include "platform/services/web_analytics.h"
#include "tests/environment/heard_reports.h"
#include "tests/environment/matchers.h"
#include "tests/support/fake_clock.h"
#include "tests/support/log.h"

namespace quintfell {

class LifeCycleTest : public testing::Test {
protected:
    void wait(std::int64_t milliseconds) {
        m_clock.advance(milliseconds);
        DeviceLoop::instance().run({});
    }

    FakeClock m_clock;
    Log m_log;
    DeviceSystem m_system;
    PublisherSdk m_sdk;
    LifeCycle m_life{m_system, m_sdk};
    std::vector<std::string> m_ends;
    Subscription m_exiting = m_life.exiting().addObserver([this] { m_ends.push_back("exiting"); });
    Subscription m_exit = m_system.onExit([this](int code) { m_ends.push_back(concat(code)); });
};

TEST_F(LifeCycleTest, TheGameEndsAfterFourMinutesInTheBackgroundAtAStretch) {
    EXPECT_TRUE(m_system.isKeptAwake());
    m_life.onActivate(false);
    EXPECT_FALSE(m_system.isKeptAwake());
    wait(239'000);
    m_life.onActivate(true);
    EXPECT_TRUE(m_system.isKeptAwake());
    m_life.onActivate(false);
    wait(239'999);
    m_life.onActivate(false);
    EXPECT_THAT(m_ends, IsEmpty());
    wait(1);
    EXPECT_THAT(m_ends, ElementsAre("exiting", "0"));
}

TEST_F(LifeCycleTest, AfterAnUncaughtErrorTheNextStepIntoTheBackgroundIsTheLast) {
    m_life.crashAfterSuspend();
    m_life.onActivate(true);
    EXPECT_THAT(m_ends, IsEmpty());
    m_life.onActivate(false);
    wait(240'000);
    EXPECT_THAT(m_ends, ElementsAre("-1"));
}

TEST_F(LifeCycleTest, OnlyTheBackKeyIsTakenWhateverThePublishersSdkMakesOfIt) {
    int presses = 0;
    const auto heard = EventsQueue::instance().subscribe<EvBackButtonPressed>([&](auto&) { ++presses; });
    EXPECT_TRUE(m_life.takeKeystroke({.keyCode = Key::BACK}));
    EXPECT_FALSE(m_life.takeKeystroke({.down = false, .keyCode = Key::BACK}));
    EXPECT_FALSE(m_life.takeKeystroke({.keyCode = Key::BACKSPACE}));
    EXPECT_THAT(m_sdk.calls.all(), ElementsAre("ffiInitOrvo()", "ffiOnBack()"));

    m_sdk.trouble.failingCalls = {"ffiOnBack", "ffiInitOrvo"};
    EXPECT_TRUE(m_life.takeKeystroke({.keyCode = Key::BACK}));
    EXPECT_TRUE(LifeCycle(m_system, m_sdk).takeKeystroke({.keyCode = Key::BACK}));
    EXPECT_THAT(m_log.take(), ElementsAre("W [Environment] Error initializing Orvo protocol."));
    EventsQueue::instance().processAll();
    EXPECT_EQ(presses, 3);
}

TEST(Orvo, TurnsStatusEventsIntoItsOwnAndKeepsTokensOutOfTheRecords) {
    PublisherSdk sdk;
    Orvo orvo(sdk);
    std::vector<std::string> events;
    const auto ads = orvo.onAdEvent([&](const OrvoAdEvent& ad) { events.push_back(ad.toString()); });
    const auto responses = orvo.onAppEventResponse([&](const OrvoAppEventResponseEvent& response) {
        events.push_back(concat(response.toString(), response.data()["level"].toText()));
    });
    sdk.status.call("AD_AVAILABLE", "moreApps");
    sdk.status.call("AD_FINISHED", R"({"type": "t", "network": "n", "reward": 5, "reason": "r"})");
    sdk.status.call("AD_FINISHED", "{");
    sdk.status.call("OTHER", "x");
    sdk.status.call("APP_EVENT_RESPONSE", R"({"level": 7})");
    EXPECT_THAT(events,
                ElementsAre(R"([OrvoAdEvent type="AD_AVAILABLE" adType="moreApps" adNetwork="" reward=null reason=""])",
                            R"([OrvoAdEvent type="AD_FINISHED" adType="t" adNetwork="n" reward=5 reason="r"])",
                            R"([OrvoAdEvent type="AD_FINISHED" adType="" adNetwork="" reward=null reason=""])",
                            R"([OrvoAppEventResponseEvent type="APP_EVENT_RESPONSE" data={"level": 7}]7)"));

    orvo.startFyber("app", "secret");
    orvo.trackOrvoAppEvent({"levelStart"});
    EXPECT_THAT(sdk.calls.all(),
                ElementsAre("ffiInitOrvo()", "ffiStartFyber(app)", "ffiTrackOrvoEvent(levelStart,{})"));
    EXPECT_THAT(sdk.debugOutput.all(), Not(Contains(HasSubstr("secret"))));
}

TEST(Orvo, AsksForAdvertisingByTheNamesThatTheSdkKnows) {
    PublisherSdk sdk;
    Orvo orvo(sdk);
    orvo.startDFP("unit");
    orvo.requestAd(OrvoAdNetwork::DFP, OrvoAdType::INTERSTITIAL, true);
    orvo.requestRewardVideo();
    orvo.playInterstitial();
    orvo.playMoreApps();
    orvo.playVideo();
    EXPECT_THAT(sdk.calls.all(),
                ElementsAre("ffiInitOrvo()", "ffiStartDFP(unit)", "ffiRequestAd(DFP,interstitial,true)",
                            "ffiRequestRewardVideo()", "ffiPlayInterstitial()", "ffiPlayMoreApps()", "ffiPlayVideo()"));

    sdk.trouble.failingCalls = {"ffiRequestMoreApps", "ffiPlayVideo"};
    EXPECT_NO_THROW(orvo.requestMoreApps());
    EXPECT_THROW(orvo.playVideo(), std::runtime_error);
}

TEST(GoogleAnalyticsHandler, SendsEachTimingOnceAndNothingWithoutATrackingId) {
    FakeClock clock;
    const auto track = [&](WebAnalytics& service, const std::string& id) {
        GoogleAnalyticsHandler tracker(service, id);
        tracker.trackScreen("LOADING");
        tracker.trackEventTAG("PLAYER", "");
        tracker.trackEventValue("PLAYER", "LOGGED_IN", 7);
        tracker.purchaseFailed("5");
        tracker.trackTimerStart("TIME");
        clock.advance(5);
        tracker.trackTimerStart("TIME");
        clock.advance(7);
        tracker.disable();
        tracker.trackScreen("GAME");
        tracker.trackTimerStop("TIME", "done");
        tracker.trackTimerStop("TIME", "again");
    };
    const auto hits =
        ElementsAre("screen LOADING", "event PLAYER LOGGED_IN 7", "event PURCHASE MARKET_PURCHASE_FAILED result_id=5",
                    "timing TIME 5 INTERRUPTED", "timing TIME 7 done");
    WebAnalytics service;
    track(service, "");
    EXPECT_THAT(service.hits["desktop"].all(), hits);
    service.defaultTrackingId.reset();
    track(service, "own");
    EXPECT_THAT(service.hits["own"].all(), hits);

    HeardReports reports;
    service.hits.clear();
    track(service, "");
    EXPECT_THAT(service.hits, IsEmpty());
    EXPECT_THAT(reports.errors, ElementsAre(HasSubstr("error getting default tracking id")));
}

} // namespace quintfell
