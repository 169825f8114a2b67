// Chooses the opponents that the map offers for a raid.

#include "core/text/concat.h"
#include "protocol/MsgMatchingShared.pb.h"
#include "sandbox/rules/neighbours.h"
#include "sandbox/rules/rule_book.h"
#include "sandbox/rules/themes/raids/raids.h"
#include "sandbox/rules/themes/themes.h"

#include <algorithm>

namespace quintfell::rules {

namespace {

// The gate keeps a number under this name: once the player has begun that many raids, the neighbour is offered again.
std::string restOf(std::uint64_t neighbourId) {
    return concat("rest", neighbourId);
}

void offerOpponents(Turn& turn, const MsgMatchingShared::MatchingRequest& request) {
    ByName<std::int32_t> gate = turn.home.the(Type::debug_devGate).hidden;
    std::vector<Neighbour> offered = neighbours();
    std::erase_if(offered, [&](const Neighbour& neighbour) { return gate[restOf(neighbour.id)] > gate["raids"]; });
    std::ranges::stable_sort(
        offered, {}, [&](const Neighbour& neighbour) { return std::abs(neighbour.level - turn.player.level()); });

    MsgMatchingShared::MatchingResult result;
    const auto count = std::min<std::int64_t>(request.limit(), numbers("matching.most").integer());
    for (const Neighbour& neighbour : offered)
        if (result.entries_size() < count)
            result.add_entries(neighbour.id);
    turn.send(result);
}

} // namespace

void letRest(Turn& turn, std::uint64_t hostId) {
    ByName<std::int32_t>& gate = turn.home.the(Type::debug_devGate).hidden;
    if (std::ranges::count(neighbours(), hostId, &Neighbour::id) > 0)
        gate[restOf(hostId)] = gate["raids"] + numbers("matching.restsForRaids").integer();
}

void addMatching(RuleBook& book) {
    book.onMessage<MsgMatchingShared::MatchingRequest>(offerOpponents);
}

} // namespace quintfell::rules
