/*
 * Checks how the client follows a tournament: what a place earns, how the neighbours in the
 * ranking are arranged, and how the view model moves from the standing seen last to the current
 * one. The manager gathers a batch reply, a controller item and two neighbour lists, which begin()
 * feeds to it in that order. prepareViewModel() then turns them into tweens and slots, and the
 * fixture writes these as short texts to compare.
 */
#include "game/tournament/tournament_manager.h"
#include "protocol/MsgTournamentShared.pb.h"
#include "servermodel/model_update_info.h"
#include "tests/game/home_test.h"

namespace quintfell {

using namespace MsgTournamentShared;

// The player has the id 7.
class TournamentTest : public HomeTest {
protected:
    static constexpr std::string_view GRADES = R"(reward_grade: [
        {portion_percent: 10, item: [{type_id: 1, min_num: 10, max_num: 100}, {type_id: 99, max_num: 5}]},
        {portion_percent: 30, item: [{type_id: 2, min_num: 5, max_num: 50}]},
        {portion_percent: 1, item: [{type_id: 3, min_num: 1, max_num: 10}]}])";

    TournamentTest() {
        configure("{}");
        // Server time starts at 0, so an end_time of 1000 lies 1000 ms ahead.
        items.location.update(testItemList(7, {}, "{system_time: 0}"), Clock::now()).apply();
        log.take();
    }

    void pass(int milliseconds) {
        clock.advance(milliseconds);
        items.location.tick();
        manager.tick();
    }

    void batch(std::string_view keys) {
        manager.applyBatchReply(*testMessage<BatchReply>(concat("{", keys, "}")), home.stylesLib());
    }

    // For an active tournament num1 must equal the index of the batch and num2 its league.
    void control(std::string_view keys) {
        items.change(concat("{id: 5, ", keys, "}"));
        manager.updateController(*controller);
    }

    // The id, score and rank of each player.
    using Players = std::vector<std::array<int, 3>>;

    template <class Message>
    static Message listOf(const Players& players, int index = 6) {
        Message message;
        message.set_index(index);
        for (const auto& [id, score, rank] : players) {
            TournamentPlayerProto& player = *message.add_neighbor();
            player.set_user_id(id);
            player.set_score(score);
            player.set_zero_based_position(rank);
        }
        return message;
    }

    // The list that the player has already seen goes through initNeighbors(), the current one
    // through updateNeighbors(). Log lines from the setup are dropped, so that a test finds just
    // its own.
    void begin(std::string_view standing = "num2: 0", const Players& seen = {}, const Players& now = {}) {
        batch(concat("index: 6, end_time: 1000, min_score_to_participate: 95, ", GRADES));
        control(concat("num1: 6, ", standing));
        manager.initNeighbors(listOf<NeighborsReply>(seen), users);
        manager.updateNeighbors(listOf<NeighborsUpdate>(now), users);
        log.take();
    }

    static std::string textOf(const TournamentReward& reward) {
        std::string text;
        for (const ItemUnits& grade : reward)
            for (const ItemUnit& unit : grade)
                text += concat(text.empty() ? "" : " ", unit.num());
        return text;
    }

    // Returns each slot as "id:score@rank", and the player's own slot as "me".
    static std::string textOf(const NeighborSlots& slots) {
        std::string text;
        for (const auto& slot : slots)
            text += slot ? concat(slot->description->id(), ":", slot->score, "@", slot->rank, " ") : "me ";
        // Cuts the last space. With no slots, 0 - 1 wraps to the largest size and substr() still
        // returns an empty text.
        return text.substr(0, text.size() - 1);
    }

    std::string rewardTweens() {
        std::string text;
        for (const auto& grade : model.rewardTweens())
            for (const auto& tween : grade)
                text += concat(text.empty() ? "" : " ", tween->value(), ">", tween->finalValue());
        return text;
    }

    UserDispatcher users{7, {}, [](const Value::Bytes&) {}};
    std::shared_ptr<TournamentController> controller = items.make<TournamentController>("{id: 5}");
    TournamentManager manager;
    TournamentViewModel& model = manager.viewModel();
};

TEST_F(TournamentTest, APlaceWinsAShareOfItsGradeAndAllOfTheWorseOnes) {
    TournamentCalculator calculator;
    EXPECT_TRUE(calculator.describeReward(0, 50).empty());
    calculator.update(*testMessage<BatchReply>(concat("{", GRADES, "}")), home.stylesLib());
    EXPECT_EQ(log.take(), Lines{"I [TournamentRewardItem] desc not found for packed type: 99"});

    // Of 50 players the first grade takes 10 percent, places 0 to 4, and the second 30 percent,
    // places 5 to 19. The last grade takes the rest, whatever its portion says. Within a grade the
    // amount falls evenly from max_num to min_num: place 2 gets 100 - 90 * 2 / 4 = 55, and place
    // 12 gets 27.5, rounded to 28. Grades worse than the player's own pay their max_num.
    const std::tuple<int, int, const char*> cases[]{
        {-1, 50, "100 50 10"}, {0, 50, "100 50 10"},
        {2, 50, "55 50 10"},   {4, 50, "10 50 10"},
        {5, 50, "0 50 10"},    {12, 50, "0 28 10"},
        {19, 50, "0 5 10"},    {20, 50, "0 0 10"},
        {49, 50, "0 0 1"},     {50, 50, "0 0 0"},
        {0, 2, "100 50 10"},   {1, 2, "0 50 10"},
        {1, 25, "10 50 10"},   {INT32_MAX - 1, INT32_MAX, "0 0 1"},
    };
    // A grade has at least one place, so 10 percent of 2 players is still place 0, while 10
    // percent of 25 comes to 2 places, not 3. With INT32_MAX players a percentage worked out in 32
    // bits would overflow.
    for (const auto& [position, population, reward] : cases)
        EXPECT_EQ(textOf(calculator.describeReward(position, population)), reward) << position << " of " << population;
    EXPECT_EQ(textOf(calculator.describeLowestReward()), "100 50 10");
}

