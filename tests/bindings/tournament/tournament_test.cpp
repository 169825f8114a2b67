/*
 * Plays tournament standings through the neighbour strip and the tournament screen, frame by
 * frame, and checks what the links say meanwhile. Two tests feed the strip directly with slots
 * written as letters. The others call begin to set up a tournament, activate the screen where a
 * replay is wanted, send new standings with stand and collect signals and server messages in order
 * with play. Ranks in the standings count from zero, while the places that links show count from
 * one.
 */
#include "game/home/home_globals.h"
#include "game/tournament/tournament_manager.h"
#include "protocol/MsgClient.pb.h"
#include "protocol/MsgTournamentShared.pb.h"
#include "servermodel/home/tournament_items.h"
#include "tests/bindings/world_stage.h"
#include "world/tournament/tournament_neighbors_view.h"
#include "world/tournament/tournament_screen.h"
#include "world/view.h"

namespace quintfell {

class TournamentStage : public WorldStage {
protected:
    TournamentStage() {
        describe("row", "{format: {width: 200, height: 60}}");
        describe("window_ranking", "{elements: [{type: ui/element, element: tournamentNeighbors}]}");
        describe("conf_tournament_screen",
                 "{window: window_ranking, pauseBeforeReward: 3, pauseMyStatsPop: 2, updateWatcherDelayMs: 500}");
        // Five rows of 60 with four gaps of 10 give the strip its height of 340, and neighbouring
        // rows lie 70 apart. The positions expected in the scroll test follow from these numbers.
        describe("conf_tournament_neighbors", R"({neighborPanel: row, myPanel: row, visibleElementsNum: 5,
            neighborsBeforeMe: 2, vSpacing: 10, myPanelTransitionSpeed: 20, fadingFrames: 6, scrollStepFramesMin: 2,
            scrollStepFramesMax: 8, maxScroll: 4})");
        screen.initUIElements();
        // The subscriptions are kept in a member declared after m_told, so they end before the
        // list they write to is destroyed.
        for (const char* name : {"in", "out", "bump"})
            m_listeners.push_back(world.signals().subscribe(concat("tournament/my_stats_", name),
                                                            [this, name] { m_told.emplace_back(name); }));
    }

    // Returns a neighbour for each letter, and the player's own slot, which is empty, for "_".
    NeighborSlots slotsOf(std::string_view letters) {
        // The letter's character code serves as the user id, which lets shownLetters turn ids back
        // into letters.
        NeighborSlots slots;
        for (const char letter : letters)
            slots.push_back(letter == '_' ? std::nullopt : std::optional(TournamentNeighbor{users.touchUser(letter)}));
        return slots;
    }

    // Returns the slots of the strip as letters. A "?" is a placeholder.
    std::string shownLetters() {
        std::string letters;
        for (const auto& slot : strip.list())
            letters += !slot ? '_' : strip.isFake(*slot) ? '?' : static_cast<char>(slot->description->id());
        return letters;
    }

    // Returns a panel of the strip. The player's own panel is the last.
    const DisplayNode& panel(std::size_t index) { return *strip.root().children()[0]->children().at(index); }

    void begin(std::string_view standing) {
        using namespace MsgTournamentShared;
        // The tournament and its neighbours come before the player's standing. With a population
        // of 10, two grades of 50 percent cover places 1 to 5 and 6 to 10.
        tournament.applyBatchReply(*testMessage<BatchReply>(R"({index: 1, league: 1, end_time: 90000,
            min_score_to_participate: 5, reward_grade: [
                {portion_percent: 50, item: [{type_id: 1, min_num: 10, max_num: 50}]},
                {portion_percent: 50, item: [{type_id: 2, min_num: 1, max_num: 5}]}]})"),
                                   home.stylesLib());
        tournament.initNeighbors(*testMessage<NeighborsReply>("{index: 1, league: 1}"), users);
        tournament.updateNeighbors(
            *testMessage<NeighborsUpdate>("{index: 1, league: 1, neighbor: [{user_id: 9, score: 700}]}"), users);
        stand(standing);
        // Messages caused by the setup are dropped, so that play reports later ones.
        sent.take();
    }

    void stand(std::string_view standing) {
        items.change(concat("{id: 5, num1: 1, num2: 1, curPop: 10, prevPop: 10, ", standing, "}"));
        tournament.updateController(*controller);
    }

    // Returns the signals for the player's panel, and "seen" for each message to the server.
    Lines play(int count) {
        // Within one step, signals are listed before the messages sent in it. Emptying the list on
        // return means that the next call also reports whatever happened between the two calls.
        for (; count > 0; --count) {
            world.tick();
            frames();
            m_told.insert(m_told.end(), sent.take().size(), "seen");
        }
        return std::exchange(m_told, {});
    }

    TournamentManager& tournament = world.tournament();
    TournamentScreen& screen = world.view().tournamentScreen();
    TournamentNeighborsView& strip = screen.neighbors();
    std::shared_ptr<TournamentController> controller = items.make<TournamentController>("{id: 5}");

