/*
 * Checks the standing, the neighbours and the prizes of a tournament as the client sees them.
 * Points are given directly on the server through win(), time passes with wait() or around a
 * restart, and the standing is then read from the numbers of the controller item. One test
 * compares the prizes of a League with those that the client's calculator describes for the same
 * rank.
 */
#include "game/tournament/tournament_calculator.h"
#include "protocol/MsgCheats.pb.h"
#include "protocol/MsgTournamentShared.pb.h"
#include "sandbox/rules/themes/tournament/league.h"
#include "servermodel/config/styles_lib.h"
#include "tests/sandbox/rules/rules_fixture.h"

namespace quintfell::rules {

using namespace MsgTournamentShared;

class TournamentRules : public RulesTest {
protected:
    // The name must be present, as a missing one has no value to return.
    std::int32_t standing(std::string_view name) const { return *named(the(debug_tournamentController).num(), name); }

    void win(std::int32_t points) {
        arrange([points](Turn& turn) { turn.points += points; });
    }
};

TEST_F(TournamentRules, NeighboursOvertakeAPlayerWhoRestsAndWhatWasSeenIsKept) {
    win(9);
    EXPECT_EQ(standing("curRank"), -1);
    win(60);
    act(debug_tournamentController, MarkRead);
    const std::int32_t seen = standing("prevRank");
    wait(200);
    // A higher number is a worse place, and it also serves as the index into the neighbours.
    EXPECT_GT(standing("curRank"), seen);
    EXPECT_EQ(heardOne<NeighborsUpdate>()->neighbor(standing("curRank")).user_id(), playerId);

    now += 60'000;
    startServer();
    logIn();
    EXPECT_EQ(heard.front().get(), heardOne<MsgClient::LoginReply>());
    EXPECT_EQ(heardOne<NeighborsReply>()->neighbor(seen).user_id(), playerId);
    // Takes away more than the 69 points won, and the score stops at 0.
    win(-500);
    EXPECT_EQ(standing("curScore"), 0);
}

TEST_F(TournamentRules, EveryPlaceWinsWhatTheClientPromises) {
    StylesLib styles;
    styles.applySharedConfig(config);
    TournamentCalculator calculator;
    calculator.update(*heardOne<BatchReply>(), styles);
    std::set<std::int32_t> ranks;
    // Runs through the scores from 10 to 599, but compares just the first score of each rank.
    for (League league{.playerId = playerId, .index = 1, .round = 18, .score = 10}; league.score < 600;
         ++league.score) {
        if (!ranks.insert(league.rank()).second)
            continue;
        std::map<std::int32_t, std::int32_t> promised, won;
        for (const ItemUnits& grade : calculator.describeReward(league.rank(), 9))
            for (const ItemUnit& unit : grade)
                if (unit.num() > 0)
                    promised[unit.packedType()] += unit.num();
        for (const Amount& amount : league.prize())
            won[amount.packedType()] += amount.num;
        EXPECT_EQ(won, promised) << league.rank();
    }
    // Guards against a loop that has hardly compared anything.
    EXPECT_GE(ranks.size(), 8);
}

TEST_F(TournamentRules, ACupWaitsAndTakesThePrizesOfTheNextOne) {
    win(5000);
    wait(360);
    win(5000); // in the break between two cups
    EXPECT_EQ(standing("curScore"), 5000);
    wait(86'400);
    EXPECT_EQ(the(debug_tournamentController).num1(), 2) << "none is played without the player";
    EXPECT_EQ(standing("curScore"), 5000);

    MsgCheats::Cheat end;
    end.set_type_id(static_cast<std::int32_t>(debug_tournamentCup));
    say(end);
    EXPECT_EQ(heardOne<BatchReply>()->end_time(), now);
    ASSERT_EQ(idsOf(debug_tournamentCup).size(), 1);
    const std::int32_t cup = the(debug_tournamentCup).id();
    const std::int32_t coins = shown(debug_coins);
    // Both prizes lie in one item, so it is collected twice, for 20 coins each.
    act(cup, Collect, {});
    act(cup, Collect, {});
    EXPECT_EQ(shown(debug_coins), coins + 2 * 20);
}

} // namespace quintfell::rules
