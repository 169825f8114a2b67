/*
 * Turns a notification's flat list of arguments into item units, two numbers at a time.
 */
#include "agents/home/home_notifications.h"

#include "game/home/home_globals.h"

namespace quintfell {

ItemUnits HomeNotifications::readAllArgsAsItemUnits(const ItemNotify& told, World& world) {
    if (told.args_size() % 2 != 0)
        warning("corrupted");
    ItemUnits units;
    // With five arguments, i takes 0 and 2, and args(4) is left out.
    for (int i = 0; i + 1 < told.args_size(); i += 2)
        ItemUnit::tryAppend(units, told.args(i), told.args(i + 1), world.homeGlobals().stylesLib());
    return units;
}

} // namespace quintfell
