#pragma once

#include "core/collection/quasi_singleton.h"
#include "core/observable/int_lock.h"
#include "servermodel/home/map_items.h"

namespace quintfell {

class GameProcessList;

// The boss that the player fights. Its rest after a fight is a process, which windows can show and skip.
class BossInfo {
public:
    explicit BossInfo(GameProcessList& processes);

    // Fires when the boss was added, changed or removed.
    IObservable& changed() { return m_boss.changed(); }

    int totalHP() const;
    bool isReady() const;
    int level() const;

    // The battle begins when the server has answered. Further attacks are dropped until then, for five seconds at most,
    // and again while battleLock() is locked.
    void attack();

    // Called when the server has refused an attack. The next one is allowed at once then.
    void onAttackRefused();

    // Locked while a battle is shown, and during the pause after it.
    IntLock& battleLock() { return m_battleLock; }

    void updateBoss(Boss& boss) { m_boss.updateObject(boss); }
    void removeBoss(Boss& boss) { m_boss.removeObject(boss); }

private:
    void validateCooldown();

    GameProcessList& m_processes;
    QuasiSingleton<Boss> m_boss{"Boss", true};
    IntLock m_battleLock{"BossScreen.battleLock"};
    Subscription m_observer;
};

} // namespace quintfell
