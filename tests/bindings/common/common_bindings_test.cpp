/*
 * Checks the answers that links give and the effects that actions have for quests, timed
 * processes, users, movies, hints, focus and exit. A test describes the styles and texts it needs,
 * feeds server data into the world, and then compares link answers and the lines returned by run
 * with expected text. Those lines mix warnings, errors and commands sent to the server, so an
 * empty list means that an action did nothing that can be seen there. Reading the log or an update
 * count also clears it, which makes the order of the checks matter.
 */
#include "game/game_process_list.h"
#include "game/home/home_globals.h"
#include "protocol/MsgClient.pb.h"
#include "servermodel/home/quest.h"
#include "servermodel/item_timer.h"
#include "tests/bindings/world_stage.h"
#include "world/hint/hints_manager.h"
#include "world/movie/movie_screen.h"
#include "world/view.h"

namespace quintfell {
namespace {

class CommonBindings : public WorldStage {
protected:
    // The base is built before exits gets its 0, so the callback may only be stored during
    // construction. A call made from inside the base constructor would be overwritten by that
    // initializer.
    CommonBindings() : WorldStage({.exitApp = [this] { ++exits; }}) {}

    int exits = 0;
};

TEST_F(CommonBindings, AQuestShowsItsGoalAndItsRewards) {
    // With no quest yet the link hides, a parameter has an empty answer, and claiming logs a
    // warning instead of sending a command.
    expectAnswers("link/questreward", {{"", "hide"}, {"parameter: isMulti", ""}});
    EXPECT_EQ(run("{type: action/quest, action: claimReward}"), Lines{"W [QuestAction] quest not found"});

    describe("quest_style", R"({goalText: quest_goal, goalIcon: goal, name: quest_name, description: quest_about,
        congratulation: quest_end})");
    // Each {0} is filled with the total, num2, and not with the progress, num1. With num2 at 5
    // both places in the goal are replaced, giving 'Cure 5, all 5'.
    TestResources::text("quest_goal", "Cure {0}, all {0}");
    TestResources::text("quest_name", "Healer");
    TestResources::text("quest_about", "{0} are ill");
    TestResources::text("quest_end", "All {0} are well");
    // Rewards are numbered by the digit that ends their field names: index 0 is 1 of type 1, index
    // 1 is -3 of type 2 and index 2 is 12 of type 2. The negative amount is there for the sign and
    // color checks.
    const auto quest = items.make<Quest>(R"({id: 4, num1: 3, num2: 5, bit: true, rewardType0: 1, rewardNum0: 1,
        rewardType1: 2, rewardNum1: -3, rewardType2: 2, rewardNum2: 12})",
                                         "{style: quest_style}", home.stylesLib());
    home.updateQuest(*quest);
    expectAnswers("link/quest", {{"parameter: actionsPerformed", "3"},
                                 {"parameter: actionsTotal", "5"},
                                 {"parameter: actionsStat", "'3/5'"},
                                 {"parameter: name", "'Healer'"},
                                 {"parameter: description", "'5 are ill'"},
                                 {"parameter: congratulation", "'All 5 are well'"},
                                 {"parameter: goalText", "'Cure 5, all 5'"},
                                 {"parameter: goalIcon", "'goal'"},
                                 {"parameter: imageUrl", "'undefined'"},
                                 {"parameter: isNew", "show"},
                                 {"parameter: isCompleted", "hide"}});
    // This comes from asking for imageUrl above, as no web base URL is configured here. Taking it
    // now keeps it out of later comparisons.
    EXPECT_EQ(complaints(), Lines{"E [Environment][makeAbsoluteWebUrl] webBaseUrl undefined"});
    // The sign of the amount picks the color: index 0 holds 1 and gets color 5, index 1 holds -3
    // and gets color 6. A delta always carries its sign, so 12 becomes '+12'. For isMulti an
    // amount of 1 hides and 12 shows.
    expectAnswers("link/questreward, positiveColor: 5, negativeColor: 6", {{"index: 2", "show"},
                                                                           {"index: 3", "hide"},
                                                                           {"index: -1", "hide"},
                                                                           {"parameter: icon40, index: 1", "'small2'"},
                                                                           {"parameter: icon56, index: 1", "'icon2'"},
                                                                           {"parameter: icon80, index: 1", "'large2'"},
                                                                           {"parameter: name, index: 1", "'name2'"},
                                                                           {"parameter: description", "'about1'"},
                                                                           {"parameter: num, index: 2", "12"},
                                                                           {"parameter: asDelta, index: 1", "'-3'"},
                                                                           {"parameter: asDelta, index: 2", "'+12'"},
                                                                           {"parameter: color", "color:5"},
                                                                           {"parameter: color, index: 1", "color:6"},
                                                                           {"parameter: isMulti", "hide"},
                                                                           {"parameter: isMulti, index: 2", "show"}});
    // Both commands name item 4 and differ in the choice. The claim goes out with the quest at 3
    // of 5, so completion is not a condition of this action.
    EXPECT_EQ(run("{type: action/quest, action: markAsSeen}, {type: action/quest, action: claimReward}"),
              (Lines{"who: 7 item: 4 choice: 11", "who: 7 item: 4 choice: 2"}));
}

