#pragma once

#include "core/collection/quasi_singleton.h"
#include "game/tournament/tournament_view_model.h"
#include "servermodel/home/tournament_items.h"

#include <optional>

namespace quintfell {

// The tournament that the player is in, and the cup of the one before. The server tells of a tournament unasked and in
// four pieces: the controller, the batch reply and two lists of neighbours. It is active while all are there, agree,
// and its time isn't up.
class TournamentManager {
public:
    void applyBatchReply(const MsgTournamentShared::BatchReply& reply, const StylesLib& styles);
    void initNeighbors(const MsgTournamentShared::NeighborsReply& reply, UserDispatcher& users);
    void updateNeighbors(const MsgTournamentShared::NeighborsUpdate& update, UserDispatcher& users);

    void updateController(TournamentController& controller);
    void removeController(TournamentController& controller);
    void updateCup(TournamentCup& cup) { m_cup.updateObject(cup); }
    void removeCup(TournamentCup& cup) { m_cup.removeObject(cup); }

    void tick();

    void prepareViewModel();
    TournamentViewModel& viewModel() { return m_viewModel; }
    void markAsSeen();

    bool isActive() const { return m_isActive; }
    IObservable& statusChanged() { return m_statusChanged; }

    // The latest that either the controller or a batch reply has named.
    std::int32_t lastKnownIndex() const { return m_lastKnown.index; }
    std::int32_t lastKnownLeague() const { return m_lastKnown.league; }
    IObservable& lastKnownTournamentChanged() { return m_lastKnownTournamentChanged; }

    IObservable& scoreUpdated() { return m_scoreUpdated; }

    // What that place of the league wins, also when nobody has it yet.
    TournamentReward rewardOf(std::int32_t zeroBasedPosition) const;

    TournamentCup* cupOrNull() const { return m_cup.objectOrNull(); }
    IObservable& cupChanged() { return m_cup.changed(); }

    // In milliseconds of this clock, and unknown without a controller. No next start is a start at 0.
    Ref<ITimeContext> timeContextOrNull() const;
    std::optional<double> timeToEnd() const { return m_controller ? m_endTime : std::nullopt; }
    std::optional<double> nextStartTime() const { return m_controller ? m_nextStartTime : std::nullopt; }

private:
    struct Tournament {
        bool operator==(const Tournament&) const = default;

        std::int32_t index = 0;
        std::int32_t league = 0;
    };

    // True when it is a later one than any before.
    bool learnOf(Tournament tournament);
    bool isReady() const { return m_controller && m_initialNeighbors && m_currentNeighbors; }
    bool isRunning() const;
    void validateStatus();

    TournamentCalculator m_calculator;
    TournamentViewModel m_viewModel{m_calculator};
    Ref<TournamentController> m_controller;
    std::optional<TournamentNeighborList> m_initialNeighbors;
    std::optional<TournamentNeighborList> m_currentNeighbors;
    std::int32_t m_minScoreToParticipate = 0;
    std::optional<double> m_endTime;
    std::optional<double> m_nextStartTime;
    Tournament m_batchReply;
    Tournament m_lastKnown;
    std::int32_t m_knownScore = 0;
    bool m_isActive = false;
    QuasiSingleton<TournamentCup> m_cup{"TournamentCup", false};
    Signal m_statusChanged;
    Signal m_lastKnownTournamentChanged;
    Signal m_scoreUpdated;
};

} // namespace quintfell
