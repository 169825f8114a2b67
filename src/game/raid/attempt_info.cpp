/*
 * Sends a theft or an attack to its target once the guard lets it through. The false result tells
 * the caller that nothing was sent.
 */
#include "game/raid/attempt_info.h"

#include "core/stats/game_stats.h"
#include "servermodel/config/game_options.h"
#include "ui/state/ui_options.h"

namespace quintfell {

bool TheftInfo::steal(FishBox& target, const VisitorCat& thief, const ToolIds& toolIds) {
    if (!m_guard.check())
        return false;
    target.stealBy(thief, toolIds);
    return true;
}

bool AttackInfo::kill(HostCat& victim, const VisitorCat& killer, const ToolIds& toolIds) {
    if (!m_guard.check())
        return false;
    // Having exactly the needed amount is enough: with 10 fish an attack for 10 goes out, and one
    // for 11 opens the window.
    if (victim.fishForAttack(killer) > m_services.stats.getRealValue(GameOptions::STATS_ID_FISH)) {
        m_services.windows.open(UIOptions::NOT_ENOUGH_FISH_WINDOW);
        return false;
    }
    victim.attackBy(killer, toolIds);
    return true;
}

} // namespace quintfell
