/*
 * Calculates the ranking of a tournament and the prize for the player's place in it. Only the
 * player's own score is stored; the neighbours' scores are drawn from a generator whose seed
 * depends on the neighbour and the tournament, so each call finds the same ones. The ranking is
 * built from these scores, the rank is searched in it, and the prize follows from the rank.
 * Nothing is cached, so a changed round or score takes effect with the next call.
 */
#include "sandbox/rules/themes/tournament/league.h"

#include "sandbox/rules/neighbours.h"
#include "sandbox/rules/player.h"

#include <algorithm>
#include <cmath>
#include <random>

namespace quintfell::rules {

// Sums one random gain per round. As the seed doesn't contain the round, a later round repeats the
// earlier gains and adds to them, so a score never falls. With a most of 60, a head start of 2 and
// round 3, five gains of 1 to 60 give 5 to 300 points.
static std::int32_t scoreOfNeighbour(const Neighbour& neighbour, const League& league) {
    const Numbers gains = numbers("tournament.neighbours");
    const std::int32_t most = (gains["most"].integer() + gains["mostPerLevel"].integer() * neighbour.level) *
                              numbers("tournament.leagues").at(league.league)["pace"].integer();
    std::minstd_rand form(neighbour.id * 7919 + league.index * 104'729ULL);
    std::int32_t score = 0;
    for (std::int32_t rounds = gains["headStart"].integer() + league.round; rounds > 0; --rounds)
        score += 1 + static_cast<std::int32_t>(form() % most);
    return score;
}

std::vector<League::Entry> League::ranking() const {
    std::vector<Entry> entries;
    if (score >= numbers("tournament.minScore").integer())
        entries.push_back({playerId, score});
    for (const Neighbour& neighbour : neighbours())
        entries.push_back({neighbour.id, scoreOfNeighbour(neighbour, *this)});
    // The player was added first and the sort is stable, which puts them before neighbours with
    // equal scores.
    std::ranges::stable_sort(entries, std::greater(), &Entry::score);
    return entries;
}

std::int32_t League::rank() const {
    const std::vector<Entry> entries = ranking();
    const auto mine = std::ranges::find(entries, playerId, &Entry::userId);
    return mine != entries.end() ? static_cast<std::int32_t>(mine - entries.begin()) : -1;
}

std::int32_t League::scoreOf(std::uint64_t userId) const {
    if (const auto found = std::ranges::find(neighbours(), userId, &Neighbour::id); found != neighbours().end())
        return scoreOfNeighbour(*found, *this);
    return userId == playerId ? score : 0;
}

std::int32_t League::amountOf(const Numbers& range, int end) const {
    return range.at(end).integer() * numbers("tournament.leagues").at(league)["prizes"].integer();
}

// Each grade has at least one place, and the last grade has all remaining ones.
Goods League::prize() const {
    // The player must be in the ranking, so callers check the rank first, as playRounds does.
    const auto population = static_cast<std::int32_t>(ranking().size());
    const std::vector<Numbers> grades = numbers("tournament.grades").entries();
    std::int32_t behind = rank(); // how far the player is behind the grade's first place
    std::int32_t placesLeft = population;
    Goods won;
    for (const Numbers& grade : grades) {
        // The share is rounded down: 10 percent of 25 players are 2 places.
        const std::int32_t size =
            &grade == &grades.back() ? placesLeft : std::max(population * grade["percent"].integer() / 100, 1);
        // Runs from 1 at the grade's first place to 0 at its last. In a grade of 5, the third
        // place is 2 behind and gets 1 - 2 / 4 = 0.5, so a range from 10 to 20 pays 15. The inner
        // maximum avoids a division by zero in a grade of one place.
        const double share = behind <= 0 ? 1 : 1 - behind / std::max(size - 1.0, 1.0);
        if (behind < size)
            for (const Numbers& range : grade["prizes"].entries())
                won.push_back({range.key(), static_cast<std::int32_t>(std::lround(
                                                std::lerp(amountOf(range, 0), amountOf(range, 1), share)))});
        behind -= size;
        placesLeft -= size;
    }
    return won;
}

// The round and the score are read with at(), which throws if they are missing. beginTournament
// sets both when it raises num1 above 0.
League leagueOf(const Player& player) {
    for (const auto& [id, item] : player.home.items)
        if (item.type == Type::debug_tournamentController && item.num1 > 0)
            return {player.id, item.num1, item.num2, item.hidden.at("round"), item.nums.at("curScore")};
    return {player.id};
}

} // namespace quintfell::rules
