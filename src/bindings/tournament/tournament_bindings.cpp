/*
 * Answers what layouts ask about the running tournament, its ranking, its rewards and the cup, and
 * carries out the player's actions on them. A link watches signals, finds its subject where it has
 * one, and then the function of the asked word pushes a value or votes. The data is looked up
 * through the query on each call, so the tables hold no state. Only the reward link is a class,
 * which keeps its word's function and a subscription between passes. Ranks count from 0, while the
 * places in layouts count from 1.
 */
#include "bindings/tournament/tournament_bindings.h"

#include "bindings/reward_words.h"
#include "core/math/numbers.h"
#include "core/text/ordinal.h"
#include "environment/environment.h"
#include "environment/social/socials.h"
#include "game/tournament/tournament_manager.h"
#include "game/tournament/tournament_view_model.h"
#include "servermodel/home/tournament_items.h"
#include "servermodel/users/user_dispatcher.h"
#include "world/tournament/tournament_neighbors_view.h"
#include "world/tournament/tournament_screen.h"
#include "world/view.h"

namespace quintfell {

namespace {

TournamentManager& tournamentOf(const Query& q) {
    return q.world().tournament();
}

TournamentViewModel& standingOf(const Query& q) {
    return tournamentOf(q).viewModel();
}

// The league is the index into the "resources" list, so league 0 takes the first entry. A league
// outside the list pushes nothing.
void pushLeagueResource(std::int32_t league, Query& q) {
    if (const Value* resource = entry(q.keys().getArray("resources"), league))
        q.push(resource->text());
}

// The running tournament

void pushTournamentTime(std::optional<double> time, Query& q) {
    // A missing time still pushes a request, a default one, so the layout gets a value in both
    // cases.
    q.push(time ? UITimerUpdateRequest{time, {}, tournamentOf(q).timeContextOrNull().get()} : UITimerUpdateRequest{});
}

void watchTournament(Query& q) {
    q.watch(standingOf(q).prepared(), tournamentOf(q).statusChanged());
    // A tween ticks while its number is counting, so it is watched only for the word that shows
    // this number. The other words watch just the two signals above.
    if (q.word() == "myPlace")
        q.watch(standingOf(q).myRankTween()->ticked());
    if (q.word() == "myScore")
        q.watch(standingOf(q).myScoreTween()->ticked());
}

// The best rank is the lowest, so the sign of a rank change is turned round: a myRankChange of -2
// votes for isRankChangePositive and is pushed as 0 - -2 = 2. A score change keeps its sign. The
// words myPlace and myScore read the current value of a tween, so they pass through the numbers in
// between. A rank of 0 is pushed as place 1.
const LinkType<void, Query> UILinkTournament{
    .name = "link/tournament",
    .logName = "UILinkTournament",
    .watch = watchTournament,
    .words{
        {"leagueResource", [](Query& q) { pushLeagueResource(standingOf(q).league(), q); }},
        {"isActive", [](Query& q) { q.vote(tournamentOf(q).isActive()); }},
        {"nextStartTime", [](Query& q) { pushTournamentTime(tournamentOf(q).nextStartTime(), q); }},
        {"endTime", [](Query& q) { pushTournamentTime(tournamentOf(q).timeToEnd(), q); }},
        {"isParticipating", [](Query& q) { q.vote(standingOf(q).isParticipating()); }},
        {"minScoreToParticipate", [](Query& q) { q.push(standingOf(q).minScoreToParticipate()); }},
        {"isRankChangePositive", [](Query& q) { q.vote(standingOf(q).myRankChange() < 0); }},
        {"isRankChangeNegative", [](Query& q) { q.vote(standingOf(q).myRankChange() > 0); }},
        {"myPlace", [](Query& q) { q.push(wrappedSum(toInt32(standingOf(q).myRankTween()->value()), 1)); }},
        {"myRankChange", [](Query& q) { pushDelta(wrappedDifference(0, standingOf(q).myRankChange()), q); }},
        {"isScoreChangePositive", [](Query& q) { q.vote(standingOf(q).myScoreChange() > 0); }},
        {"isScoreChangeNegative", [](Query& q) { q.vote(standingOf(q).myScoreChange() < 0); }},
        {"myScore", [](Query& q) { q.push(toInt32(standingOf(q).myScoreTween()->value())); }},
        {"myScoreChange", [](Query& q) { pushDelta(standingOf(q).myScoreChange(), q); }},
    },
};

// The reward link uses this table twice, to find the function of its word and to register the
// names of its words, so both stay in step.
const std::vector<UIWord<const ItemUnit*, Query>> TOURNAMENT_REWARD_WORDS{
    {"isEmpty", [](auto& unit, Query& q) { q.vote(unit.num() == 0); }},
    {"num", [](auto& unit, Query& q) { q.push(unit.num()); }},
    {"icon40", [](auto& unit, Query& q) { q.push(unit.desc().icon40); }},
    {"icon56", [](auto& unit, Query& q) { q.push(unit.desc().icon56); }},
    {"icon80", [](auto& unit, Query& q) { q.push(unit.desc().icon80); }},
};

// Serves lists of items and lists of tweens alike: entry() gives the address of a plain entry, but
// a copy of an entry that is a pointer. The null for a missing grade converts to either.
auto entryOfGrade(const auto& grades, const Query& q) {
    const auto* grade = entry(grades, q.integer("gradeIdx"));
    return grade ? entry(*grade, q.integer("itemIdx")) : nullptr;
}

// Pushes data about one item in one grade of a reward. With a "place", that is the reward for this place in the league.
// Otherwise it is the player's own reward, with the current amount of its tween. Each pass looks up the tween again,
// because the tweens change together with the items.
class UILinkTournamentReward {
public:
    // The word is looked up once here, so a pass runs m_run without searching the table again.
    explicit UILinkTournamentReward(Query& q)
        : m_run(findWord(TOURNAMENT_REWARD_WORDS, q.word(), nullptr)),
          m_tweenTicks([&link = q.link()] { link.requestUpdate(); }) {
        q.watch(standingOf(q).prepared());
    }

