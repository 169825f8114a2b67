/*
 * Reads the neighbours from the numbers on the first call and returns the same list from then on.
 */
#include "sandbox/rules/neighbours.h"

#include "sandbox/rules/numbers.h"

namespace quintfell::rules {

static constexpr std::uint64_t FIRST_NEIGHBOUR_ID = 1001; // the client's bots have the ids below 1000

const std::vector<Neighbour>& neighbours() {
    static const std::vector<Neighbour> all = [] {
        std::vector<Neighbour> read;
        // Ids follow the order of the rows: the third gets 1001 + 2 = 1003.
        for (const Numbers& row : numbers("people.neighbours").entries())
            read.push_back({FIRST_NEIGHBOUR_ID + read.size(), row["name"].text(), row["level"].integer(),
                            row.value()["isFriend"].boolean()});
        return read;
    }();
    return all;
}

} // namespace quintfell::rules
