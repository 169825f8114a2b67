#pragma once

#include "agents/intro/item_mockers.h"

#include <functional>
#include <map>
#include <memory>
#include <string>

namespace quintfell {

// The made-up items, by their names in the script.
using MockedItems = std::map<std::string, MockedItem>;

// Lets the notifications of a script take the same way as the server's. Each record holds the number of a callback.
class MockedNotificationHandler {
public:
    std::shared_ptr<const MsgItems::ItemNotify> buildNotify(std::function<void()> callback);

    // Runs the record's callback. Call this once for each record.
    void updateWorld(const MsgItems::ItemNotify& notification);

private:
    std::map<std::int32_t, std::function<void()>> m_callbacks;
    std::int32_t m_nextId = 1;
};

// Shows the theft, the attack or the victory over the boss that a script's entry describes. Does nothing for any other
// entry.
void showMockedNotification(const Archive& entry, const MockedItems& items, World& world);

} // namespace quintfell