TEST_F(TournamentTest, NeighboursAreSortedAndMakeRoomForThePlayer) {
    const Players league{{6, 300, 22}, {1, 500, 17}, {2, 480, 18}, {3, 480, 19}, {7, 450, 20}, {5, 530, 21}};
    // The player's own entry, id 7, is dropped and the others are sorted by rank, then by higher
    // score. The player is placed by position and not by points: 520 at 18 stands behind 500 at
    // 17. Ranks then run on without gaps, so 18 becomes 19, and a score is cut to that of the slot
    // above, as 530 is to 480.
    const std::tuple<Players, int, int, const char*> cases[]{
        {league, 520, 18, "1:500@17 me 2:480@19 3:480@20 5:480@21 6:300@22"},
        {league, 10, 40, "1:500@17 2:480@18 3:480@19 5:480@20 6:300@21 me"},
        {league, 490, 3, "me 1:490@4 2:480@5 3:480@6 5:480@7 6:300@8"},
        {{{1, 1, 3}, {9, 3, -1}, {2, 2, 0}, {4, 4, -1}}, 0, 9, "4:4@-1 9:3@0 2:2@1 1:1@2 me"},
        {{}, 5, 5, "me"},
    };
    for (const auto& [players, points, position, slots] : cases) {
        const auto list = TournamentNeighborList::create(listOf<NeighborsUpdate>(players), users);
        EXPECT_EQ(textOf(TournamentUtil::adjustNeighbors(list.players, points, position)), slots);
    }
}

TEST(TournamentTween, SlowsDownToItsSmallestStepAndEndsOnTheTickAfter) {
    // A step is 15 percent of the way left, but at least the smallest step: from 0 to 200 it is
    // 30, then 25.5, and 10 once the value has passed 135. A tick that finds less than the
    // smallest step left lands on the target and finishes. So 150, reached exactly, is seen twice,
    // but 200 once.
    const std::tuple<double, double, double, std::vector<int>> cases[]{
        {0, 200, 10, {30, 55, 77, 95, 111, 124, 135, 145, 155, 165, 175, 185, 195, 200}},
        {100, 150, 10, {110, 120, 130, 140, 150, 150}},
        {3, 0, 1, {2, 1, 0, 0}},
    };
    for (const auto& [from, to, smallest, expected] : cases) {
        TournamentTween tween(from, 0.15, smallest);
        Changes finished(tween.finished());
        std::vector<int> values;
        const Subscription ticks =
            tween.ticked().addObserver([&] { values.push_back(static_cast<int>(tween.value())); });
        tween.update(to);
        tween.tick();
        tween.start();
        for (int tick = 0; tick < 20; ++tick)
            tween.tick();
        EXPECT_EQ(values, expected);
        EXPECT_EQ(finished.take(), 1);
    }
}

TEST_F(TournamentTest, IsActiveWhileAllItsPiecesAgreeAndItsTimeIsNotUp) {
    Changes status(manager.statusChanged());
    Changes known(manager.lastKnownTournamentChanged());
    begin();
    EXPECT_TRUE(manager.isActive());
    EXPECT_EQ(status.take(), 1);
    EXPECT_EQ(known.take(), 1);

    // An outdated reply changes nothing. The next one has the right index but league 2, so it
    // disagrees with the controller, whose league 0 remains the last known one.
    batch("index: 5, end_time: 1");
    EXPECT_EQ(log.take(), Lines{"W [Tournament][applyBatchReply] outdated batch reply: recv=5 known=6"});
    EXPECT_TRUE(manager.isActive());
    batch("index: 6, league: 2, end_time: 1000");
    EXPECT_FALSE(manager.isActive());
    EXPECT_EQ(manager.lastKnownLeague(), 0);

    control("num1: 7, num2: 1");
    EXPECT_FALSE(manager.isActive());
    EXPECT_EQ(known.take(), 1);
    // The tournament becomes active although the neighbour lists are still those of index 6. It is
    // over at the very millisecond of end_time, not one later.
    batch("index: 7, league: 1, end_time: 1000");
    pass(999);
    EXPECT_TRUE(manager.isActive());
    status.take();
    pass(1);
    EXPECT_FALSE(manager.isActive());
    EXPECT_EQ(status.take(), 1);
}

