/*
 * Sends attacks and thefts to the server and then shows them through onAttempt, without waiting
 * for the result. HostCat also computes the price in fish, which goes out with the attack as arg1.
 */
#include "servermodel/raid/raid_targets.h"

#include "core/math/numbers.h"
#include "core/text/concat.h"

#include <algorithm>

namespace quintfell {

void RaidTarget::attempt(const ActionArgs& what, const VisitorCat& cat, const ToolIds& toolIds) {
    send(what.withReceiver(cat.id()).withArgsList(toolIds));
    // Calls a copy, so the running function stays alive even if it replaces onAttempt.
    if (const auto show = onAttempt)
        show(cat, toolIds);
}

HostCat::HostCat(ItemPtr cat, const Gamec& gamec)
    : RaidTarget(std::move(cat)), m_species(item().num("species"), gamec) {}

std::int32_t HostCat::fishForAttack(const VisitorCat& killer) const {
    const double ownFactor = item().num("fishForAttackFactorPromille");
    // Both factors are in promille, hence the two divisions: 2000 and 3000 give 6 fish. A missing
    // factor counts as 0, and the price is then raised to 1.
    return toInt32(std::max(1.0, ownFactor * killer.fishForAttackFactorPromille() / 1000 / 1000));
}

void HostCat::attackBy(const VisitorCat& killer, const ToolIds& toolIds) {
    attempt(action(ActionChoice::Kill).withArg1(fishForAttack(killer)), killer, toolIds);
}

void HostCat::acknowledgeUpdate() {
    m_species.ignoreChange(item().num("species"), "HostCat");
    TypedItem::acknowledgeUpdate();
}

std::string HostCat::debug_report() const {
    return concat(reportAs("HostCat"), " level=", level(), " state=", HOST_CAT_STATE_NAMES.toStr(catState()));
}

} // namespace quintfell
