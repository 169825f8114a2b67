#pragma once

#include "agents/intro/item_mockers.h"

#include <functional>
#include <map>
#include <memory>
#include <string>

namespace quintfell {

// By the names that their script gives them.
using MockedItems = std::map<std::string, MockedItem>;

// Lets what a script tells go the way of the server's notifications: each record names by a number what it does.
class MockedNotificationHandler {
public:
    std::shared_ptr<const MsgItems::ItemNotify> buildNotify(std::function<void()> callback);

    // Once for each record.
    void updateWorld(const MsgItems::ItemNotify& notification);

private:
    std::map<std::int32_t, std::function<void()>> m_callbacks;
    std::int32_t m_nextId = 1;
};

// Shows an outcome that a script has made up: a theft, an attack, a victory over the boss. An entry that names none of
// them does nothing.
void showMockedNotification(const Archive& entry, const MockedItems& items, World& world);

} // namespace quintfell
