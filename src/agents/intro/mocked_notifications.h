#pragma once

#include "agents/intro/item_mockers.h"

#include <map>
#include <string>

namespace quintfell {

// By the names that their script gives them.
using MockedItems = std::map<std::string, MockedItem>;

// Shows an outcome that a script has made up: a theft, an attack, a victory over the boss. An entry that names none of
// them does nothing.
void showMockedNotification(const Archive& entry, const MockedItems& items, World& world);

} // namespace quintfell
