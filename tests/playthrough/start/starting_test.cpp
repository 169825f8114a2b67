#include "app/application.h"
#include "core/console/console_events.h"
#include "network/network_events.h"
#include "sandbox/sandbox.h"
#include "tests/playthrough/frame/playthrough.h"

namespace quintfell {

class Starting : public Playthrough {
protected:
    void expectFailedLogOn() {
        expectComplaint("[failLogon]");
        allowComplaint("onLogonFailed");
    }

    // Waits for a report of this event, and returns the details of the player's last one.
    std::string reported(std::string_view event) {
        std::string details;
        waitUntil("the report " + std::string(event), [&] {
            for (const Value& call : sandbox().web.callsOf("utilSendBackendUserReport"))
                if (call["event"].text() == event)
                    details = call["details"].text();
            return !details.empty();
        });
        return details;
    }

    void command(std::string_view line) {
        EvConsoleCommand::post(line);
        pass(1s);
    }
};

TEST_F(Starting, TheSecondStartFindsTheSamePlayer) {
    start();
    step("home");
    reported("PreloadOverlay");
    reported("CONNECTED");
    const std::uint64_t first = player().id;

    stopSandbox();
    startSandbox();
    start();
    EXPECT_EQ(player().id, first);
    EXPECT_TRUE(sandbox().web.callsOf("androidDeviceLogin").empty());
}

TEST_F(Starting, AGrownPlayerFindsTheGoodsAndReachesTheWholeHome) {
    arrange([](rules::Turn& turn) { turn.set("coins", 4321); });
    startGrown();
    see("4321");
    EXPECT_GT(player().level(), 1);

    const Target storage = widget(HomeItemType::debug_souls);
    const double before = placeOf(widget(HomeItemType::debug_incubator)).x;
    drag({500, 420}, {300, 420});
    pass(1s);
    EXPECT_LT(placeOf(widget(HomeItemType::debug_incubator)).x, before);
    tap(storage);
    see(Target("Upgrade").in("window_construction_menu").near(storage));
    step("menu");
}

TEST_F(Starting, WithoutTheWebServiceAnotherTryIsOffered) {
    expectFailedLogOn();
    stopSandbox();
    launch();
    see("Lost the thread");
    EXPECT_TRUE(wasLogged("[EnvironmentActionRequest][perform][0 ")) << "nobody learns why";
    step("no service");

    back();
    see("Leaving already?");
    step("asked");
    EXPECT_FALSE(sees("Lost the thread"));
    back();
    seeNo("Leaving already?");
    back();
    tap("Stay");

    startSandbox();
    tap("Try again");
    waitForGame();
}

TEST_F(Starting, WhileTheWebServiceIsSilentTheGameShowsThatItWaits) {
    start();
    sandbox().web.mishaps["getClientApi"] = {.staysSilent = true};
    application().environment().relogon();
    step("waiting");
    EXPECT_TRUE(wasLogged("[WebConnectOverlay][run]"));
    EXPECT_FALSE(sees(widget(HomeItemType::debug_cat)));
    see(picture("ui_sync_paw"));
}

TEST_F(Starting, TheWebServiceSaysWhyNobodyGetsIn) {
    const struct {
        const char* result;
        const char* title;
    } cases[] = {{"E_ERROR", "Lost the thread"}, {"E_MAINTENANCE", "Nap time"}, {"E_INVALID_TOKEN", "Welcome back"}};
    expectFailedLogOn();
    for (const auto& [result, title] : cases) {
        sandbox().web.mishaps["getClientApi"] = {.result = result};
        launch();
        see(title);
        step(result);
        sandbox().web.mishaps.clear();
        tap("Try again");
        waitForGame();
    }

    sandbox().web.mishaps["getClientApi"] = {.result = "E_NEED_UPDATE"};
    launch();
    step("E_NEED_UPDATE");
    tap("Update");
    EXPECT_EQ(application().phone().browser.opened.all().size(), 1u);
    back();
    tap("Leave");
    EXPECT_EQ(exitCode(), 0);
}

TEST_F(Starting, TheGameServerRefusesAToken) {
    expectComplaint("[Login failed]");
    launch();
    waitUntil("the log-on", [&] { return application().environment().connectionParamsOrNull(); });
    sandbox().arrange([](rules::Turn& turn) { turn.player.keys["login"] = "another"; });
    see("The door is stuck");
    step("refused");
    EXPECT_TRUE(reported("LOGIN_ERROR").starts_with("LoginOverlayError: #5 127.0.0.1:"));
    tap("Try again");
    waitForGame();
}

TEST_F(Starting, WithTheWireClosedTheGameGoesOverTheWeb) {
    allowComplaint("[Connection]");
    sandbox().host.closeWire();
    start();
    EXPECT_TRUE(wasLogged("[using next fallback:4]"));
    pass(2min);
    see(widget(HomeItemType::debug_incubator));
}

TEST_F(Starting, WhenNoWayLeadsToTheGameServerAnotherTryIsOffered) {
    allowComplaint("[Connection]");
    sandbox().host.server.refuses = true;
    launch();
    see("Lost the thread");
    EXPECT_TRUE(reported("LOGIN_ERROR").starts_with("LoginOverlayError: #1 "));
    sandbox().host.server.refuses = false;
    tap("Try again");
    waitForGame();
}

TEST_F(Starting, ADeveloperLogsInByHand) {
    start();
    postEvent<EvDisconnectRequested>();
    seeNo(widget(HomeItemType::debug_cat));

    command("r 1");
    EXPECT_TRUE(wasLogged("r needs the option QUICK_LOGIN_PREFIX"));
    bool established = false;
    const Subscription status = EventsQueue::instance().subscribe<EvConnectionStatus>(
        [&](EvConnectionStatus& event) { established = event.status == EvConnectionStatus::ESTABLISHED; });
    command(concat("connect 127.0.0.1:", sandbox().host.port()));
    command("register tom");
    EXPECT_TRUE(wasLogged("Usage: register login pass"));
    waitUntil("the session", [&] { return established; });
    command("register tom secret");
    waitForGame();
    EXPECT_NE(application().environment().localData().getPlayerIDOrNull(), concat(player().id));
}

} // namespace quintfell
