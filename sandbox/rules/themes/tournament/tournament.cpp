// Each player has tournaments of their own against the neighbours, one after the other with a break between them. They
// run on the server's time: the controller's num3 is the end of the current tournament, and its timer only causes a
// turn when something is due. A tournament that would begin while the player isn't logged in waits for the log-in.

#include "core/text/concat.h"
#include "protocol/MsgTournamentShared.pb.h"
#include "sandbox/rules/rule_book.h"
#include "sandbox/rules/themes/themes.h"
#include "sandbox/rules/themes/tournament/league.h"

#include <algorithm>
#include <utility>

namespace quintfell::rules {

namespace {

constexpr Type CONTROLLER = Type::debug_tournamentController;
constexpr Type CUP = Type::debug_tournamentCup;
// Limits the score that playRounds stores, which has only 32 bits.
constexpr std::int64_t HIGHEST_SCORE = 9'999'999;

std::int64_t nextTournamentStart(const Item& controller) {
    return controller.num3 + numbers("tournament.breakTime").duration();
}

// Messages to the client

void sendBatch(Turn& turn) {
    const Item& controller = turn.home.the(CONTROLLER);
    const League league = leagueOf(turn.player);
    MsgTournamentShared::BatchReply batch;
    batch.set_index(league.index);
    batch.set_league(league.league);
    batch.set_end_time(controller.num3);
    batch.set_next_start_time(nextTournamentStart(controller));
    batch.set_max_refresh_period(0);
    batch.set_min_score_to_participate(numbers("tournament.minScore").integer());
    for (const Numbers& row : numbers("tournament.grades").entries()) {
        MsgTournamentShared::RewardGradeProto& grade = *batch.add_reward_grade();
        grade.set_portion_percent(row["percent"].integer());
        for (const Numbers& range : row["prizes"].entries()) {
            MsgTournamentShared::RewardItemProto& item = *grade.add_item();
            item.set_type_id(packedTypeOf(range.key()));
            // The range starts with the amount for the grade's last place and ends with that for
            // its first.
            item.set_min_num(league.amountOf(range, 0));
            item.set_max_num(league.amountOf(range, 1));
        }
    }
    turn.send(std::move(batch));
}

// The full reply and the update have the same fields, so one template fills both.
template <class Message>
void sendRanking(Turn& turn, const League& league) {
    Message message;
    message.set_index(league.index);
    message.set_league(league.league);
    for (const League::Entry& entry : league.ranking()) {
        MsgTournamentShared::TournamentPlayerProto& player = *message.add_neighbor();
        player.set_user_id(entry.userId);
        player.set_score(entry.score);
        // The entry has been added already, so the size less one is its own position, counted from
        // 0.
        player.set_zero_based_position(message.neighbor_size() - 1);
    }
    turn.send(std::move(message));
}

// Sends the ranking twice: first as the player last saw it, then as it is now, so the client can
// show the change. The old one can be rebuilt because the neighbours' scores depend on the round
// and not on anything saved.
void sendTournament(Turn& turn) {
    Item& controller = turn.home.the(CONTROLLER);
    League seen = leagueOf(turn.player);
    seen.round = controller.hidden["seenRound"];
    seen.score = controller.nums["prevScore"];
    sendBatch(turn);
    sendRanking<MsgTournamentShared::NeighborsReply>(turn, seen);
    sendRanking<MsgTournamentShared::NeighborsUpdate>(turn, leagueOf(turn.player));
}

// The course of a tournament

void showStanding(Turn& turn, Item& controller) {
    const League league = leagueOf(turn.player);
    controller.nums["curRank"] = league.rank();
    controller.nums["curPop"] = static_cast<std::int32_t>(league.ranking().size());
}

// Makes the current standing the one to compare with next time. The round belongs to it, as
// sendTournament needs it to recalculate the neighbours' old scores.
void markStandingSeen(Item& controller) {
    for (const std::string_view value : {"Rank", "Pop", "Score"})
        controller.nums[concat("prev", value)] = controller.nums[concat("cur", value)];
    controller.hidden["seenRound"] = controller.hidden["round"];
}

// The league is fixed here for the whole tournament, even if the player's level rises meanwhile.
void beginTournament(Turn& turn, Item& controller) {
    const auto isReached = [&](const Numbers& league) { return league["level"].integer() <= turn.player.level(); };
    ++controller.num1;
    // The number of reached leagues less one is the index of the highest one, provided that they
    // are sorted by level. If they start at the levels 1, 10 and 20, a player of level 12 has
    // reached two and plays in league 1.
    controller.num2 =
        static_cast<std::int32_t>(std::ranges::count_if(numbers("tournament.leagues").entries(), isReached)) - 1;
    controller.num3 =
        turn.systemTime + numbers("tournament.rounds").integer() * numbers("tournament.roundTime").duration();
    // Must come before the standing is shown, which reads the round and the score. Resetting
    // isOver allows the next cup to be awarded.
    controller.hidden["isOver"] = controller.hidden["round"] = controller.nums["curScore"] = 0;
    showStanding(turn, controller);
    // Without this, the client would compare the new tournament with the standing of the previous
    // one.
    markStandingSeen(controller);
    sendTournament(turn);
}

// Gives the player the cup. If the last cup wasn't collected yet, it shows the new place and contains both prizes.
void awardCup(Turn& turn, const League& league) {
    Item& cup = turn.home.all(CUP).empty() ? turn.home.add(CUP) : turn.home.the(CUP);
    // The hidden numbers hold the total of all uncollected prizes. What the client sees is built
    // from them below.
    for (const auto& [name, num] : league.prize())
        cup.hidden[name] += num;
    cup.num1 = league.index;
    cup.num2 = league.league;
    cup.nums = {{"place", league.rank() + 1}};
    for (std::size_t at = 0; const auto& [name, num] : cup.hidden) {
        cup.nums[concat("rewardType", at)] = packedTypeOf(name);
        // The number is raised only here, after both keys have used it, so a type and its amount
        // share the same one.
        cup.nums[concat("rewardNum", at++)] = num;
    }
}

// Updates the tournament to the current time. Returns when something is due next.
std::int64_t playRounds(Turn& turn, Item& controller) {
    const std::int64_t roundTime = numbers("tournament.roundTime").duration();
    // Rounds up, so a round that has begun counts as left. With rounds of 100 and 250 until the
    // end, 3 are left, and of 10 rounds 7 are over. After the end the maximum keeps this at 0.
    const std::int64_t roundsLeft =
        (std::max<std::int64_t>(controller.num3 - turn.systemTime, 0) + roundTime - 1) / roundTime;
    const League before = leagueOf(turn.player);
    controller.hidden["round"] = numbers("tournament.rounds").integer() - static_cast<std::int32_t>(roundsLeft);
    // The points are taken out as they are added, so they count once. After the end they stay
    // where they are, for the next tournament. The sum is made in 64 bits so that it can't
    // overflow before it is clamped.
    if (roundsLeft > 0)
        controller.nums["curScore"] = static_cast<std::int32_t>(std::clamp<std::int64_t>(
            std::int64_t{before.score} + std::exchange(controller.hidden["points"], 0), 0, HIGHEST_SCORE));
    const League league = leagueOf(turn.player);
    // The ranking is calculated and sent only if the round or the score has changed.
    if (league != before) {
        showStanding(turn, controller);
        sendRanking<MsgTournamentShared::NeighborsUpdate>(turn, league);
    }
    // The beginning of the next round: with 250 left and rounds of 100, it is 200 before the end,
    // which is 50 from now. In the last round it is the end itself.
    if (roundsLeft > 0)
        return controller.num3 - (roundsLeft - 1) * roundTime;
    // The flag is set at the first look after the end, whether or not the player is ranked, so a
    // tournament awards at most one cup.
    if (!std::exchange(controller.hidden["isOver"], 1) && league.rank() >= 0)
        awardCup(turn, league);
    return nextTournamentStart(controller);
}

// Points that are won during a break count for the next tournament.
void refreshTournament(Turn& turn) {
    Item& controller = turn.home.the(CONTROLLER);
    controller.hidden["points"] += std::exchange(turn.points, 0);
    // Before the first tournament nothing has been played, and a due time of 0 makes it begin at
    // once.
    std::int64_t due = controller.num1 > 0 ? playRounds(turn, controller) : 0;
    // If the break has passed too, the call above has already awarded the old cup, so beginning
    // anew loses nothing. The second call adds the waiting points and finds the end of the first
    // round.
    if (due <= turn.systemTime) {
        beginTournament(turn, controller);
        due = playRounds(turn, controller);
    }
    controller.timer = {turn.player.clock.at(due), 0};
}

// Gives the total that awardCup gathered. The cup is removed last because the loop reads from it.
void collectCup(Turn& turn, Item& cup, const Action&) {
    for (const auto& [name, num] : cup.hidden)
        turn.give({{name, num}});
    turn.home.remove(cup);
}

void endTournamentNow(Turn& turn, std::int32_t) {
    Item& controller = turn.home.the(CONTROLLER);
    // The minimum keeps a tournament that is already over from getting a later end, which would
    // prolong the break. The cup itself follows when playRounds next runs.
    controller.num3 = std::min(controller.num3, turn.systemTime);
    sendBatch(turn);
}

} // namespace

void addTournament(RuleBook& book) {
    for (const Numbers& league : numbers("tournament.leagues").entries())
        book.config.add_tournament_league_min_level(league["level"].integer());
    book.describe(CONTROLLER, HomeItemClass::tournamentController);
    book.describe(CUP, HomeItemClass::tournamentCup).text("shareableEntity", "cup");
    book.moveIn.emplace_back("tournament", [](Turn& turn) { turn.home.add(CONTROLLER); });
    book.logIn.emplace_back(sendTournament);
    book.refresh.emplace_back(refreshTournament);
    book.actions[{CONTROLLER, ActionChoice::MarkRead}] = [](Turn&, Item& controller, const Action&) {
        markStandingSeen(controller);
    };
    book.actions[{CUP, ActionChoice::Collect}] = collectCup;
    book.cheats[CONTROLLER] = [](Turn& turn, std::int32_t score) {
        // Stores the difference to the current score, as playRounds adds the points to it: to
        // reach 500 from 120, 380 are stored. The difference may be negative, which lowers the
        // score.
        turn.home.the(CONTROLLER).hidden["points"] = std::max(score, 0) - leagueOf(turn.player).score;
    };
    book.cheats[CUP] = endTournamentNow;
}

} // namespace quintfell::rules