    void answer(Query& q) {
        // Places count from 1 and rewardOf() from 0, so place 1 asks for rewardOf(0). No tween
        // goes with this reward. A place of 0 or less means the player's own reward.
        if (const std::int32_t place = q.integer("place"); place > 0)
            return answerFor(entryOfGrade(tournamentOf(q).rewardOf(place - 1), q), nullptr, q);
        const TournamentViewModel::Tween tween = entryOfGrade(standingOf(q).rewardTweens(), q);
        // The subscription follows the tween of this pass, or gets null if there is none. The
        // amount comes from the tween, but the type and description come from the static reward,
        // so both lists must have the same order of grades and items.
        m_tweenTicks.safeReconnect(tween ? &tween->ticked() : nullptr);
        answerFor(entryOfGrade(standingOf(q).staticReward(), q), tween.get(), q);
    }

private:
    // An empty word asks whether the item exists; for other words a missing item pushes nothing.
    // The item is rebuilt with the tween's amount so that num and isEmpty follow the count: for an
    // item of 50 whose tween stands at 20, num pushes 20.
    void answerFor(const ItemUnit* item, const TournamentTween* tween, Query& q) const {
        if (q.word().empty())
            q.vote(item != nullptr);
        else if (item)
            m_run(ItemUnit(item->packedType(), tween ? toInt32(tween->value()) : item->num(), item->desc()), q);
    }

