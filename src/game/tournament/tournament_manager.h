#pragma once

#include "core/collection/quasi_singleton.h"
#include "game/tournament/tournament_view_model.h"
#include "servermodel/home/tournament_items.h"

#include <optional>

namespace quintfell {

// The player's current tournament, and the cup of the previous one. The server sends a tournament unasked and in four
// pieces: the controller, the batch reply and two lists of neighbours. The tournament is active while all four are
// there, the first two belong to the latest tournament, and its time isn't up. The lists may still be older.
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

    // The latest tournament that a controller or a batch reply has named.
    std::int32_t lastKnownIndex() const { return m_lastKnown.index; }
    std::int32_t lastKnownLeague() const { return m_lastKnown.league; }
    IObservable& lastKnownTournamentChanged() { return m_lastKnownTournamentChanged; }

    IObservable& scoreUpdated() { return m_scoreUpdated; }

    // Returns the reward for a place in the league, even if nobody has that place yet.
    TournamentReward rewardOf(std::int32_t zeroBasedPosition) const;

    TournamentCup* cupOrNull() const { return m_cup.objectOrNull(); }
    IObservable& cupChanged() { return m_cup.changed(); }

    // The clock for the two times below, or null without a controller.
    Ref<ITimeContext> timeContextOrNull() const;
    // Moments on that clock in milliseconds, unknown without a controller. A next start at 0 means that none is
    // planned.
    std::optional<double> timeToEnd() const { return m_controller ? m_endTime : std::nullopt; }
    std::optional<double> nextStartTime() const { return m_controller ? m_nextStartTime : std::nullopt; }

private:
    struct Tournament {
        bool operator==(const Tournament&) const = default;

        std::int32_t index = 0;
        std::int32_t league = 0;
    };

    // Remembers the tournament if it is later than all before, and returns whether it is.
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
