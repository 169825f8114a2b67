#pragma once

#include "core/logger/logger.h"
#include "core/text/concat.h"
#include "protocol/MsgItems.pb.h"
#include "protocol/home_numbers.h"
#include "protocol/messages.h"
#include "servermodel/config/item_unit.h"
#include "world/home/home_field.h"
#include "world/view.h"
#include "world/world.h"

namespace quintfell {

using MsgItems::ItemNotify;

// Helpers for the reactions to the home's notifications.
namespace HomeNotifications {

inline constexpr std::string_view LOG_PREFIX = "[HomeNotificationHandler] ";

template <class... Parts>
void debug(const Parts&... parts) {
    Logger::debug(concat(LOG_PREFIX, parts...));
}

template <class... Parts>
void warning(const Parts&... parts) {
    Logger::warning(concat(LOG_PREFIX, parts...));
}

// Returns the widget of an item, or null after a warning, which names what was looked for.
template <class Widget>
Widget* findWidget(World& world, std::int32_t id, std::string_view what) {
    Widget* widget = world.view().homeField().findWidget<Widget>(id);
    if (!widget)
        warning(what, " not found: ", id);
    return widget;
}

// Reads the notification's arguments as pairs of a packed type and an amount.
ItemUnits readAllArgsAsItemUnits(const ItemNotify& told, World& world);

} // namespace HomeNotifications

} // namespace quintfell
