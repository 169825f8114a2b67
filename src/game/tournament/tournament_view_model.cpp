/*
 * Turns the state of the tournament into start and end values for the screen to animate between.
 * prepare() first ends the running tweens, then works out the previous and the current place, both
 * rankings and the rewards, and dispatches prepared() once all of it is set. The tweens for score,
 * rank and reward are also kept in m_allTweens, through which tick() reaches them, so a reward
 * tween that is dropped has to leave that list too.
 */
#include "game/tournament/tournament_view_model.h"

#include "core/math/numbers.h"
#include "servermodel/home/tournament_items.h"

#include <algorithm>

namespace quintfell {

// The speed is the share of the remaining way that a tick takes, and the minimum is the smallest
// step. With 100 points left the score moves by 15, but with 40 left by 10, because 15 percent
// would be just 6.
static constexpr double TWEEN_SCORE_SPEED = 0.15;
static constexpr double TWEEN_SCORE_TICK_MIN = 10;
static constexpr double TWEEN_RANK_SPEED = 0.15;
static constexpr double TWEEN_RANK_TICK_MIN = 1;
static constexpr double TWEEN_REWARD_SPEED = 0.15;
static constexpr double TWEEN_REWARD_TICK_MIN = 1;

static std::int32_t totalOfReward(const TournamentReward& reward) {
    std::int32_t total = 0;
    for (const ItemUnits& grade : reward)
        for (const ItemUnit& unit : grade)
            total = wrappedSum(total, unit.num());
    return total;
}

static std::size_t itemsInGrade(const TournamentReward& reward, std::size_t grade) {
    return grade < reward.size() ? reward[grade].size() : 0;
}

// A missing grade or item counts as 0, so its tween counts up from nothing or down to nothing.
static std::int32_t numInGrade(const TournamentReward& reward, std::size_t grade, std::size_t item) {
    return item < itemsInGrade(reward, grade) ? reward[grade][item].num() : 0;
}

// Sets the tween's target, and returns the distance to it.
static std::int32_t aimTween(TournamentTween& tween, std::int32_t target) {
    tween.update(target);
    return toInt32(target - tween.value());
}

// addTween() writes to m_allTweens, so that member has to be declared before the two tweens.
TournamentViewModel::TournamentViewModel(const TournamentCalculator& calculator)
    : m_calculator(calculator),
      m_scoreTween(addTween(TWEEN_SCORE_SPEED, TWEEN_SCORE_TICK_MIN)),
      m_rankTween(addTween(TWEEN_RANK_SPEED, TWEEN_RANK_TICK_MIN)) {}

// Ticks a copy of the list, because the end of a tween may lead to the next prepare(), which drops tweens.
void TournamentViewModel::tick() {
    if (std::ranges::any_of(m_allTweens, &TournamentTween::playing))
        for (const Tween& tween : std::vector(m_allTweens))
            tween->tick();
}

void TournamentViewModel::prepare(const Standing& standing) {
    // Brings the score and the rank to their last targets, where the new change begins. Observers
    // of finished() run here, so the loop walks a copy.
    for (const Tween& tween : std::vector(m_allTweens))
        tween->finishAndStop();

    const TournamentController& controller = standing.controller;
    const bool firstTime = m_tournamentIdx == -1;
    const bool inTournament = controller.index() == standing.tournamentIdx;
    const bool newTournament = standing.tournamentIdx > m_tournamentIdx;
    // Has to come before the places and rankings below, because isShown() compares the lists with
    // these two fields.
    if (newTournament) {
        m_tournamentIdx = standing.tournamentIdx;
        m_league = standing.league;
    }

    const auto placeAt = [&](std::int32_t score, std::int32_t rank) {
        const bool isRanked = inTournament && rank >= 0;
        // Ranks count from 0, so the population itself is the rank just behind the last player: 10
        // in a league of ten.
        return Place{inTournament ? score : 0, isRanked ? rank : estimatePopulation(standing), isRanked};
    };
    const auto slotsAround = [&](Place place, const TournamentNeighborList& list) {
        return inTournament && isShown(list) ? TournamentUtil::adjustNeighbors(list.players, place.score, place.rank)
                                             : NeighborSlots(1);
    };
    const Place previous = placeAt(controller.prevScore(), controller.prevRank());
    const Place current = placeAt(controller.currentScore(), controller.currentRank());
    // Resets the tweens, so it has to run before aimTween() measures the distance from their
    // values.
    if (newTournament)
        beginTournament(controller, previous, current);
    // Must read m_nextNeighbors before the next statement replaces it.
    m_prevNeighbors = newTournament && firstTime ? slotsAround(previous, standing.initialNeighbors) : m_nextNeighbors;
    m_nextNeighbors = slotsAround(current, standing.currentNeighbors);

    m_minScoreToParticipate = standing.minScoreToParticipate;
    m_scoreChange = aimTween(*m_scoreTween, current.score);
    m_rankChange = aimTween(*m_rankTween, current.rank);
    m_isParticipating = current.isRanked;
    m_nextReward = current.isRanked ? m_calculator.describeReward(current.rank, controller.currentPopulation())
                                    : TournamentReward();
    prepareRewardTweens();
    m_prepared.dispatch();
}

bool TournamentViewModel::isShown(const TournamentNeighborList& list) const {
    return !list.players.empty() && list.tournamentIdx == m_tournamentIdx && list.league == m_league;
}

// Returns the number of players in the league. The lists of neighbours may know more players than the controller.
std::int32_t TournamentViewModel::estimatePopulation(const Standing& standing) const {
    const TournamentController& controller = standing.controller;
    const bool hasDroppedOut = controller.prevScore() >= standing.minScoreToParticipate &&
                               controller.currentScore() < standing.minScoreToParticipate;
    std::int32_t population = controller.currentPopulation();
    // The last entry has the highest rank, because players without one are sorted to the front. A
    // last rank of 9 means 10 players, or 9 if the player's score has dropped below the minimum,
    // since this list may still count them.
    if (const TournamentNeighborList& list = standing.initialNeighbors; isShown(list))
        population = std::max(population, wrappedSum(list.players.back().rank, hasDroppedOut ? 0 : 1));
    if (const TournamentNeighborList& list = standing.currentNeighbors; isShown(list))
        population = std::max(population, wrappedSum(list.players.back().rank, 1));
    return population;
}

void TournamentViewModel::beginTournament(const TournamentController& controller, Place previous, Place current) {
    m_scoreTween->reset(previous.score);
    // Without a previous rank the tween starts at the current one, so the change of rank is 0.
    m_rankTween->reset(previous.isRanked ? previous.rank : current.rank);
    m_staticReward = previous.isRanked ? m_calculator.describeReward(previous.rank, controller.prevPopulation())
                                       : m_calculator.describeLowestReward();
}

void TournamentViewModel::prepareRewardTweens() {
    const std::size_t grades = std::max(m_staticReward.size(), m_nextReward.size());
    // Rows beyond the new grades are kept for the loop, which empties them and so takes their
    // tweens out of m_allTweens. With 3 rows and 2 grades, the third row shrinks to nothing before
    // it is cut off below.
    m_rewardTweens.resize(std::max(grades, m_rewardTweens.size()));
    for (std::size_t grade = 0; grade < m_rewardTweens.size(); ++grade) {
        std::vector<Tween>& row = m_rewardTweens[grade];
        resizeTweens(row, std::max(itemsInGrade(m_staticReward, grade), itemsInGrade(m_nextReward, grade)));
        for (std::size_t item = 0; item < row.size(); ++item) {
            // Starts from m_staticReward and not from the tween's last value, so a reward that
            // wasn't promoted counts from the same number again.
            row[item]->reset(numInGrade(m_staticReward, grade, item));
            row[item]->update(numInGrade(m_nextReward, grade, item));
        }
    }
    m_rewardTweens.resize(grades);
    m_rewardNumDelta = wrappedDifference(totalOfReward(m_nextReward), totalOfReward(m_staticReward));
}

void TournamentViewModel::resizeTweens(std::vector<Tween>& row, std::size_t size) {
    for (; row.size() > size; row.pop_back())
        std::erase(m_allTweens, row.back());
    while (row.size() < size)
        row.push_back(addTween(TWEEN_REWARD_SPEED, TWEEN_REWARD_TICK_MIN));
}

TournamentViewModel::Tween TournamentViewModel::addTween(double speed, double tickMin) {
    return m_allTweens.emplace_back(std::make_shared<TournamentTween>(0, speed, tickMin));
}

} // namespace quintfell
