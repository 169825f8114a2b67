/*
 * Builds the ranking for the screen from the server's list, which has to be sorted before
 * adjustNeighbors() walks it from the top.
 */
#include "game/tournament/tournament_neighbor.h"

#include "core/math/numbers.h"

#include <algorithm>
#include <limits>

namespace quintfell {

static constexpr std::int32_t NO_RANK = -1;

double TournamentUtil::calcRelativePosition(std::int32_t zeroBasedPosition, std::int32_t participants) {
    if (zeroBasedPosition < 0 || zeroBasedPosition >= participants)
        return 0;
    // A lone participant would lead to a division by zero. Of 5 participants, position 1 gets 1 -
    // 1 / 4 = 0.75.
    return participants == 1 ? 1 : 1 - zeroBasedPosition / (participants - 1.0);
}

bool TournamentUtil::compareNeighbors(const TournamentNeighbor& left, const TournamentNeighbor& right) {
    if (left.rank == NO_RANK)
        return right.rank != NO_RANK || left.description->id() < right.description->id();
    return right.rank != NO_RANK && left.rank < right.rank;
}

NeighborSlots TournamentUtil::adjustNeighbors(const std::vector<TournamentNeighbor>& players, std::int32_t myPoints,
                                              std::int32_t myPosition) {
    NeighborSlots slots;
    bool isPlaced = false;
    std::int32_t nextRank = players.empty() ? 0 : players.front().rank;
    std::int32_t cap = std::numeric_limits<std::int32_t>::max();
    for (const TournamentNeighbor& player : players) {
        // The player's own entry uses up no rank here, because the empty slot stands for it.
        if (player.description->isMe())
            continue;
        // With 75 points at position 4, and others at ranks 3, 4 and 5 with 90, 80 and 70 points,
        // the second of them finds nextRank at 4. The empty slot goes in first, and that player
        // follows with rank 5 and 75 points.
        if (!isPlaced && myPosition <= nextRank) {
            slots.emplace_back();
            isPlaced = true;
            cap = myPoints;
            nextRank = wrappedSum(myPosition, 1);
        }
        cap = std::min(cap, player.score);
        slots.emplace_back(player.adjustedClone(cap, nextRank));
        nextRank = wrappedSum(nextRank, 1);
    }
    if (!isPlaced)
        slots.emplace_back();
    return slots;
}

void TournamentNeighborList::sort() {
    std::ranges::stable_sort(players, TournamentUtil::compareNeighbors);
}

} // namespace quintfell