TEST_F(CommonBindings, OnlyThePriceOfAWaitIsAskedAgainAsTimePasses) {
    // Both links are watched before the process exists, so that its arrival counts as an update.
    LinkAnswers price("{type: link/process, name: wait, parameter: boostPriceCoins}");
    LinkAnswers timer("{type: link/process, name: wait, parameter: timer}");
    const char* boost = "{type: action/boostprocess, name: wait}";
    EXPECT_EQ(run(boost), Lines{"W [BoostProcess] no process found: wait"});

    // Without the pair of boost functions the process has a timer but cannot be boosted, hence the
    // different warning below.
    world.gameProcesses().update("wait", ItemTimer{900, 400});
    frames();
    EXPECT_EQ(timer.updates(), 1);
    EXPECT_EQ(timer.ask(), "timer:400..900");
    EXPECT_EQ(run(boost), Lines{"W [BoostProcess] can't boost: wait"});

    // Throws away the updates counted so far, so that the next count covers the 35 frames alone.
    // The price comes from a function that can change its result at any time and must be polled,
    // while the timer stays at 0 updates.
    price.updates();
    frames(35);
    EXPECT_GT(price.updates(), 0);
    EXPECT_EQ(timer.updates(), 0);

    const char* wait = "link/process, name: wait";
    expectAnswers(wait, {{"parameter: hasName", "hide"}, {"parameter: name", "''"}, {"parameter: canBoost", "hide"}});
    // Updating under the same key replaces the process. The first function supplies the price of
    // 4, and the last argument supplies the name that was empty before.
    world.gameProcesses().update("wait", ItemTimer{900, 400}, {[] { return 4; }, [] {}}, "wait_name");
    expectAnswers(wait, {{"parameter: hasName", "show"},
                         {"parameter: name", "'wait_name'"},
                         {"parameter: canBoost", "show"},
                         {"parameter: boostPriceCoins", "4"}});

    expectAnswers("link/process", {{"", "hide"}});
    EXPECT_EQ(complaints(), Lines{"W [UILinkGameProcess] no name found"});
}

