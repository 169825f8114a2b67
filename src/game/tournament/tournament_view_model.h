#pragma once

#include "game/tournament/tournament_calculator.h"
#include "game/tournament/tournament_neighbor.h"
#include "game/tournament/tournament_tween.h"

#include <memory>
#include <vector>

namespace quintfell {

class TournamentController;

// The data for the tournament's screen: the change from what the player last saw to the current state. The screen plays
// the tweens. The best rank is 0, so a negative change of rank means a better place.
class TournamentViewModel {
public:
    // Shared, because a script keeps the tweens that it waits for.
    using Tween = std::shared_ptr<TournamentTween>;

    // The current state of the tournament.
    struct Standing {
        std::int32_t tournamentIdx;
        std::int32_t league;
        const TournamentController& controller;
        std::int32_t minScoreToParticipate;
        const TournamentNeighborList& initialNeighbors;
        const TournamentNeighborList& currentNeighbors;
    };

    explicit TournamentViewModel(const TournamentCalculator& calculator);

    void tick();

    // Prepares the change to the given state. It begins with the state that was prepared last. For a new tournament,
    // the score, the rank and the reward begin with what the player has seen according to the server. The ranking does
    // so only for the first tournament after a log-in.
    void prepare(const Standing& standing);
    IObservable& prepared() { return m_prepared; }

    // Replaces the shown reward by the one that the tweens lead to.
    void promoteReward() { m_staticReward = m_nextReward; }

    std::int32_t league() const { return m_league; }
    std::int32_t minScoreToParticipate() const { return m_minScoreToParticipate; }
    bool isParticipating() const { return m_isParticipating; }

    const Tween& myScoreTween() const { return m_scoreTween; }
    std::int32_t myScoreChange() const { return m_scoreChange; }
    const Tween& myRankTween() const { return m_rankTween; }
    std::int32_t myRankChange() const { return m_rankChange; }

    const TournamentReward& staticReward() const { return m_staticReward; }
    const std::vector<std::vector<Tween>>& rewardTweens() const { return m_rewardTweens; }
    std::int32_t rewardNumDelta() const { return m_rewardNumDelta; }

    const NeighborSlots& prevNeighbors() const { return m_prevNeighbors; }
    const NeighborSlots& nextNeighbors() const { return m_nextNeighbors; }

private:
    // The player's place at one moment. A player without a rank is placed behind all others.
    struct Place {
        std::int32_t score = 0;
        std::int32_t rank = 0;
        bool isRanked = false;
    };

    Tween addTween(double speed, double tickMin);
    void resizeTweens(std::vector<Tween>& row, std::size_t size);
    bool isShown(const TournamentNeighborList& list) const;
    std::int32_t estimatePopulation(const Standing& standing) const;
    void beginTournament(const TournamentController& controller, Place previous, Place current);
    void prepareRewardTweens();

    const TournamentCalculator& m_calculator;
    std::vector<Tween> m_allTweens; // the oldest tween first
    Tween m_scoreTween;
    Tween m_rankTween;
    std::int32_t m_scoreChange = 0;
    std::int32_t m_rankChange = 0;
    std::int32_t m_tournamentIdx = -1;
    std::int32_t m_league = 0;
    bool m_isParticipating = false;
    std::int32_t m_minScoreToParticipate = 0;
    TournamentReward m_staticReward;
    TournamentReward m_nextReward;
    std::vector<std::vector<Tween>> m_rewardTweens;
    std::int32_t m_rewardNumDelta = 0;
    NeighborSlots m_prevNeighbors;
    NeighborSlots m_nextNeighbors;
    Signal m_prepared;
};

} // namespace quintfell
