#pragma once

#include "sandbox/rules/item.h"

#include <vector>

namespace quintfell::rules {

// The arguments of a notification, which reports what the items alone don't show.
struct Notice {
    std::int32_t arg1 = 0;
    std::int32_t arg2 = 0;
    std::int32_t arg3 = 0;
    std::uint64_t arg5 = 0;
    bool flag1 = false;
    std::vector<std::int32_t> args;
};

// The items of a home or a raid. The rules only change them; the location finds out what to send to the client.
class Location {
public:
    Item& add(Type type);
    void remove(const Item& item) { items.erase(std::int32_t{item.id}); }

    Item* find(std::int64_t id, Type type);
    std::vector<Item*> all(Type type);

    // Returns the only item of a type, such as the player's level.
    Item& the(Type type);
    const Item& the(Type type) const;

    template <class NotificationType>
    void notify(NotificationType type, Notice notice = {}) {
        m_notices.emplace_back(static_cast<std::int32_t>(type), std::move(notice));
    }

    // Sends the item with the next changes, even if it hasn't changed.
    void repeat(std::int32_t id);

    // Adds everything to the list that the client doesn't know yet. Returns false if there is nothing.
    bool tellNews(MsgItems::ItemList& list);

    // Adds all items to the list, for a client that knows nothing yet.
    void tellAll(MsgItems::ItemList& list);

    std::map<std::int32_t, Item> items;
    std::int32_t lastId = 0;

private:
    std::map<std::int32_t, Item> m_told;
    std::vector<std::pair<std::int32_t, Notice>> m_notices;
};

} // namespace quintfell::rules