    UIWord<const ItemUnit*, Query>::Run m_run;
    SignalSubscription m_tweenTicks;
};

TournamentNeighborsView& rankingOf(const Query& q) {
    return q.view().tournamentScreen().neighbors();
}

// Returns the player with this rank, or an empty description if that player is unknown. The server may have sent only
// the players near the current player.
TournamentNeighbor neighborOfRank(std::int32_t rank, const Query& q) {
    const TournamentViewModel& standing = standingOf(q);
    // With the final values, the player's own row stands at its end position even while myPlace
    // and myScore are still counting. The check comes first, so this row wins over a neighbor with
    // the same rank.
    if (standing.isParticipating() && toInt32(standing.myRankTween()->finalValue()) == rank)
        return {q.world().users().me(), toInt32(standing.myScoreTween()->finalValue()), rank};
    for (const auto& slot : standing.nextNeighbors())
        if (slot && slot->rank == rank)
            return *slot;
    // An unknown player keeps the rank that was asked for, so the word place still gives the right
    // number.
    return {UserDescription::empty(), 0, rank};
}

// Returns the player at a "place" in the league, or else the one at "index" in the ranking on the screen.
std::optional<TournamentNeighbor> findNeighbor(const Query& q) {
    // Place 3 looks for rank 2 and always gives a player, if need be an unknown one. An index
    // outside the ranking gives nothing.
    if (const std::int32_t place = q.integer("place"); place > 0)
        return neighborOfRank(place - 1, q);
    return entry(rankingOf(q).list(), q.integer("index"));
}

// The word place adds the 1 that findNeighbor() took off.
const LinkType<std::optional<TournamentNeighbor>, Query> UILinkTournamentNeighbor{
    .name = "link/tournamentneighbor",
    .logName = "UILinkTournamentNeighbor",
    .watch = [](Query& q) { q.watch(rankingOf(q).listChanged()); },
    .subject = findNeighbor,
    .words{
        {"isFake", [](auto& neighbor, Query& q) { q.vote(TournamentNeighborsView::isFake(neighbor)); }},
        {"user", [](auto& neighbor, Query& q) { q.push(Value::live(*neighbor.description)); }},
        {"place", [](auto& neighbor, Query& q) { q.push(wrappedSum(neighbor.rank, 1)); }},
        {"score", [](auto& neighbor, Query& q) { q.push(neighbor.score); }},
    },
};

// The cup

void watchCup(Query& q) {
    // The reward is read through the cup, so one signal serves both cup links.
    q.watch(tournamentOf(q).cupChanged());
}

const LinkType<TournamentCup*, Query> UILinkTournamentCup{
    .name = "link/tournamentcup",
    .logName = "UILinkTournamentCup",
    .watch = watchCup,
    .subject = [](const Query& q) { return tournamentOf(q).cupOrNull(); },
    .words{
        {"leagueResource", [](auto& cup, Query& q) { pushLeagueResource(cup.league(), q); }},
        {"place", [](auto& cup, Query& q) { q.push(cup.place()); }},
        {"ordinal", [](auto& cup, Query& q) { q.push(ordinal(cup.place())); }},
    },
};

// Null has two causes, no cup or an index outside its reward, and the link can't tell them apart.
const ItemUnit* cupRewardEntry(const Query& q) {
    const TournamentCup* cup = tournamentOf(q).cupOrNull();
    return cup ? entry(cup->reward(), q.integer("index")) : nullptr;
}

const LinkType<const ItemUnit*, Query> UILinkTournamentCupReward{
    .name = "link/tournamentcupreward",
    .logName = "UILinkTournamentCupReward",
    .watch = watchCup,
    .subject = cupRewardEntry,
    .words = rewardWords(),
};

// The links take a missing cup silently. The actions go through this function, which leaves a
// warning.
TournamentCup* cupOrWarning(const Query& q) {
    TournamentCup* cup = tournamentOf(q).cupOrNull();
    if (!cup)
        q.warn("cup not found");
    return cup;
}

void shareCup(const Query& q) {
    const TournamentCup* cup = cupOrWarning(q);
    if (!cup)
        return;
    // The cup's place goes out as it is, without the 1 that is added to a rank.
    if (const std::optional<std::string> entity = cup->shareableEntity())
        q.world().environment().socials().share(*entity, {{"{place}", cup->place()}});
    else
        q.warn("cup has no shareable entity");
}

void claimCup(const Query& q) {
    if (TournamentCup* cup = cupOrWarning(q))
        cup->claim();
}

const ActionType<void, Query> TournamentAction{
    .name = "action/tournament",
    .logName = "UITournamentAction",
    .words{
        {"enterScreen", [](const Query& q) { q.view().enter(View::Screen::TOURNAMENT); }},
        {"leaveScreen", [](const Query& q) { q.view().leave(View::Screen::TOURNAMENT); }},
        {"shareCup", shareCup},
        {"claimCup", claimCup},
    },
};

} // namespace

// The reward link is registered as a class because each such link needs its own m_run and tween
// subscription.
void registerTournamentBindings(TypeFactory& factory) {
    registerTables(factory, UILinkTournament, UILinkTournamentNeighbor, UILinkTournamentCup, UILinkTournamentCupReward,
                   LinkClass<UILinkTournamentReward, Query>{"link/tournamentreward", "UILinkTournamentReward",
                                                            "parameter", wordsOf(TOURNAMENT_REWARD_WORDS)},
                   TournamentAction);
}

} // namespace quintfell