TEST_F(TournamentTest, KnowsItsTimesAndScoreOnlyThroughTheControllerThatItHolds) {
    Changes score(manager.scoreUpdated());
    begin();
    EXPECT_EQ(manager.nextStartTime(), 0);
    // next_start_time is 0 as it was in begin(), but a max_refresh_period now puts the next start
    // at 60000.
    batch("index: 6, end_time: 1000, next_start_time: 0, max_refresh_period: 60000");
    EXPECT_EQ(manager.nextStartTime(), 60000);
    control("num1: 6, curScore: 120");
    control("num1: 6, curScore: 120");
    EXPECT_EQ(score.take(), 1);

    manager.removeController(*items.make<TournamentController>("{id: 4}"));
    EXPECT_TRUE(manager.isActive()) << "that was an older one";
    manager.removeController(*controller);
    EXPECT_FALSE(manager.isActive() || manager.timeToEnd() || manager.nextStartTime() || manager.timeContextOrNull());
    manager.markAsSeen();
    manager.prepareViewModel();
    EXPECT_EQ(log.take(), (Lines{"W [Tournament][markAsSeen] no controller agent",
                                 "E [Tournament][prepareViewModel][is not ready][controller:null "
                                 "initialNeighbors:0 players currentNeighbors:0 players]"}));
}

TEST_F(TournamentTest, EachPreparationSetsOutFromWhatWasSeenLast) {
    begin("prevRank: 12, prevPop: 50, prevScore: 100, curRank: 2, curPop: 50, curScore: 300", {{1, 150, 11}},
          {{2, 200, 3}});
    // Place 12 of 50 earns 0, 28 and 10, and place 2 earns 55, 50 and 10, so the rewards grow by
    // 55 + 22 + 0 = 77.
    manager.prepareViewModel();
    EXPECT_EQ(model.myRankChange(), -10);
    EXPECT_EQ(model.myScoreChange(), 200);
    EXPECT_EQ(rewardTweens(), "0>55 28>50 10>10");
    EXPECT_EQ(model.rewardNumDelta(), 77);
    EXPECT_EQ(textOf(model.prevNeighbors()), "1:150@11 me");
    EXPECT_EQ(textOf(model.nextNeighbors()), "me 2:200@3");

    model.promoteReward();
    // The controller still has prevRank 12, yet this preparation starts from the standing shown
    // last, so nothing moves.
    manager.prepareViewModel();
    EXPECT_EQ(model.myRankChange(), 0);
    EXPECT_EQ(model.myScoreChange(), 0);
    EXPECT_EQ(rewardTweens(), "55>55 50>50 10>10");
    EXPECT_EQ(textOf(model.prevNeighbors()), "me 2:200@3");

    // The league already comes from the new batch, while score and neighbours of index 6 no longer
    // count.
    batch(concat("index: 7, league: 1, ", GRADES));
    manager.prepareViewModel();
    EXPECT_EQ(model.league(), 1);
    EXPECT_FALSE(model.isParticipating()) << "the controller is still that of the one before";
    EXPECT_EQ(model.myScoreTween()->finalValue(), 0);
    EXPECT_EQ(textOf(model.nextNeighbors()), "me");
}

TEST_F(TournamentTest, WhoHasNoRankStandsBehindAllWhoAreKnown) {
    // The player's rank becomes the number of places known. Rank 46 makes 47 places, more than the
    // 40 of curPop. If the current list ends at 10, rank 44 from the list seen before counts
    // instead. It makes 45 places for a prevScore of 90, below the 95 needed to take part, but 44
    // for a prevScore of 100.
    const std::tuple<int, int, int> cases[]{{100, 46, 47}, {100, 10, 44}, {90, 10, 45}};
    for (const auto& [prevScore, lastRank, population] : cases) {
        begin(concat("prevRank: -1, curRank: -1, curPop: 40, curScore: 90, prevScore: ", prevScore), {{1, 0, 44}},
              {{1, 0, lastRank}});
        manager.prepareViewModel();
        EXPECT_EQ(model.myRankTween()->finalValue(), population);
    }
    EXPECT_FALSE(model.isParticipating());
    EXPECT_EQ(rewardTweens(), "100>0 50>0 10>0");
}

TEST_F(TournamentTest, TheEndOfATweenMayDropItAndTheOthers) {
    begin("prevRank: -1, curRank: -1");
    manager.prepareViewModel();
    model.promoteReward();
    // The callback replaces the tweens while one of them is still reporting its end and
    // manager.tick() is still at work on them, so neither may touch the old ones afterwards. The
    // empty list at the end shows that the callback ran.
    const Subscription ended = model.rewardTweens()[0][0]->finished().addObserver([&] { manager.prepareViewModel(); });
    model.rewardTweens()[0][0]->start();
    for (int tick = 0; tick < 40; ++tick)
        manager.tick();
    EXPECT_TRUE(model.rewardTweens().empty());
}

} // namespace quintfell
