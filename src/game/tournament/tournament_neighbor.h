#pragma once

#include "servermodel/users/user_dispatcher.h"

#include <optional>
#include <vector>

namespace quintfell {

// One player of the league. Ranks count from 0; -1 is none.
struct TournamentNeighbor {
    TournamentNeighbor adjustedClone(std::int32_t newScore, std::int32_t newRank) const {
        return {description, newScore, newRank};
    }

    Ref<UserDescription> description;
    std::int32_t score = 0;
    std::int32_t rank = 0;
};

// The ranking as it is shown, from the top. An empty slot is where the player stands.
using NeighborSlots = std::vector<std::optional<TournamentNeighbor>>;

namespace TournamentUtil {

// 1 for the first of a group and 0 for the last, as for a position outside it.
double calcRelativePosition(std::int32_t zeroBasedPosition, std::int32_t participants);

// Whether the left one comes first: those without a rank do, by their ids, and then all others by rank.
bool compareNeighbors(const TournamentNeighbor& left, const TournamentNeighbor& right);

// The server's list may be older than the player's own numbers. This moves the player to where those say, counts the
// ranks anew, and lowers every score that is higher than one above it.
NeighborSlots adjustNeighbors(const std::vector<TournamentNeighbor>& players, std::int32_t myPoints,
                              std::int32_t myPosition);

} // namespace TournamentUtil

// The players around the player, as the server sent them, in order.
struct TournamentNeighborList {
    // From either kind of message. Players who aren't known yet are asked for.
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
