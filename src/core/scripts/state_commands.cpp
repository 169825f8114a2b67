/*
 * Both commands make one call on an object that they hold by reference and call finish() before
 * start() returns, so a script doesn't wait for a later frame at either of them.
 */
#include "core/scripts/state_commands.h"

#include "core/events/named_signals.h"
#include "core/stats/game_stats.h"
#include "core/text/concat.h"

namespace quintfell {

void CmdDispatchNamedSignal::start(Finish finish) {
    m_signals.dispatch(m_name);
    finish();
}

std::string CmdDispatchNamedSignal::toString(const std::string&) const {
    return reportInstance("CmdDispatchNamedSignal", m_name);
}

void CmdAddStatsLocalDelta::start(Finish finish) {
    m_stats.addStatsLocalDelta(m_statsName, m_delta);
    finish();
}

std::string CmdAddStatsLocalDelta::toString(const std::string&) const {
    return reportInstance("CmdAddStatsLocalDelta", m_statsName, m_delta);
}

} // namespace quintfell