private:
    Lines m_told;
    std::vector<Subscription> m_listeners;
};

TEST_F(TournamentStage, TheStripScrollsSlowlyThenFastWhileThePlayersPanelGlides) {
    EXPECT_EQ(strip.getBounds(), (Rectangle{0, 0, 200, 340}));
    // Two neighbours are kept before the player, so "a" is cut off at once. A rank change of -5
    // moves the player up, and new slots enter from the top.
    strip.prepare(slotsOf("abc_def"), slotsOf("g_hijkl"), -5);
    EXPECT_EQ(shownLetters(), "bc_def");
    strip.startMyPanelTransition();
    strip.startScroll();
    frames();
    // The entering panel starts one row above the strip and has moved by 18, from -70 to -52; the
    // panel below it has moved from 0 to 18.
    EXPECT_EQ(panel(0).y(), -52);
    EXPECT_EQ(panel(1).y(), 18);
    EXPECT_NEAR(panel(1).alpha(), 0.898, 0.001);

    // The way of 5 is cut to maxScroll, 4 slots: i, h, the player's and g. The step of i lasts 8
    // frames, from 1 to 9, the next 5, and g is in by frame 16; at 21 the final slots replace the
    // rest. The player's panel glides apart from this by 20 a frame, from 140 to 120 and 80, and
    // stops at 70, its final row, although its slot in the list is still further down.
    const std::tuple<int, const char*, double> moments[]{
        {1, "ibc_def", 120}, {3, "ibc_def", 80},  {8, "ibc_def", 70},  {9, "hibc_de", 70},  {13, "hibc_de", 70},
        {14, "_hibc_d", 70}, {16, "g_hibc_", 70}, {20, "g_hibc_", 70}, {21, "g_hijkl", 70},
    };
    // One frame has already run, so the count starts at 1. A row runs just the frames since the
    // previous row: none for tick 1, two for tick 3.
    for (int now = 1; const auto& [tick, letters, myY] : moments) {
        frames(tick - std::exchange(now, tick));
        EXPECT_EQ(shownLetters(), letters) << tick;
        EXPECT_EQ(panel(6).y(), myY) << tick;
    }
    // The final panels fade in over fadingFrames, 6, so the fifth frame is still short of full
    // alpha and the sixth reaches it.
    frames(5);
    EXPECT_LT(panel(0).alpha(), 1);
    frames();
    EXPECT_EQ(panel(0).alpha(), 1);
}

TEST_F(TournamentStage, PlaceholdersFillALongWayWhichCanBeCutShort) {
    // A change of 20 leaves a gap between the two lists, and a placeholder enters at the top when
    // rising or at the bottom when falling. In the third row "b" is in both lists, so "c" can
    // follow it directly. In the last row no one new has to enter.
    const std::tuple<const char*, const char*, int, const char*> cases[]{
        {"a_b", "c_d", -20, "?a_b"}, {"a_b", "c_d", 20, "a_b?"}, {"a_b", "b_c", 1, "a_bc"}, {"a_b", "ab_", 1, "a_b"}};
    for (const auto& [shown, next, rankChange, entered] : cases) {
        int ends = 0;
        const Subscription ended = strip.scrollComplete().addObserver([&] { ++ends; });
        strip.prepare(slotsOf(shown), slotsOf(next), rankChange);
        strip.startScroll();
        EXPECT_EQ(shownLetters(), entered);
        // Cutting the scroll short must still report its end, and exactly once.
        strip.instantValidate();
        EXPECT_EQ(shownLetters(), next);
        EXPECT_EQ(ends, 1);
    }
    // The next slots lack the player's own, hence the index -1 in the error. The strip then keeps
    // the "ab_" that the last case left behind.
    strip.prepare(slotsOf("a_"), slotsOf("xy"), 1);
    EXPECT_EQ(shownLetters(), "ab_");
    EXPECT_EQ(complaints(), Lines{"E [TournamentNeighborsView][prepare][my index not found][prev: 1 next: -1]"});
}

