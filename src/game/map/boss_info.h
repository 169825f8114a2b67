#pragma once

#include "core/collection/quasi_singleton.h"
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

    // The battle begins when the server has answered; until then a further attack is dropped.
    void attack();

    void updateBoss(Boss& boss) { m_boss.updateObject(boss); }
    void removeBoss(Boss& boss) { m_boss.removeObject(boss); }

private:
    void validateCooldown();

    GameProcessList& m_processes;
    QuasiSingleton<Boss> m_boss{"Boss", true};
    Subscription m_observer;
};

} // namespace quintfell
