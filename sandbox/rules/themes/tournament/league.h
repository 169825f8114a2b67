#pragma once

#include "sandbox/rules/goods.h"

#include <cstdint>
#include <vector>

namespace quintfell::rules {

struct Player;

// One player's tournament at one moment. What the neighbours have follows from these numbers alone: no dice are thrown
// for them, and nothing more has to be kept.
struct League {
    struct Entry {
        std::uint64_t userId = 0;
        std::int32_t score = 0;
    };

    // The best first. The player is in it with enough points, and ahead of those who have as many.
    std::vector<Entry> ranking() const;
    std::int32_t rank() const; // -1 for none
    std::int32_t scoreOf(std::uint64_t userId) const;

    // What the player's place wins.
    Goods prize() const;

    // Of a grade's prizes: 0 is that of its last place, 1 that of its first.
    std::int32_t amountOf(const Numbers& range, int end) const;

    bool operator==(const League&) const = default;

    std::uint64_t playerId = 0;
    std::int32_t index = 0;
    std::int32_t league = 0;
    std::int32_t round = 0;
    std::int32_t score = 0; // the player's
};

// As it stands now; with the index 0 before the first one.
League leagueOf(const Player& player);

} // namespace quintfell::rules