TEST_F(TournamentStage, TheScreenPlaysWhatHasChangedAndThenTellsTheServer) {
    begin("curRank: 3, prevRank: 3");
    EXPECT_EQ(screen.handleBackButton(), BackButtonResult::INACTIVE);
    screen.activate();
    EXPECT_EQ(screen.handleBackButton(), BackButtonResult::DEFAULT);
    // Nothing has changed, so no signal is played, but the server is still told, at the fourth
    // step.
    EXPECT_EQ(play(3), Lines{});
    EXPECT_EQ(play(1), Lines{"seen"});

    // A new score at the same rank leads to "bump", a new rank to "in" and "out". The second score
    // arrives six steps into the wait for the first, and 21 steps after the first there is still
    // silence. One bump then covers both.
    stand("curRank: 3, curScore: 10");
    play(6);
    stand("curRank: 3, curScore: 20");
    EXPECT_EQ(play(15), Lines{}) << "the delay begins anew";
    EXPECT_EQ(play(60), (Lines{"bump", "seen"}));

    stand("curRank: 1, curScore: 300");
    play(20);
    stand("curRank: 1, curScore: 310");
    // Leaving the screen doesn't drop a replay under way. The standings sent around it add no
    // second round and no second message.
    screen.deactivate();
    stand("curRank: 1, curScore: 320");
    EXPECT_EQ(play(120), (Lines{"in", "out", "seen"}));
}

TEST_F(TournamentStage, AReplayThatWaitsIsWrittenWhenItsTurnComes) {
    describe("conf_tournament_neighbors", "{}"); // a strip without speed must not block the replay
    begin("prevRank: 9, curRank: 8, curScore: 900000");
    screen.activate();
    // This standing arrives before a single step of the first replay has run. It has to wait and
    // then get a full round of its own, with its own message.
    stand("curRank: 0, curScore: 900100");
    EXPECT_EQ(play(250), (Lines{"in", "out", "seen", "in", "out", "seen"}));
    expectAnswers("link/tournamentreward", {{"parameter: num", "50"}, {"parameter: num, gradeIdx: 1", "5"}});
}

