#pragma once

#include "core/collection/quasi_singleton.h"
#include "game/raid/attempt_info.h"
#include "servermodel/raid/raid_mission.h"

namespace quintfell {

// The state of the open raid. Agents update it, and empty it when the raid closes.
class RaidGlobals {
public:
    explicit RaidGlobals(const GameServices& services) : m_attack(services), m_leaveRaid(services.leaveRaid) {}

    TheftInfo& theft() { return m_theft; }
    const TheftInfo& theft() const { return m_theft; }
    AttackInfo& attack() { return m_attack; }
    const AttackInfo& attack() const { return m_attack; }

    IObservable& missionChanged() { return m_mission.changed(); }
    const RaidMission* missionOrNull() const { return m_mission.objectOrNull(); }
    bool hasNextRoom() const;
    void goToNextRoom();

    // Ends the raid at the player's wish. Asks the server at most once in five seconds, whatever it answers.
    void finish();

    // True if no cat can act any more, or if there is neither a target nor an open door.
    bool hasNothingToDo() const;

    void updateVisitorCat(VisitorCat& cat);
    void removeVisitorCat(VisitorCat& cat);
    void updateMission(RaidMission& mission) { m_mission.updateObject(mission); }
    void removeMission(RaidMission& mission) { m_mission.removeObject(mission); }

private:
    TheftInfo m_theft;
    AttackInfo m_attack;
    QuasiSingleton<RaidMission> m_mission{"RaidGlobals.mission", false};
    std::function<void(RaidCloseReason)> m_leaveRaid;
};

} // namespace quintfell
