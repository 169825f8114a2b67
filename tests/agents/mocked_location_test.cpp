/*
 * Checks the scripts that take the server's place: their commands send item lists, wait for an
 * action of the player and call back. The fixture writes commands into a config, plays it and
 * counts the callbacks. An action goes directly to the mocker, and its answer travels through the
 * model into the world, where the tests read it from the stats.
 */
#include "agents/intro/mocked_location.h"
#include "agents/raid/raid_agents.h"
#include "servermodel/action_args.h"
#include "servermodel/server_model.h"
#include "tests/agents/home_stage.h"

namespace quintfell {

class MockedScripts : public HomeStage {
protected:
    void run(std::string_view commands) {
        describe("test_script", concat("commands: ", commands));
        mocker.playScript("test_script", [this] { ++callbacks; });
    }

    void act(std::int32_t itemId, std::vector<std::int32_t> args = {}) {
        mocker.applyAction({.itemId = itemId, .arg1 = 7, .args = std::move(args)});
    }

    int callbacks = 0;
    // Declared before the mocker, which is constructed with a reference to it. Its updates are
    // applied to the world directly.
    ServerModel model{7, homeAgents(*world), raidAgents(*world),
                      [this](const ModelUpdateInfo& update) { world->applyModelUpdate(update); }};
    MockedLocation mocker{*world, model};
};

TEST_F(MockedScripts, OnlyTheAwaitedActionIsAnsweredAndNeverWithinItsCall) {
    run(R"([{itemList: {update: [{name: purse, coins: {num: 100}}, {name: goal, mission: {}}]}},
            {waitForAction: {target: goal, forArgs: {coins: {earned: 1}}, update: [{name: purse, coins: {spent: ^arg1}}]}},
            {invokeCallback: 1, waitForAction: {target: purse}},
            {waitForAction: {target: purse}}])");
    // Named items get ids from -1 downwards in the order of the list: purse is -1 and goal is -2.
    // This action hits the purse while the goal is awaited, so it is only logged.
    act(-1);
    act(-2, {-1, -1, 55});
    // The action was accepted, but its answer comes with the next step. Until then the coins stay
    // at 100.
    EXPECT_EQ(stat("home/coins"), 100);
    play();
    EXPECT_EQ(stat("home/coins"), 95);
    EXPECT_EQ(callbacks, 0);
    // The callback belongs to a command that also waits, so it is still at 0 here and comes after
    // this action.
    act(-1);
    play();
    EXPECT_EQ(callbacks, 1);
    act(-1);
    // The action before this one ends the last wait. This one comes before the next step and finds
    // nothing that waits for it.
    act(-1);
    play();
    EXPECT_EQ(stat("home/coins"), 0);
    EXPECT_EQ(callbacks, 1);
    EXPECT_EQ(complaints(),
              (Lines{"W [MockedLocation] unexpected action target", "W [MockedLocation] no action desc found"}));
}

TEST_F(MockedScripts, AFaultIsAWarningAndTheScriptGoesOn) {
    const std::pair<const char*, const char*> faults[] = {
        {"{invokeCallback: 1}, {invokeCallback: 1}", "[MockedLocation] callback invocation dup"},
        {"{screen: none}", "[MockedLocation][addEnterScreen] unexpected screen: none"},
        {"{playMovie: test_menu}", "[MovieScreen][queueMovie] no scenes: test_menu"},
        {"{itemList: {update: [{coins: {}}, {name: kindless}]}}", "[MockedLocation] no item name specified for update"},
        {"{itemList: {update: [{name: a, fish: {}}]}}", "[StyledCurrencyMocker] no value found for: widgetStyle"},
        {"{itemList: {update: [{name: a, myCat: {species: dog}}]}}", "[MyCatMocker] unknown species: dog"},
        {"{itemList: {notifications: [{}, {theftSuccess: {name: a}}]}}", "[MockedLocation] can't find theft target: 0"},
    };
    for (const auto& [commands, warning] : faults) {
        callbacks = 0;
        run(concat("[", commands, "]"));
        EXPECT_EQ(complaints(), Lines{concat("W ", warning)});
        // The end of a script calls back unless a command has done so already. That gives 1 both
        // for two invokeCallback commands and for none.
        EXPECT_EQ(callbacks, 1) << commands;
    }

    mocker.notificationHandler()(MsgItems::ItemNotify());
    EXPECT_EQ(complaints(), Lines{"E [MockedNotificationHandler] callback not found: 0"});

    TestResources::pending("test_late_script");
    mocker.playScript("test_late_script", [this] { ++callbacks; });
    EXPECT_EQ(complaints(), Lines{"W [MockedLocation] script is not available: test_late_script"});
    mocker.close();
    run("[]");
    // Still the 1 of the last case above: neither the script that wasn't loaded nor the one played
    // after close() adds to it.
    EXPECT_EQ(callbacks, 1);
}

} // namespace quintfell