TEST_F(CommonBindings, APlayerIsShownOnceTheServerHasToldOfThem) {
    // The answers below come from link/me, which stands for user 7. No info about user 1 is ever
    // given.
    const char* me = "link/user, userLinks: [{type: link/me}, {type: link/value, int: 1}]";
    LinkAnswers name(concat("{type: ", me, ", parameter: fullname}"));
    expectAnswers(me, {{"", "hide"}, {"parameter: isMe", ""}});

    users.applyUserInfo(*testMessage<MsgClient::UserInfo>(
        "{userId: 7, name: Robin, avatar: face, additional: [{id: level, num: [6]}]}"));
    frames();
    EXPECT_EQ(name.updates(), 1);
    EXPECT_EQ(name.ask(), "'Robin'");
    // A yes or no answer picks from the variants by position, no first and yes second. The player
    // is user 7, so isMe gives 'mine' and still shows.
    expectAnswers(me, {{"", "show"},
                       {"parameter: avatar", "'face'"},
                       {"parameter: level", "6"},
                       {"parameter: isMe, variants: [{string: other}, {string: mine}]", "'mine' show"}});
    expectAnswers("link/user", {{"", "hide"}});
}

TEST_F(CommonBindings, AMovieTellsItsSubtitlesAndGoesOnByAButton) {
    describe("test_movie", "scenes: [{subtitle: one}, {subtitle: two}]");
    MovieScreen& movie = world.view().movie();
    expectAnswers("link/movie", {{"parameter: isIdle", "show"}, {"parameter: subtitle", "''"}});
    // A queued movie starts only after the screen is active and has ticked. That one tick brings
    // it to the first scene, where it pauses until it is resumed.
    movie.queueMovie("test_movie");
    movie.activate();
    movie.tick();
    expectAnswers("link/movie", {{"parameter: isIdle", "hide"},
                                 {"parameter: isOnPause", "show"},
                                 {"parameter: subtitle", "'one'"},
                                 {"parameter: prevSubtitle", "'one'"}});
    // Resuming moves on to the second scene without another tick, and only then do subtitle and
    // prevSubtitle differ.
    EXPECT_EQ(run("{type: action/movie, action: resume}"), Lines{});
    expectAnswers(
        "link/movie",
        {{"parameter: isOnPause", "hide"}, {"parameter: subtitle", "'two'"}, {"parameter: prevSubtitle", "'one'"}});
}

TEST_F(CommonBindings, AHintGoesThroughItsPhrasesByAButton) {
    const char* next = "{type: action/hint, action: dialogNext}";
    EXPECT_EQ(run(next), Lines{"W [HintAction] no active script found"});
    describe("window_hint_dialog", "{}");
    describe("test_hint", "elements: [{type: hint/dialog, phrases: [hello, bye], layer: window}]");
    // The fixture's address serves as the key of this hint, and the same key is needed to remove
    // it at the end.
    world.hints().update("test_hint", {this, [] {}});
    expectAnswers("link/hint", {{"parameter: dialogPhrase", "'hello'"}});
    EXPECT_EQ(run(next), Lines{});
    expectAnswers("link/hint", {{"parameter: dialogPhrase", "'bye'"}});
    world.hints().remove(this);
}

TEST_F(CommonBindings, TheFocusActionsNameTheirFieldDifferently) {
    // The first two actions use each other's key: resetfocus reads field and setfocus reads
    // action, so each finds its own key absent. The third is spelled correctly and gets as far as
    // looking for widget 5.
    EXPECT_EQ(run("{type: action/resetfocus, action: home}, {type: action/setfocus, field: home}, "
                  "{type: action/setfocus, action: home, widgetId: 5}"),
              (Lines{"W [ResetFocus] unknown field: ", "W [SetFocus] unknown action: none",
                     "W [FieldBase][trySetFocus] widget not found: 5"}));
}

TEST_F(CommonBindings, WithoutAWorldThePlayerCanStillLeave) {
    withoutGame();
    // Confirming needs no world and calls the callback once. The unknown action neither exits nor
    // complains.
    EXPECT_EQ(run("{type: action/exit, action: confirm}, {type: action/exit, action: wave}"), Lines{});
    EXPECT_EQ(exits, 1);
    EXPECT_EQ(run("{type: action/exit, action: ask}, {type: action/merge, action: start}"),
              (Lines{"E [UIActionExit] needs a game, and this screen has none",
                     "E [MergeAction] needs a game, and this screen has none"}));
}

} // namespace
} // namespace quintfell
