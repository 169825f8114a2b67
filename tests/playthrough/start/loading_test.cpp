#include "app/application.h"
#include "display/root/root.h"
#include "environment/logon/remapper.h"
#include "platform/window/window.h"
#include "protocol/MsgItems.pb.h"
#include "sandbox/sandbox.h"
#include "tests/playthrough/frame/playthrough.h"
#include "tests/support/temporary_folder.h"

namespace quintfell {

class Loading : public Playthrough {
protected:
    void useExpansion() { nextLaunch().environment.options.set("USE_EXPANSION", "true"); }
};

TEST_F(Loading, ItWaitsForTheDeviceAndShowsTheWayToTheStores) {
    nextLaunch().userInfo = R"({"link": {"appstore": "https://example.org/a", "android": "file:///etc/passwd"}})";
    nextLaunch().preparePhone = [](PhoneServices& phone) { phone.deviceId.trouble.isSilent = true; };
    launch();
    pass(1min);
    see("Loading...");
    step("waiting");

    expectComplaint("[Browser]");
    tap(picture("boot_store_apps"));
    tap(picture("boot_store_play"));
    EXPECT_EQ(application().phone().browser.opened.all(), std::deque<std::string>{"https://example.org/a"});

    application().phone().deviceId.trouble.isSilent = false;
    waitForGame();
    EXPECT_FALSE(sees("Loading..."));
}

TEST_F(Loading, TheHouseIsShownUntilTheFirstItemsAreThere) {
    MsgItems::Initial items;
    GameSession* player = nullptr;
    sandbox().goBetween = [&](const google::protobuf::Message& message, GameSession& session) {
        if (const auto* initial = dynamic_cast<const MsgItems::Initial*>(&message)) {
            items = *initial;
            player = &session;
        } else {
            session.send(message);
        }
    };
    launch();
    waitUntil("the first items", [&] { return player != nullptr; });
    step("waiting", 15s);
    EXPECT_TRUE(sees(picture("ui_sync_paw")));
    back();
    see("Leaving already?");
    step("asked");
    EXPECT_FALSE(sees(picture("ui_sync_paw"))); // the window covers the wheel
    tap("Stay");
    player->send(items);
    waitForGame();
    EXPECT_FALSE(sees(picture("ui_sync_paw")));
}

TEST_F(Loading, AnErrorTakesTheLoadingScreenDownAndAnotherTryBringsItBack) {
    nextLaunch().preparePhone = [](PhoneServices& phone) { phone.deviceId.trouble.isSilent = true; };
    launch();
    see("Loading...");
    postEvent<EvRemapError>(EvRemapError::ERROR_FACEBOOK);
    see("No word from your account");
    step("no account");
    tap("Try again");
    see("Loading...");
    application().phone().deviceId.trouble.isSilent = false;
    waitForGame();
}

TEST_F(Loading, WithoutThePackIndexOrWithADamagedPackAnotherTryIsOffered) {
    const TemporaryFolder folder;
    const std::filesystem::path client = folder.path() / "client";
    nextLaunch().environment.clientRootUrl = client;
    expectComplaint("[loadIndex error");
    launch();
    see("Lost the thread");
    step("no index");

    using std::filesystem::copy_options;
    std::filesystem::copy(CLIENT_FOLDER, client, copy_options::recursive);
    for (const auto& file : std::filesystem::recursive_directory_iterator(client))
        if (file.path().stem() == "animations")
            std::filesystem::resize_file(file, 100);
    expectComplaint("[animations]");
    tap("Try again");
    waitUntil("the damaged pack", [&] { return wasLogged("E [ResPackAmf]"); });
    see("Lost the thread");

    std::filesystem::copy(CLIENT_FOLDER, client, copy_options::recursive | copy_options::overwrite_existing);
    holdFiles();
    tap("Try again");
    leaveApp();
    returnToApp();
    deliverFiles();
    waitForGame();
    step("home");
}

TEST_F(Loading, TheExpansionPausesFailsAndThenServesAllFiles) {
    nextLaunch().environment.clientRootUrl = "/nowhere";
    useExpansion();
    sandbox().web.mishaps["expansion"] = {.status = 500, .times = 1};
    nextLaunch().preparePhone = [](PhoneServices& phone) { phone.expansion.trouble.pauses = true; };
    expectComplaint("Loading pausedPAUSED_NETWORK_UNAVAILABLE");
    expectComplaint("Expansion loading failFAILED");
    launch();
    see("Waiting for a network connection");
    step("paused");

    application().phone().expansion.trouble.pauses = false;
    application().phone().expansion.download();
    tap("Try again");
    waitForGame();

    start();
    EXPECT_EQ(sandbox().web.callsOf("expansion").size(), 2u);
}

TEST_F(Loading, ABrokenExpansionIsPassedOver) {
    useExpansion();
    sandbox().web.mishaps["expansion"] = {.body = "no archive"};
    expectComplaint("[ExpansionOverlay][registerStorage]");
    start();
}

TEST_F(Loading, TheGameFitsTheWidthOfAnUprightWindow) {
    Window::instance().show({480, 800});
    start();
    step("upright");
    EXPECT_EQ(application().root().stageSize().width, 960);
}

TEST_F(Loading, ATinyScreenGetsOnlyAnApology) {
    Window::instance().show({310, 200});
    launch();
    see("Sorry, this game isn't compatible with your device.");
    step("apology");
    EXPECT_TRUE(sandbox().web.calls.empty());
}

} // namespace quintfell
