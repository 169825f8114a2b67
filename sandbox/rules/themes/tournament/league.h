#pragma once

#include "sandbox/rules/goods.h"

#include <cstdint>
#include <vector>

namespace quintfell::rules {

struct Player;

// The state of one player's tournament. The neighbours' scores are calculated from these numbers alone, without dice,
// so they don't have to be saved.
struct League {
    struct Entry {
        std::uint64_t userId = 0;
        std::int32_t score = 0;
    };

    // Returns the players by their score, the best first. The player is only included with enough points, and stands
    // before neighbours with the same score.
    std::vector<Entry> ranking() const;
    std::int32_t rank() const; // counted from 0; -1 if the player isn't in the ranking
    std::int32_t scoreOf(std::uint64_t userId) const;

    // Returns the prize for the player's current place.
    Goods prize() const;

    // Returns the prize for one end of a grade in this league: 0 is the grade's last place, 1 its first.
    std::int32_t amountOf(const Numbers& range, int end) const;

    bool operator==(const League&) const = default;

    std::uint64_t playerId = 0;
    std::int32_t index = 0;
    std::int32_t league = 0;
    std::int32_t round = 0;
    std::int32_t score = 0; // the player's score
};

// Returns the player's latest tournament. The index is 0 before the first one.
League leagueOf(const Player& player);

} // namespace quintfell::rules
