/*
 * Assembles the state of a tournament from parts that arrive separately: the batch reply, two
 * lists of neighbors and the controller. Each handler stores its part and then calls
 * validateStatus, which signals when the tournament becomes active or stops being so. The highest
 * index seen so far decides which tournament counts, and parts that belong to another one keep it
 * inactive.
 */
#include "game/tournament/tournament_manager.h"

#include "core/logger/logger.h"
#include "core/math/numbers.h"
#include "core/text/concat.h"
#include "protocol/MsgTournamentShared.pb.h"

#include <algorithm>
#include <utility>

namespace quintfell {

void TournamentManager::applyBatchReply(const MsgTournamentShared::BatchReply& reply, const StylesLib& styles) {
    // A reply with the same index is accepted and refreshes the data; only a lower one is dropped.
    if (reply.index() < m_batchReply.index)
        return Logger::warning(concat("[Tournament][applyBatchReply] outdated batch reply: recv=", reply.index(),
                                      " known=", m_batchReply.index));
    m_batchReply = {reply.index(), reply.league()};
    // This must come before validateStatus, which compares the parts with the last known
    // tournament. The signal waits until the end, so that its listeners find the new times and
    // rewards in place.
    const bool isNew = learnOf(m_batchReply);
    m_minScoreToParticipate = reply.min_score_to_participate();
    m_endTime = static_cast<double>(reply.end_time());
    // 0 means that the reply names no next start.
    m_nextStartTime =
        static_cast<double>(reply.has_next_start_time() ? reply.next_start_time() + reply.max_refresh_period() : 0);
    m_calculator.update(reply, styles);
    validateStatus();
    if (isNew)
        m_lastKnownTournamentChanged.dispatch();
}

void TournamentManager::initNeighbors(const MsgTournamentShared::NeighborsReply& reply, UserDispatcher& users) {
    m_initialNeighbors = TournamentNeighborList::create(reply, users);
    validateStatus();
}

void TournamentManager::updateNeighbors(const MsgTournamentShared::NeighborsUpdate& update, UserDispatcher& users) {
    m_currentNeighbors = TournamentNeighborList::create(update, users);
    validateStatus();
}

void TournamentManager::updateController(TournamentController& controller) {
    const bool isNew = learnOf({controller.index(), controller.league()});
    m_controller = controller;
    validateStatus();
    if (isNew)
        m_lastKnownTournamentChanged.dispatch();
    // The stored score is replaced before the signal, which fires only if the value differs.
    if (std::exchange(m_knownScore, controller.currentScore()) != controller.currentScore())
        m_scoreUpdated.dispatch();
}

// Ignores an old controller, which may be removed after its successor has arrived.
void TournamentManager::removeController(TournamentController& controller) {
    if (m_controller.get() == &controller)
        m_controller = nullptr;
    validateStatus();
}

// The end time can pass without any message, so the status must be checked regularly as well.
void TournamentManager::tick() {
    m_viewModel.tick();
    validateStatus();
}

void TournamentManager::prepareViewModel() {
    // The dereferences here rely on isReady. The error below reports each part, to show which one
    // was absent.
    if (isReady())
        return m_viewModel.prepare({m_lastKnown.index, m_lastKnown.league, *m_controller, m_minScoreToParticipate,
                                    *m_initialNeighbors, *m_currentNeighbors});
    const auto textOf = [](const std::optional<TournamentNeighborList>& list) {
        return list ? concat(list->players.size(), " players") : "null";
    };
    Logger::error(concat("[Tournament][prepareViewModel][is not ready][controller:",
                         m_controller ? m_controller->debug_report() : "null", " initialNeighbors:",
                         textOf(m_initialNeighbors), " currentNeighbors:", textOf(m_currentNeighbors), "]"));
}

void TournamentManager::markAsSeen() {
    if (m_controller)
        m_controller->markAsSeen();
    else
        Logger::warning("[Tournament][markAsSeen] no controller agent");
}

Ref<ITimeContext> TournamentManager::timeContextOrNull() const {
    return m_controller ? m_controller->scheduleTimeContext() : nullptr;
}

TournamentReward TournamentManager::rewardOf(std::int32_t zeroBasedPosition) const {
    const std::int32_t population = m_controller ? m_controller->currentPopulation() : 0;
    // The league is taken to be at least large enough to contain the place: without a controller,
    // position 9 is computed for 10 players.
    return m_calculator.describeReward(zeroBasedPosition, std::max(population, wrappedSum(zeroBasedPosition, 1)));
}

// Only the index decides what is new, so repeated news of the same tournament returns false and
// sends no second signal.
bool TournamentManager::learnOf(Tournament tournament) {
    if (tournament.index <= m_lastKnown.index)
        return false;
    m_lastKnown = tournament;
    return true;
}

bool TournamentManager::isRunning() const {
    // If the batch reply is already for tournament 8 while the controller is still for 7, the last
    // known one is 8 and nothing runs until the controller catches up.
    if (!isReady() || Tournament{m_controller->index(), m_controller->league()} != m_lastKnown ||
        m_batchReply != m_lastKnown)
        return false;
    const Ref<ITimeContext> clock = timeContextOrNull();
    // Without a clock or an end time the tournament doesn't count as running, and at the exact end
    // time it is over.
    return clock && m_endTime && clock->currentTime() < *m_endTime;
}

void TournamentManager::validateStatus() {
    // The new value is stored before the signal, so listeners read the current state, and repeated
    // checks without a change stay silent.
    if (const bool active = isRunning(); std::exchange(m_isActive, active) != active)
        m_statusChanged.dispatch();
}

} // namespace quintfell
