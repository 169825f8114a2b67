/*
 * Turns the entries of a script into items, which the agent factories of the home and the raid
 * then wrap. The key of an entry picks a Mocker, which supplies the item class, a function that
 * fills the descriptor and one that writes the record. create() runs both and then makes the
 * agent, while update() only writes to the existing record. Both rely on the entry having a known
 * key, so namesAKind() has to be asked first. The modes of hints are shared state: describing a
 * hint stores them, and writing one looks them up.
 */
#include "agents/intro/item_mockers.h"

#include "agents/home_agents.h"
#include "agents/raid/raid_agents.h"
#include "core/logger/logger.h"
#include "core/math/numbers.h"
#include "core/text/concat.h"
#include "protocol/MsgItems.pb.h"
#include "protocol/MsgItemsDesc.pb.h"
#include "protocol/chooser_op.h"
#include "protocol/home_numbers.h"
#include "protocol/raid_numbers.h"
#include "servermodel/config/gamec.h"
#include "world/world.h"

#include <algorithm>
#include <variant>

namespace quintfell {
namespace {

// Fills the descriptor of a new item. A value for the state 0 counts in every state.
struct MockedDescriptor {
    void resource(const std::string& id, const Archive& from, std::string_view key, std::int32_t state = 0) {
        // An empty value is logged and leaves the descriptor as it was. The field isn't even
        // created, because field() is called only in the first branch.
        if (const std::string value = from.getString(key); !value.empty())
            fill(*field(id).add_ch_resource(), value, state);
        else
            Logger::warning(concat("[", logName, "] no value found for: ", id));
    }

    void style(const std::string& id) { resource(id, keys, id); }
    void flag(const std::string& id, std::int32_t state) { fill(*field(id).add_ch_bool(), true, state); }

    // Finds the field by its id or adds it, so that several states can share one field. A hint
    // with two modes gets a single "style" field with two choosers, for the states 1 and 2.
    MsgItemsDesc::ClientItemDescriptorChooserField& field(const std::string& id) {
        for (auto& known : *message.mutable_choosers())
            if (known.id() == id)
                return known;
        auto& added = *message.add_choosers();
        added.set_id(id);
        return added;
    }

    // A template, because resource and bool choosers are different message types. Each chooser
    // gets one predicate and one entry with a single value.
    template <class Chooser, class Chosen>
    static void fill(Chooser& chooser, const Chosen& value, std::int32_t state) {
        chooser.set_state(state);
        chooser.add_predicates()->set_operation(static_cast<std::int32_t>(ChooserOp::Absolute));
        chooser.add_entries()->add_value(value);
    }

    MsgItemsDesc::ClientItemDescriptor& message;
    Archive keys;
    std::string_view logName;
    // Belongs to ItemMockers, so the modes stored here outlast this short-lived helper.
    ItemMockers::Modes& modes;
};

// Writes the values of a script's entry into an item record. Fields whose key is missing stay unchanged, except for the
// state of a cat or a box, which every entry sets anew.
struct MockedRecord {
    std::int32_t valueOr(std::string_view key, std::int32_t otherwise) const {
        return keys.hasKey(key) ? keys.getInteger(key) : otherwise;
    }

    // The fallback counts only if the key is missing. An unknown name gives 0, from
    // mockedSpeciesIdx.
    std::int32_t speciesOr(std::int32_t otherwise) const {
        return keys.hasKey("species") ? mockedSpeciesIdx(gamec, keys.getString("species"), concat("[", logName, "]"))
                                      : otherwise;
    }

    // Without the key, the field is written back with its own value.
    void num1(std::string_view key) { item.set_num1(valueOr(key, item.num1())); }
    void holdsKey() { item.set_bit(keys.getBool("hasKey", item.bit())); }

    void named(std::string_view id, std::string_view key) {
        if (keys.hasKey(key))
            set(id, keys.getInteger(key));
    }

    void named(std::initializer_list<std::string_view> ids) {
        for (const std::string_view id : ids)
            named(id, id);
    }

    // Overwrites the number that already has this id, so repeated updates don't pile up
    // duplicates.
    void set(std::string_view id, std::int32_t value) {
        auto& nums = *item.mutable_num();
        const auto known = std::find_if(nums.begin(), nums.end(), [id](const auto& num) { return num.id() == id; });
        auto& num = known != nums.end() ? *known : *item.add_num();
        num.set_id(std::string(id));
        num.set_value(value);
    }

