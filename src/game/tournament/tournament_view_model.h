#pragma once

#include "game/tournament/tournament_calculator.h"
#include "game/tournament/tournament_neighbor.h"
#include "game/tournament/tournament_tween.h"

#include <memory>
#include <vector>

namespace quintfell {

class TournamentController;

// What the tournament's screen shows: the way from what the player saw last to how things stand now. The screen plays
// the tweens. Ranks count from 0, so a change below 0 is a better place.
class TournamentViewModel {
public:
    // A script keeps those that it waits for.
    using Tween = std::shared_ptr<TournamentTween>;

    // How things stand.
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

    // Sets out from where the last one led; for a new tournament, from what the server says that the player has seen.
    void prepare(const Standing& standing);
    IObservable& prepared() { return m_prepared; }

    // The reward to which the tweens lead becomes the one that is shown.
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
    // The player at one moment. Who has no rank stands behind all others.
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
    std::vector<Tween> m_allTweens; // the oldest first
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
