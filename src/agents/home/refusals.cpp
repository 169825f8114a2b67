// The actions that the server refuses. For each refusal, a window explains the reason.

#include "agents/home/home_notifications.h"
#include "agents/home/themes.h"
#include "game/map/boss_info.h"
#include "ui/state/ui_options.h"
#include "ui/window/ui_dispatcher.h"
#include "world/world.h"

namespace quintfell {

// The lambda captures by copy, including context, which comes in by reference. The default context
// and the Archive built in addHomeRefusals are temporaries, which are gone by the time a
// notification arrives.
static void addRefusal(LocationTable& table, HomeNotificationType type, UIOptions::Id window,
                       const Archive& context = {}) {
    table.notification(type, [=](const ItemNotify&, World& world) {
        HomeNotifications::debug("[", HOME_NOTIFICATION_TYPE_NAMES.toStr(type), "]");
        // These two refusals are also reported to the boss, before the window opens. The others
        // only open their window.
        if (type == HomeNotificationType::NoArmyForBossAttack || type == HomeNotificationType::NotEnoughEnergy)
            world.boss().onAttackRefused();
        UIDispatcher::instance()->openWindow(window, {}, context);
    });
}

void addHomeRefusals(LocationTable& table) {
    using enum HomeNotificationType;
    // NotEnoughFishForAttack opens the same window, but it is handled with the raids, where the
    // attack is also cancelled.
    addRefusal(table, NotEnoughFish, UIOptions::NOT_ENOUGH_FISH_WINDOW);
    addRefusal(table, NotEnoughCoins, UIOptions::NOT_ENOUGH_COINS_WINDOW);
    addRefusal(table, NotEnoughSouls, UIOptions::NOT_ENOUGH_SOULS_WINDOW);
    addRefusal(table, NotEnoughStars, UIOptions::NOT_ENOUGH_STARS_WINDOW);
    addRefusal(table, NotEnoughEnergy, UIOptions::NOT_ENOUGH_ENERGY_WINDOW);
    addRefusal(table, TooManyCatsToIncubate, UIOptions::TOO_MANY_CATS_TO_INCUBATE_WINDOW);
    addRefusal(table, TooFewCatsToMerge, UIOptions::TOO_FEW_CATS_TO_MERGE_WINDOW);
    addRefusal(table, NoArmyForRaid, UIOptions::NO_ARMY_WINDOW);
    // Shares its window with NoArmyForRaid. The flag in the context is what sets the two cases
    // apart.
    addRefusal(table, NoArmyForBossAttack, UIOptions::NO_ARMY_WINDOW, Archive().with("^forBossAttack", true));
}

} // namespace quintfell