TEST_F(TournamentStage, LinksTellTheStandingAndCountWithIt) {
    // Rank 8 is place 9. The worst grade runs from 1 at place 10 to 5 at place 6, so place 9 is
    // worth 2. Each step of the count moves up one place, and two steps reach place 7, worth 4.
    // The best grade stays at 0 until place 5 is reached.
    begin("prevRank: 8, prevScore: 40, curRank: 2, curScore: 30");
    screen.activate();
    LinkAnswers best("{type: link/tournamentreward, parameter: num}");
    LinkAnswers worst("{type: link/tournamentreward, parameter: num, gradeIdx: 1}");
    EXPECT_EQ(best.ask() + " " + worst.ask(), "0 2");
    play(2);
    EXPECT_EQ(best.ask() + " " + worst.ask(), "0 4") << "a reward grows from the worst grade up";
    EXPECT_EQ(worst.updates(), 2);
    expectAnswers("link/tournamentreward", {{"", "show"},
                                            {"parameter: icon40", "'small1'"},
                                            {"parameter: icon56", "'icon1'"},
                                            {"parameter: isEmpty", "show"},
                                            {"itemIdx: 1", "hide"},
                                            {"gradeIdx: -1, parameter: num", ""},
                                            {"parameter: icon80", "'large1'"}});
    // A given place is independent of the running count. The best grade falls from 50 at place 1
    // to 10 at place 5, and at place 6 it is empty while the worst grade pays its maximum.
    expectAnswers("link/tournamentreward", {{"place: 1, parameter: num", "50"},
                                            {"place: 5, parameter: num", "10"},
                                            {"place: 6, parameter: isEmpty", "show"},
                                            {"place: 6, parameter: num, gradeIdx: 1", "5"}});
    // The count and the replay are given time to finish before the standing is read.
    play(60);
    // The rank change is previous minus current, 8 - 2 = +6, since a smaller rank is better; the
    // score change is current minus previous, 30 - 40 = -10. League 1 picks the second resource,
    // and a list too short for it gives an empty answer.
    expectAnswers("link/tournament", {{"parameter: isActive", "show"},
                                      {"parameter: endTime", "timer:..90000"},
                                      {"parameter: nextStartTime", "timer:..0"},
                                      {"parameter: isParticipating", "show"},
                                      {"parameter: minScoreToParticipate", "5"},
                                      {"parameter: myScore", "30"},
                                      {"parameter: isRankChangeNegative", "hide"},
                                      {"parameter: isScoreChangePositive", "hide"},
                                      {"parameter: myPlace", "3"},
                                      {"parameter: myRankChange", "'+6'"},
                                      {"parameter: isRankChangePositive", "show"},
                                      {"parameter: myScoreChange", "'-10'"},
                                      {"parameter: isScoreChangeNegative", "show"},
                                      {"parameter: leagueResource, resources: [a, b]", "'b'"},
                                      {"parameter: leagueResource, resources: [a]", ""}});
    expectAnswers("link/tournamentneighbor", {{"parameter: place", "1"},
                                              {"parameter: score", "700"},
                                              {"parameter: isFake", "hide"},
                                              {"index: 1", "hide"},
                                              {"index: 9", "hide"},
                                              {"place: 1, parameter: score", "700"},
                                              {"place: 3, parameter: score", "30"},
                                              {"place: 5, parameter: isFake", "show"}});
    // The name arrives after the neighbour did, and the link still finds it through user id 9.
    users.applyUserInfo(*testMessage<MsgClient::UserInfo>("{userId: 9, name: Nina}"));
    expectAnswers("link/user, parameter: fullname",
                  {{"userLinks: [{type: link/tournamentneighbor, parameter: user}]", "'Nina'"}});
}

TEST_F(TournamentStage, APlayersPointsCountOnlyInTheirTournament) {
    // The points belong to tournament index 1. Until begin starts a tournament with that index
    // they count as 0; the start alone must update the link.
    users.applyUserInfo(*testMessage<MsgClient::UserInfo>(
        "{user_id: 7, additional: [{id: tournamentIndex, num: [1]}, {id: tournamentPoints, num: [44]}]}"));
    LinkAnswers points("{type: link/user, parameter: tournamentPoints, userLinks: [{type: link/me}]}");
    EXPECT_EQ(points.ask(), "0");
    begin("curRank: 0");
    frames();
    EXPECT_EQ(points.updates(), 1);
    EXPECT_EQ(points.ask(), "44");
}

TEST_F(TournamentStage, OnlyACupThatIsThereIsClaimedOrShared) {
    const char* both = "{type: action/tournament, action: shareCup}, {type: action/tournament, action: claimCup}";
    EXPECT_EQ(run(both), Lines(2, "W [UITournamentAction] cup not found"));
    // The cup's place is shown as it is, without the one that is added to a rank. Its num2 is the
    // league, which picks 'b', and readReward needs the styles to resolve type 1.
    const auto cup = items.make<TournamentCup>("{id: 6, num2: 1, place: 3, rewardType0: 1, rewardNum0: 4}");
    cup->readReward(home.stylesLib());
    tournament.updateCup(*cup);
    expectAnswers("link/tournamentcup", {{"", "show"},
                                         {"parameter: place", "3"},
                                         {"parameter: leagueResource, resources: [a, b]", "'b'"},
                                         {"parameter: leagueResource, resources: [a]", ""}});
    expectAnswers("link/tournamentcupreward", {{"parameter: num", "4"}, {"index: 1", "hide"}});
    // Sharing fails with a warning, but that doesn't keep the claim that follows it from being
    // sent.
    EXPECT_EQ(run(both), (Lines{"W [UITournamentAction] cup has no shareable entity", "who: 7 item: 6 choice: 2"}));
}

} // namespace quintfell
