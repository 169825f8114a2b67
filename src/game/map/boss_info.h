#pragma once

#include "core/collection/quasi_singleton.h"
#include "core/observable/int_lock.h"
#include "servermodel/home/map_items.h"

namespace quintfell {

class GameProcessList;

// The one boss that the player fights. Its rest after a fight is a process, which windows show and skip.
class BossInfo {
public:
    explicit BossInfo(GameProcessList& processes);

    // The boss has come, changed or gone.
    IObservable& changed() { return m_boss.changed(); }

    int totalHP() const;
    bool isReady() const;
    int level() const;

    // The battle begins when the server has answered. A further attack is dropped while it plays, and for five seconds
    // before that.
    void attack();

    // Held while a battle plays, and for the pause after it.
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