    MsgItems::Item& item;
    Archive keys;
    std::string_view logName;
    const Gamec& gamec;
    const ItemMockers::Modes& modes;
};

struct Mocker {
    std::string_view key;
    std::string_view logName;
    // The enum type that is held here also decides which factory makes the agent.
    std::variant<HomeItemClass, RaidItemClass> itemClass;
    // Runs once, in create(), whereas write also runs with every later update.
    void (*describe)(MockedDescriptor&);
    void (*write)(MockedRecord&);
};

// Lets create() call describe without a check for null.
void describeNothing(MockedDescriptor&) {}

void describeStyle(MockedDescriptor& descriptor) {
    descriptor.style("style");
}

void describeWidgetStyle(MockedDescriptor& descriptor) {
    descriptor.style("widgetStyle");
}

// The server has no such item type, so the amount doesn't mix with what the player really owns.
template <std::int32_t packedType>
void writeCurrency(MockedRecord& record) {
    // Without "num", the count goes on from the amount in the record. An entry with num 100, spent
    // 30 and earned 5 gives 75, and a later one with only spent 10 gives 65.
    const std::int32_t left =
        wrappedDifference(record.valueOr("num", record.item.num1()), record.keys.getInteger("spent"));
    record.item.set_type(packedType);
    record.item.set_num1(wrappedSum(left, record.keys.getInteger("earned")));
}

void writeMission(MockedRecord& record) {
    record.named({"roomIdx", "keysFound", "keysRequired"});
    record.num1("fails");
}

void describeHint(MockedDescriptor& descriptor) {
    std::int32_t state = 0;
    for (const Archive& mode : descriptor.keys.getDescs("modes")) {
        // The first mode gets the state 1, as a value for 0 would count in every state. A mode
        // without a script is logged but still takes up a number, so the states follow the order
        // of the list.
        descriptor.resource("style", mode, "script", ++state);
        descriptor.modes[mode.getString("name")] = state;
    }
}

void writeHint(MockedRecord& record) {
    const std::string mode = record.keys.getString("mode");
    // An entry without a mode leaves the hint in its present state, and so does an unknown mode,
    // after a warning.
    if (mode.empty())
        return;
    if (const auto known = record.modes.find(mode); known != record.modes.end())
        record.item.set_state(known->second);
    else
        Logger::warning("[HintMocker] unknown mode: " + mode);
}

// The key "canKill" counts with any value, even with false.
HostCatState mockedHostState(const Archive& keys) {
    // The order decides when several keys are present: an entry with both "canKill" and "isKilled"
    // gives Normal. With none of them the cat becomes Inactive, also in an update.
    if (keys.hasKey("canKill"))
        return HostCatState::Normal;
    if (keys.getBool("isKilled"))
        return HostCatState::Killed;
    return keys.getBool("isSurvived") ? HostCatState::Survived : HostCatState::Inactive;
}

void writeVictim(MockedRecord& record) {
    record.item.set_num2(static_cast<std::int32_t>(mockedHostState(record.keys)));
    record.num1("level");
    // The check keeps an entry without a species from overwriting the stored one with 0.
    if (record.keys.hasKey("species"))
        record.set("species", record.speciesOr(0));
    record.named({"fishForAttackFactorPromille", "killChanceFactorPromille", "roomIdx"});
    record.holdsKey();
}

// Starts at 1 because the descriptor treats 0 as every state, so a flag for 0 couldn't tell the
// states apart.
enum LootState : std::int32_t { STATE_INACTIVE = 1, STATE_CAN_STEAL, STATE_STOLEN };

// Inactive loot gets neither flag, and that is how it differs from the other two states.
void describeLoot(MockedDescriptor& descriptor) {
    descriptor.style("style");
    descriptor.flag("disabled", STATE_STOLEN);
    descriptor.flag("active", STATE_CAN_STEAL);
}

void writeLoot(MockedRecord& record) {
    record.num1("roomIdx");
    record.holdsKey();
    record.named({"theftChanceFactorPromille"});
    // "canSteal" wins over "isStolen". An entry with neither makes the loot inactive, even if an
    // earlier one made it available.
    record.item.set_state(record.keys.getBool("canSteal")   ? STATE_CAN_STEAL
                          : record.keys.getBool("isStolen") ? STATE_STOLEN
                                                            : STATE_INACTIVE);
}

enum MyCatState : std::int32_t { STATE_ACTIVE = 1, STATE_USED };

void writeMyCat(MockedRecord& record) {
    record.item.set_state(record.keys.getBool("isUsed") ? STATE_USED : STATE_ACTIVE);
    record.num1("level");
    // The species of this cat is kept in num2, while writeVictim stores it as a named number and
    // uses num2 for the state.
    record.item.set_num2(record.speciesOr(record.item.num2()));
    // The skills have shorter keys in the script than ids in the record, so each pair is spelled
    // out.
    record.named("skillTheft", "theft");
    record.named("skillAttack", "attack");
    record.named("skillDefense", "defense");
    record.named("skillIntelligence", "intelligence");
    record.named({"theftChanceFactorPromille", "killChanceFactorPromille", "fishForAttackFactorPromille"});
}

void writeTool(MockedRecord& record) {
    record.num1("power");
    // Counts like writeCurrency, but in num2, since num1 holds the power. With 3 tools in the
    // record, spent 1 leaves 2.
    record.item.set_num2(wrappedDifference(record.valueOr("num", record.item.num2()), record.keys.getInteger("spent")));
}

void writeBoss(MockedRecord& record) {
    record.num1("level");
    record.item.set_num2(record.valueOr("hp", record.item.num2()));
}

// If an entry has several of these keys, the first in this list decides.
const Mocker MOCKERS[] = {
    {"fish", "StyledCurrencyMocker", HomeItemClass::fish, describeWidgetStyle, writeCurrency<-1>},
    {"souls", "StyledCurrencyMocker", HomeItemClass::souls, describeWidgetStyle, writeCurrency<-2>},
    {"coins", "CurrencyMocker", HomeItemClass::coins, describeNothing, writeCurrency<-3>},
    {"mission", "MissionMocker", RaidItemClass::raidMission, describeNothing, writeMission},
    {"hint", "HintMocker", HomeItemClass::hint, describeHint, writeHint},
    {"victim", "VictimMocker", RaidItemClass::hostCat, describeStyle, writeVictim},
    {"loot", "LootMocker", RaidItemClass::fishBox, describeLoot, writeLoot},
    {"myCat", "MyCatMocker", RaidItemClass::visitorCat, [](auto& it) { it.flag("active", STATE_ACTIVE); }, writeMyCat},
    {"thiefTool", "ToolMocker", RaidItemClass::thiefTool, describeStyle, writeTool},
    {"killerTool", "ToolMocker", RaidItemClass::killerTool, describeStyle, writeTool},
    {"boss", "BossMocker", HomeItemClass::boss, [](auto& it) { it.flag("active", 0); }, writeBoss},
};

// The result points into the constant table, so it stays valid. It is null if the entry has none
// of the keys.
const Mocker* mockerOf(const Archive& entry) {
    const auto found = std::ranges::find_if(MOCKERS, [&](const Mocker& mocker) { return entry.hasKey(mocker.key); });
    return found != std::end(MOCKERS) ? found : nullptr;
}

} // namespace

// Only the factories are kept from the two sets of agents. Their notifications aren't used here.
ItemMockers::ItemMockers(World& world, IItemContext& context)
    : m_gamec(world.gamec()),
      m_context(context),
      m_homeAgents(homeAgents(world).factory),
      m_raidAgents(raidAgents(world).factory) {}

bool ItemMockers::namesAKind(const Archive& entry) {
    return mockerOf(entry) != nullptr;
}

MockedItem ItemMockers::create(std::int32_t id, const Archive& entry) {
    const Mocker& mocker = *mockerOf(entry);
    const auto message = std::make_shared<MsgItemsDesc::ClientItemDescriptor>();
    // Both enums are reduced to a plain number here, so the message alone doesn't say which of
    // them it came from.
    message->set_item_class(
        std::visit([](auto number) { return static_cast<std::int32_t>(number); }, mocker.itemClass));
    MockedDescriptor descriptor{*message, entry.getDesc(mocker.key), mocker.logName, m_modes};
    mocker.describe(descriptor);

    MockedItem mocked{std::make_shared<MsgItems::Item>(), nullptr};
    mocked.record->set_id(id);
    // The record has to be filled before the agent is made, so that the agent starts with the
    // entry's values. The agent is still null at this point, which is fine because update()
    // touches only the record.
    update(mocked, entry);
    const AgentsFactory& agents = std::holds_alternative<HomeItemClass>(mocker.itemClass) ? m_homeAgents : m_raidAgents;
    mocked.agent = agents.createForItem(
        std::make_shared<Item>(m_context, mocked.record, std::make_shared<ItemDescriptor>(message)));
    return mocked;
}

// The kind is looked up anew from the entry, so it must be the one that the item was created with.
// Otherwise another kind's values would be written into the record. The agent isn't told of the
// change here.
void ItemMockers::update(const MockedItem& item, const Archive& entry) const {
    const Mocker& mocker = *mockerOf(entry);
    MockedRecord record{*item.record, entry.getDesc(mocker.key), mocker.logName, m_gamec, m_modes};
    mocker.write(record);
}

std::int32_t mockedSpeciesIdx(const Gamec& gamec, const std::string& name, std::string_view logPrefix) {
    const int index = gamec.indexOfCatSpecies(name);
    if (index < 0)
        Logger::warning(concat(logPrefix, " unknown species: ", name));
    // Turns the negative index of an unknown name into 0, so callers get an index of at least 0.
    return std::max(index, 0);
}

} // namespace quintfell
