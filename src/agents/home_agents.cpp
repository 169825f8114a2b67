/*
 * Builds the home's agents by letting each theme in turn fill one shared table.
 */
#include "agents/home_agents.h"

#include "agents/home/themes.h"

namespace quintfell {

LocationAgents homeAgents(World& world) {
    LocationTable table("Home", world);
    for (const auto addTheme : HOME_THEMES)
        addTheme(table);
    return table.locationAgents();
}

} // namespace quintfell
