#pragma once

#include "servermodel/users/user_dispatcher.h"

#include <optional>
#include <vector>

namespace quintfell {

// A player in the league. Ranks are counted from 0; -1 means that the player has none.
struct TournamentNeighbor {
    TournamentNeighbor adjustedClone(std::int32_t newScore, std::int32_t newRank) const {
        return {description, newScore, newRank};
    }

    Ref<UserDescription> description;
    std::int32_t score = 0;
    std::int32_t rank = 0;
};

// The shown ranking from the top. The empty slot is the player's own.
using NeighborSlots = std::vector<std::optional<TournamentNeighbor>>;

namespace TournamentUtil {

// Returns 1 for the first position of a group, 0 for the last, and values in between for the others. Returns 0 for a
// position outside the group.
double calcRelativePosition(std::int32_t zeroBasedPosition, std::int32_t participants);

// Returns whether the left player comes first. Players without a rank come first, sorted by id; the others follow,
// sorted by rank.
bool compareNeighbors(const TournamentNeighbor& left, const TournamentNeighbor& right);

// Returns the ranking with the player at the given position. The server's list may be older than the player's own
// numbers, so the ranks are counted anew, and the score of another player is lowered if it is higher than the score
// above it.
NeighborSlots adjustNeighbors(const std::vector<TournamentNeighbor>& players, std::int32_t myPoints,
                              std::int32_t myPosition);

} // namespace TournamentUtil

// The players around the player's own place, sorted by compareNeighbors().
struct TournamentNeighborList {
    // Reads the list from either kind of message. Requests the data of players who aren't known yet.
    template <class Message>
    static TournamentNeighborList create(const Message& message, UserDispatcher& users) {
        TournamentNeighborList list{message.index(), message.league(), {}};
        for (const auto& player : message.neighbor())
            list.players.push_back({users.touchUser(player.user_id()), player.score(), player.zero_based_position()});
        list.sort();
        return list;
    }

    void sort();

    std::int32_t tournamentIdx = 0;
    std::int32_t league = 0;
    std::vector<TournamentNeighbor> players;
};

} // namespace quintfell
