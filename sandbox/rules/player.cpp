/*
 * Turns a player into JSON text and back. Both directions run through the same eachField lists, so
 * each name stands in one place: valueOf builds a tree of values from them, and readInto fills a
 * default Player from the parsed tree. A new field has to be added to its list, or it is lost at
 * the next start.
 */
#include "sandbox/rules/player.h"

#include "core/math/numbers.h"
#include "core/serialization/byte_reader.h"
#include "core/serialization/json.h"

#include <algorithm>

namespace quintfell::rules {

namespace {

// Lets one eachField accept both the const record that valueOf passes and the mutable one that
// readInto fills.
template <class T, class Record>
concept Is = std::same_as<std::remove_const_t<T>, Record>;

// Passes each saved field with its name to the callback, both for writing and for reading.
void eachField(Is<Item::Timer> auto& timer, auto field) {
    field("end", timer.end);
    field("duration", timer.duration);
}

void eachField(Is<Item> auto& item, auto field) {
    field("id", item.id);
    field("type", item.type);
    field("state", item.state);
    field("num1", item.num1);
    field("num2", item.num2);
    field("num3", item.num3);
    field("num4", item.num4);
    field("bit", item.bit);
    field("nums", item.nums);
    field("longs", item.longs);
    field("flags", item.flags);
    field("timer", item.timer);
    field("hidden", item.hidden);
}

void eachField(Is<ServerClock> auto& clock, auto field) {
    field("time", clock.time);
    field("ahead", clock.ahead);
}

void eachField(Is<GameClock> auto& clock, auto field) {
    field("systemTime", clock.systemTime);
    field("gameTime", clock.gameTime);
    field("factor", clock.factor);
}

void eachField(Is<Raid> auto& raid, auto field) {
    field("id", raid.id);
    field("hostId", raid.hostId);
    // The place has no record of its own in the file: its items and last id stand among the raid's
    // fields. The player's home is treated the same way.
    field("items", raid.place.items);
    field("lastItemId", raid.place.lastId);
    field("loot", raid.loot);
    field("extras", raid.extras);
    field("points", raid.points);
    field("exp", raid.exp);
    field("hasWonInLastRoom", raid.hasWonInLastRoom);
}

// These names are the keys in the players' files. If one is renamed, older files load with that
// field's default.
void eachField(Is<Player> auto& player, auto field) {
    field("id", player.id);
    field("name", player.name);
    field("joinTime", player.joinTime);
    field("lastLogin", player.lastLogin);
    field("isGrown", player.isGrown);
    field("mayCheat", player.mayCheat);
    field("serverClock", player.serverClock);
    field("clock", player.clock);
    field("keys", player.keys);
    field("receipts", player.receipts);
    field("themes", player.themes);
    field("goods", player.goods);
    field("deeds", player.deeds);
    field("gifted", player.gifted);
    field("items", player.home.items);
    field("lastItemId", player.home.lastId);
    field("raid", player.raid);
}

// The type picks the branch at compile time, and the order matters: a string has begin() too, so
// it must be taken as convertible before the branch for containers. What is left at the end needs
// an eachField.
template <class T>
Value valueOf(const T& data) {
    ValueMap map;
    if constexpr (std::is_enum_v<T>) {
        return static_cast<std::int32_t>(data);
    } else if constexpr (std::convertible_to<T, Value>) {
        return data;
    } else if constexpr (requires { data.has_value(); }) {
        return data ? valueOf(*data) : Value();
    } else if constexpr (requires { data.begin(); }) {
        for (const auto& [key, entry] : data)
            map.set(concat(key), valueOf(entry));
    } else {
        eachField(data, [&](std::string_view name, const auto& field) { map.set(name, valueOf(field)); });
    }
    return map;
}

// Reads the value into the data. Fields that are missing in the file keep their defaults.
template <class T>
void readInto(T& data, const Value& value) {
    if (value.isNone())
        return;
    // A bool is a scalar as well, so it needs its branch before the general one.
    if constexpr (std::same_as<T, bool>) {
        data = value.boolean();
    } else if constexpr (std::same_as<T, std::string>) {
        data = value.text();
    } else if constexpr (std::is_scalar_v<T>) {
        data = static_cast<T>(static_cast<std::int64_t>(value.number()));
    } else if constexpr (requires { data.has_value(); }) {
        // The content is created with its defaults and then filled. For an absent value the
        // function has already returned, and the optional stays empty.
        readInto(data.emplace(typename T::value_type()), value);
    } else if constexpr (requires { data[std::string()]; }) {
        for (const auto& [key, entry] : value.map())
            readInto(data[key], entry);
    } else if constexpr (requires { data.begin(); }) {
        // Maps without string keys, such as the items, take the key from the entry's own "id" and
        // not from its name in the file.
        for (const auto& [key, entry] : value.map())
            readInto(data[toInt32(entry["id"].number())], entry);
    } else {
        eachField(data, [&](std::string_view name, auto& field) { readInto(field, value[name]); });
    }
}

} // namespace

std::int32_t Player::held(std::string_view goodsName) const {
    // Uses find because operator[] would add an entry, and can't be called on a const map.
    const auto found = goods.find(goodsName);
    return found != goods.end() ? found->second : 0;
}

bool Player::isBeingTaught() const {
    return std::ranges::any_of(home.items, [](const auto& entry) {
        const Item& item = entry.second;
        return item.type == Type::debug_hintHealingAndRevenge || (item.type == Type::debug_bootstrap && item.bit);
    });
}

std::string Player::toJson() const {
    return writeJson(valueOf(*this), 1);
}

Player Player::fromJson(std::string_view text) {
    Player player;
    readInto(player, readJson(text));
    // Valid JSON without an id ends here too, since the id keeps its default. 0 can't be a real
    // id, because whoHas returns it for "nobody".
    if (player.id == 0)
        throw DataError("no player");
    return player;
}

} // namespace quintfell::rules
