#include "core/console/console_events.h"
#include "sandbox/sandbox.h"
#include "servermodel/users/user_dispatcher.h"
#include "tests/playthrough/frame/playthrough.h"
#include "world/world.h"

namespace quintfell {

class Remapping : public Playthrough {
protected:
    static constexpr const char* VETERAN = "Marlo Fernhollow"; // the player of the second account

    void link(const char* answer) {
        m_worldBefore = &world();
        tap(picture("ui_icon_settings"));
        step("settings");
        tap("Link");
        tap(answer);
    }

    // Waits for the new world and returns the player's name in it.
    std::string comeBack() {
        waitUntil("a new world", [&] { return World::current() && !m_worldBefore; });
        waitForGame();
        return world().users().me().fullName();
    }

    Ref<World> m_worldBefore;
};

TEST_F(Remapping, ANewAccountTakesTheHomeAlongWithoutAsking) {
    start();
    const std::string me = player().name;
    link("Cancel");
    pass(1s);
    EXPECT_TRUE(sandbox().web.callsOf("remapCreateTransaction").empty());

    link("Account 1");
    EXPECT_EQ(comeBack(), me);
    EXPECT_EQ(player().keys.at("social"), "account-1");
    see(containing("Your home is safe"));
    step("linked");
    tap("OK");
    see(Target("40").in("window_hud_home"));

    start();
    tap(picture("ui_icon_settings"));
    see("Linked");
    step("settings_afterwards");
    EXPECT_FALSE(sees("Link"));
}

TEST_F(Remapping, TheOnlyHomeWorthKeepingIsTakenWithoutAsking) {
    start();
    m_worldBefore = &world();
    EvConsoleCommand::post("remap");
    tap("Account 2");
    EXPECT_EQ(comeBack(), VETERAN);
    tap("OK");
    tap(picture("ui_icon_settings"));
    see("Linked");
}

TEST_F(Remapping, OfTwoGoodHomesThePlayerChoosesOne) {
    startGrown();
    link("Account 2");
    see(window("window_remap_selection"));
    step("selection");
    tap("Keep this home");
    back();
    pass(1s); // a window that is fading in isn't closed by a tap beside it
    tapAt({5, 300});
    tap(Target("Choose").near(VETERAN));
    step("chosen");
    tap("Keep this home");
    EXPECT_EQ(comeBack(), VETERAN);
}

TEST_F(Remapping, TheChoiceCountsOnlyTheHomesThatAreShown) {
    sandbox().web.mishaps["remapCreateTransaction"] = {.body = R"({"result": "E_OK", "response": {
        "transactionId": "t", "profiles": [{"profile": {"name": "Beginner", "additional": {"level": 1}}},
        {"profile": {"name": "Barnaby Quillfeather-Smythe", "additional": {"level": 40, "fish": 1234567}}},
        {"profile": {"additional": {"level": 2}}}, {"profile": {"name": "Third", "additional": {"level": 3}}},
        {"profile": {"name": "The grandest", "additional": {"level": 99}}}]}})"};
    sandbox().web.mishaps["remapCompleteTransaction"] = {.staysSilent = true};
    start();
    link("Account 1");
    tap(Target("Choose").near("A cat lover"));
    step("three_homes");
    tap(picture("ui_icon_next"));
    tap(Target("Choose").near("The grandest"));
    step("fourth_home");
    tap("Keep this home");
    pass(1s);
    EXPECT_EQ(sandbox().web.callsOf("remapCompleteTransaction").at(0)["selected"].number(), 4);
}

TEST_F(Remapping, TheGameWaitsForAServiceThatIsSlow) {
    sandbox().web.mishaps["remapCreateTransaction"] = {.staysSilent = true};
    start();
    link("Account 1");
    see(window("window_remap_transaction_sync"));
    step("waiting");
    EXPECT_FALSE(sees(containing("longer than usual")));
    see(containing("longer than usual"));
    step("waiting_long");
}

TEST_F(Remapping, ARefusalIsShownAsAnError) {
    sandbox().web.mishaps["remapCreateTransaction"] = {.result = "E_ERROR"};
    expectComplaint("[Remapper][createTransaction] E_ERROR");
    start();
    link("Account 1");
    see(window("window_error_simple"));
    step("refused");
}

} // namespace quintfell
