/*
 * Connects the UI with the boss fight: a link votes on the state of the boss, and an action
 * attacks or opens and closes the lair. The state is split between the boss in the world and the
 * boss screen in the view, so the link reads and watches both.
 */
#include "bindings/map/map_bindings.h"
#include "bindings/query.h"
#include "game/map/boss_info.h"
#include "servermodel/config/gamec.h"
#include "world/boss/boss_screen.h"
#include "world/view.h"

namespace quintfell {

namespace {

// The battle lock and the result lock have signals of their own, so they are watched beside the
// boss itself.
void watchBoss(Query& q) {
    BossInfo& boss = q.world().boss();
    q.watch(boss.changed(), boss.battleLock().changed(), q.view().bossScreen().resultLock().changed());
}

const LinkType<void, Query> UILinkBoss{
    .name = "link/boss",
    .logName = "UILinkBoss",
    .watch = watchBoss,
    .words{
        {"isReady", [](Query& q) { q.vote(q.world().boss().isReady()); }},
        {"isAttacked", [](Query& q) { q.vote(q.view().bossScreen().attackedLock().isLocked()); }},
        {"isInBattle", [](Query& q) { q.vote(q.world().boss().battleLock().isLocked()); }},
        {"isShowingResult", [](Query& q) { q.vote(q.view().bossScreen().resultLock().isLocked()); }},
    },
};

// The energy check comes before the change of screen, so a player who fails it stays where they
// are.
void enterLair(const Query& q) {
    if (q.world().checkEnergy(q.gamec().bossEnergyPrice()))
        q.view().enter(View::Screen::BOSS);
}

// "enter" and "leave" must name the same screen, or the lair would not close.
const ActionType<void, Query> BossAction{
    .name = "action/boss",
    .logName = "BossAction",
    .words{
        {"attack", [](const Query& q) { q.world().boss().attack(); }},
        {"enter", enterLair},
        {"leave", [](const Query& q) { q.view().leave(View::Screen::BOSS); }},
    },
    .run = [](const Query&) {},
};

} // namespace

void registerBossBindings(TypeFactory& factory) {
    registerTables(factory, UILinkBoss, BossAction);
}

} // namespace quintfell
