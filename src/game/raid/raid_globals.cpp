#include "game/raid/raid_globals.h"

#include "core/logger/logger.h"

namespace quintfell {

bool RaidGlobals::hasNextRoom() const {
    const RaidMission* mission = m_mission.objectOrNull();
    return mission && mission->hasNextRoom();
}

void RaidGlobals::goToNextRoom() {
    if (RaidMission* mission = m_mission.objectOrNull())
        mission->goToNextRoom();
    else
        Logger::warning("[RaidGlobals][goToNextRoom] mission not found");
}

// The guard is static, so that it still holds after a new log-in: the raid that is about to end may be open even then.
void RaidGlobals::finish() {
    static ActionGuard guard;
    if (guard.check())
        m_leaveRaid(RaidCloseReason::ByUI);
}

bool RaidGlobals::hasNothingToDo() const {
    const RaidMission* mission = m_mission.objectOrNull();
    const bool canGoOn = mission && mission->canGoToNextRoom();
    return m_theft.hasNothingToDo(canGoOn) && m_attack.hasNothingToDo(canGoOn);
}

void RaidGlobals::updateVisitorCat(VisitorCat& cat) {
    m_theft.updateVisitorCat(cat);
    m_attack.updateVisitorCat(cat);
}

void RaidGlobals::removeVisitorCat(VisitorCat& cat) {
    m_theft.removeVisitorCat(cat);
    m_attack.removeVisitorCat(cat);
}

} // namespace quintfell
