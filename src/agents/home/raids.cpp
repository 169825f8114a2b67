// What raids change at home: the journal of raids on the player, and the gains and losses of the player's own raids.

#include "agents/home/home_notifications.h"
#include "agents/home/themes.h"
#include "game/raid/journal.h"
#include "servermodel/home/map_items.h"
#include "ui/state/ui_options.h"
#include "ui/window/ui_dispatcher.h"
#include "world/raid/host_cat_widget.h"
#include "world/view.h"

namespace quintfell {

// An entry is passed on when it comes and when it goes. There is no step for later changes.
static const AgentType<JournalEntryItem> JOURNAL_ENTRY_AGENT{
    .add = [](JournalEntryItem& entry, World& world) { world.journal().addEntry(entry); },
    .remove = [](JournalEntryItem& entry, World& world) { world.journal().removeEntry(entry); },
};

static void refuseAttack(const ItemNotify& told, World& world) {
    HomeNotifications::debug("[NotEnoughFishForAttack]");
    // Opens before the search for the cat, so the player learns the reason even if the widget is
    // gone.
    UIDispatcher::instance()->openWindow(UIOptions::NOT_ENOUGH_FISH_WINDOW);
    // Searches the raid field directly, since HomeNotifications::findWidget looks only in the home
    // field.
    if (auto* victim = world.view().raidField().findWidget<HostCatWidget>(told.arg1()))
        victim->cancelAttack();
    else
        HomeNotifications::warning("cat to cancel attack to not found: ", told.arg1());
}

// Registers a reaction that passes the notification's item units to the given method of RaidField.
// The lambda runs after this function has returned, so it captures type and hold by value, and it
// fetches the raid field only when the notification arrives.
static void addHeldResults(LocationTable& table, HomeNotificationType type, void (RaidField::*hold)(const ItemUnits&)) {
    table.notification(type, [=](const ItemNotify& told, World& world) {
        HomeNotifications::debug("[", HOME_NOTIFICATION_TYPE_NAMES.toStr(type), "]");
        (world.view().raidField().*hold)(HomeNotifications::readAllArgsAsItemUnits(told, world));
    });
}

void addHomeRaids(LocationTable& table) {
    table.agent(HomeItemClass::journalEntry, JOURNAL_ENTRY_AGENT);
    table.notification(HomeNotificationType::NotEnoughFishForAttack, refuseAttack);
    addHeldResults(table, HomeNotificationType::RaidActionProfit, &RaidField::addActionProfit);
    addHeldResults(table, HomeNotificationType::RaidActionPenalty, &RaidField::addActionPenalty);
}

} // namespace quintfell
