/*
 * Keeps a location's items and finds the news for the client by comparing them with m_told, a copy
 * of what was last told. Rules can therefore change items without reporting it. Only notices are
 * queued, and tellNews passes each on once.
 */
#include "sandbox/rules/location.h"

#include "protocol/MsgItems.pb.h"

#include <stdexcept>
#include <utility>

namespace quintfell::rules {

static void describeNotice(std::int32_t type, const Notice& notice, MsgItems::ItemNotify& notify) {
    notify.set_notification_type(type);
    notify.set_arg1(notice.arg1);
    notify.set_arg2(notice.arg2);
    notify.set_arg3(notice.arg3);
    notify.set_arg5(notice.arg5);
    notify.set_flag1(notice.flag1);
    notify.mutable_args()->Add(notice.args.begin(), notice.args.end());
}

// Ids start from 1 and aren't used again after a removal, so tellNews can't take a new item for a
// changed old one.
Item& Location::add(Type type) {
    ++lastId;
    return items[lastId] = {.id = lastId, .type = type};
}

Item* Location::find(std::int64_t id, Type type) {
    const auto found = items.find(static_cast<std::int32_t>(id));
    return found != items.end() && found->second.type == type ? &found->second : nullptr;
}

std::vector<Item*> Location::all(Type type) {
    std::vector<Item*> found;
    for (auto& [id, item] : items)
        if (item.type == type)
            found.push_back(&item);
    return found;
}

Item& Location::the(Type type) {
    return items.at(std::as_const(*this).the(type).id);
}

const Item& Location::the(Type type) const {
    for (const auto& [id, item] : items)
        if (item.type == type)
            return item;
    throw std::logic_error("there is no item of the type " + HOME_ITEM_TYPE_NAMES.toStr(type));
}

void Location::repeat(std::int32_t id) {
    // An empty item has the id 0 and so differs from every item that add has made. An item not
    // told yet needs nothing, as it goes out anyway.
    if (const auto told = m_told.find(id); told != m_told.end())
        told->second = {};
}

bool Location::tellNews(MsgItems::ItemList& list) {
    for (const auto& [id, item] : items)
        if (const auto told = m_told.find(id); told == m_told.end() || told->second != item)
            item.describe(*list.add_changed());
    for (const auto& [id, item] : m_told)
        if (!items.contains(id))
            list.add_deleted(id);
    for (const auto& [type, notice] : std::exchange(m_notices, {}))
        describeNotice(type, notice, *list.add_notifies());
    // Has to come after both comparisons, or nothing would count as news.
    m_told = items;
    return list.changed_size() + list.deleted_size() + list.notifies_size() > 0;
}

void Location::tellAll(MsgItems::ItemList& list) {
    // With nothing told, every item counts as changed and none as deleted. Waiting notices are
    // dropped.
    m_told.clear();
    m_notices.clear();
    list.set_initial(true);
    tellNews(list);
}

} // namespace quintfell::rules
