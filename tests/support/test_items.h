#pragma once

#include "core/events/events_queue.h"
#include "core/serialization/json.h"
#include "core/serialization/yaml.h"
#include "network/network_events.h"
#include "protocol/MsgItems.pb.h"
#include "protocol/MsgItemsDesc.pb.h"
#include "protocol/message_coding.h"
#include "servermodel/item.h"
#include "servermodel/server_location.h"

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace quintfell {

// Returns a message of any type, written as YAML: testMessage<MsgItems::ItemList>("{who: 7, deleted: [3]}").
template <class Message>
std::shared_ptr<Message> testMessage(std::string_view yaml) {
    auto message = std::make_shared<Message>();
    readMessage(writeJson(readYaml(yaml)), *message);
    return message;
}

// Returns an item, written as a YAML map: "{id: 5, type: 3, num1: 2, grade: 1, timeTo: 9000, isSkillable: true}". A key
// that isn't a field of the message becomes a named value: a flag, a time or a number.
inline MsgItems::Item testItem(std::string_view yaml) {
    const Value written = readYaml(yaml);
    MsgItems::Item item;
    std::vector<ValueMap::Entry> fields;
    const auto name = [](auto& entry, const std::string& id, auto value) {
        entry.set_id(id);
        entry.set_value(value);
    };
    for (const auto& [key, value] : written.map()) {
        if (MsgItems::Item::descriptor()->FindFieldByName(key))
            fields.emplace_back(key, value);
        else if (value.isBool())
            name(*item.add_flag(), key, value.boolean());
        else if (key == "timeTo" || key == "duration" || key == "nextProductionTime")
            name(*item.add_long_(), key, static_cast<std::uint64_t>(value.number()));
        else
            name(*item.add_num(), key, static_cast<std::int32_t>(value.number()));
    }
    item.MergeFrom(*testMessage<MsgItems::Item>(writeJson(ValueMap(fields))));
    return item;
}

// Returns a descriptor whose values are the same in every state. They are flags, integers or resource ids:
// "{active: true, style: s_cat}".
template <class ItemClass>
MsgItemsDesc::ClientItemDescriptor testDescriptor(std::int32_t type, ItemClass itemClass,
                                                  std::string_view yaml = "{}") {
    const Value written = readYaml(yaml);
    MsgItemsDesc::ClientItemDescriptor descriptor;
    descriptor.set_type(type);
    descriptor.set_item_class(static_cast<std::int32_t>(itemClass));
    const auto always = [](auto& chooser, const auto& value) {
        chooser.add_predicates()->set_operation(1);
        chooser.add_entries()->add_value(value);
    };
    for (const auto& [key, value] : written.map()) {
        auto& field = *descriptor.add_choosers();
        field.set_id(key);
        if (value.isBool())
            always(*field.add_ch_bool(), value.boolean());
        else if (value.isNumber())
            always(*field.add_ch_int(), static_cast<std::int32_t>(value.number()));
        else
            always(*field.add_ch_resource(), value.text());
    }
    return descriptor;
}

inline auto testDescriptorList(std::uint64_t who, const std::vector<MsgItemsDesc::ClientItemDescriptor>& descriptors) {
    auto list = std::make_shared<MsgItemsDesc::ClientItemDescriptorList>();
    list->set_who(who);
    list->mutable_descs()->Assign(descriptors.begin(), descriptors.end());
    return list;
}

// Returns a list of changed items. The list's other fields are given as YAML:
//
//   testItemList(7, {"{id: 5, type: 3}"}, "{deleted: [4]}")
inline auto testItemList(std::uint64_t who, const std::vector<std::string>& changed, std::string_view rest = "{}") {
    auto list = testMessage<MsgItems::ItemList>(rest);
    list->set_who(who);
    for (const std::string& item : changed)
        *list->add_changed() = testItem(item);
    return list;
}

// Collects the messages to the server while it exists.
class SentMessages {
public:
    SentMessages() { take(); }

    // Returns the messages since the last call, each as the fields that are set: "who: 7 item: 5 choice: 1".
    std::vector<std::string> take() {
        EventsQueue::instance().processAll();
        return std::exchange(m_messages, {});
    }

private:
    std::vector<std::string> m_messages;
    Subscription m_subscription = EventsQueue::instance().subscribe<EvSendNetworkMessage>(
        [this](const EvSendNetworkMessage& event) { m_messages.push_back(event.message->ShortDebugString()); });
};

// Makes typed items in the home of player 7, without agents.
class TestHome {
public:
    // Returns a typed item: home.make<Souls>("{id: 5, num1: 40}", "{active: true}"). The other arguments are passed to
    // its constructor.
    template <class Typed, class... Arguments>
    std::shared_ptr<Typed> make(std::string_view item, std::string_view descriptor = "{}", Arguments&&... arguments) {
        auto message = std::make_shared<MsgItems::Item>(testItem(item));
        auto values =
            std::make_shared<MsgItemsDesc::ClientItemDescriptor>(testDescriptor(message->type(), 0, descriptor));
        auto& kept = m_items[message->id()];
        kept = std::make_shared<Item>(location, message, std::make_shared<ItemDescriptor>(values));
        return std::make_shared<Typed>(kept, std::forward<Arguments>(arguments)...);
    }

    // Updates the item with this id, as when the server sends it again.
    void change(std::string_view item) {
        auto message = std::make_shared<MsgItems::Item>(testItem(item));
        m_items.at(message->id())->update(message);
    }

    ServerLocation location{7, {AgentsFactory("TestHome")}};

private:
    std::map<std::int32_t, std::shared_ptr<Item>> m_items;
};

} // namespace quintfell
