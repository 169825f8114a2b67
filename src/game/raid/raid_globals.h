#pragma once

#include "core/collection/quasi_singleton.h"
#include "game/raid/attempt_info.h"
#include "servermodel/raid/raid_mission.h"

namespace quintfell {

// The state of the raid that is open. Agents fill it and, when the raid closes, empty it again.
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

    // The player has had enough. The server is asked at most once in five seconds, whatever it answers.
    void finish();

    // No cat may act any more, or there is neither a target nor an open door.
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
