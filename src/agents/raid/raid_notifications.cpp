// Shows the outcome of a theft or an attack, and chooses a tool that was just bought.

#include "agents/location_table.h"
#include "agents/raid/raid_agents.h"
#include "core/logger/logger.h"
#include "core/text/concat.h"
#include "game/inventory.h"
#include "protocol/MsgItems.pb.h"
#include "protocol/item_id.h"
#include "ui/state/ui_options.h"
#include "ui/window/ui_dispatcher.h"
#include "world/raid/fish_box_widget.h"
#include "world/raid/host_cat_widget.h"
#include "world/view.h"
#include "world/world.h"

namespace quintfell {

namespace {

using MsgItems::ItemNotify;

std::string raidLogPrefix(const ItemNotify& told) {
    return concat("[RaidNotificationHandler][",
                  RAID_NOTIFICATION_TYPE_NAMES.toStr(RaidNotificationType{told.notification_type()}), "] ");
}

void logOutcome(const ItemNotify& told, std::string_view role, std::string_view more = {}) {
    Logger::debug(concat(raidLogPrefix(told), role, "=", ItemId::prettify(told.arg1()), " points=", told.arg2(), more));
}

template <class Widget>
Widget* widgetOfOutcome(const ItemNotify& told, World& world, std::string_view role) {
    Widget* widget = world.view().raidField().findWidget<Widget>(told.arg1());
    if (!widget)
        Logger::warning(concat(raidLogPrefix(told), role, " widget not found: ", told.arg1()));
    return widget;
}

template <class Widget>
LocationTable::Reaction playOutcome(std::string_view role, void (Widget::*play)(std::int32_t points)) {
    return [=](const ItemNotify& told, World& world) {
        logOutcome(told, role);
        if (Widget* widget = widgetOfOutcome<Widget>(told, world, role))
            (widget->*play)(told.arg2());
    };
}

void playAttackFail(const ItemNotify& told, World& world) {
    logOutcome(told, "victim", concat(" freeKey=", told.flag1()));
    if (auto* widget = widgetOfOutcome<HostCatWidget>(told, world, "target"))
        widget->startAttackFail(told.arg2(), told.flag1());
}

void chooseBoughtTool(const ItemNotify& told, World& world) {
    Logger::debug(concat(raidLogPrefix(told), "id=", ItemId::prettify(told.arg1())));
    if (ActionTool* tool = world.inventory().findActionTool(told.arg1()))
        world.inventory().addToolToActivate(*tool);
    else
        Logger::warning(concat(raidLogPrefix(told), "tool not found: ", told.arg1()));
}

void addRaidRefusal(LocationTable& table, RaidNotificationType type, UIOptions::Id window) {
    table.notification(type, [=](const ItemNotify&, World& world) {
        Logger::debug(concat("[RaidNotificationHandler] [", RAID_NOTIFICATION_TYPE_NAMES.toStr(type), "]"));
        UIDispatcher::instance()->openWindow(window);
        world.view().raidField().cancelWaitingActions();
    });
}

} // namespace

void addRaidNotifications(LocationTable& table) {
    using enum RaidNotificationType;
    table.notification(TheftSuccess, playOutcome("target", &FishBoxWidget::finishTheftChoreographySuccess));
    table.notification(TheftFail, playOutcome("target", &FishBoxWidget::finishTheftChoreographyFail));
    table.notification(AttackSuccess, playOutcome("victim", &HostCatWidget::startAttackSuccess));
    table.notification(AttackFail, playAttackFail);
    table.notification(ActivationRequested, chooseBoughtTool);
    addRaidRefusal(table, NotEnoughEnergy, UIOptions::NOT_ENOUGH_ENERGY_WINDOW);
    addRaidRefusal(table, NotEnoughFish, UIOptions::NOT_ENOUGH_FISH_WINDOW);
}

} // namespace quintfell
