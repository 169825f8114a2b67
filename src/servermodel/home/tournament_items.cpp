/*
 * Gives the tournament's schedule its clock and writes the reports of the tournament and its cups.
 */
#include "servermodel/home/tournament_items.h"

#include "core/text/concat.h"

namespace quintfell {

Ref<ITimeContext> TournamentController::scheduleTimeContext() const {
    // An item without a context has no clock, so callers must be ready for null.
    return item().context() ? &item().context()->systemTimeContext() : nullptr;
}

std::string TournamentController::debug_report() const {
    return concat(reportAs("TournamentController"), " index=", index(), " league=", league(), " rank=", currentRank(),
                  " score=", currentScore());
}

std::string TournamentCup::debug_report() const {
    return concat(reportAs("TournamentCup"), " index=", index(), " league=", league(), " place=", place());
}

} // namespace quintfell
