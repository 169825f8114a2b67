#pragma once

#include <cstdint>
#include <limits>
#include <string>
#include <string_view>

// The id of an item is unique in its location. The highest bit marks the items of a raid; 0 is no item.
namespace quintfell::ItemId {

inline constexpr std::int32_t RAID_BIT = std::numeric_limits<std::int32_t>::min();

constexpr bool isRaidItem(std::int32_t id) {
    return (id & RAID_BIT) != 0;
}

// For people: "17" at home, "r17" in a raid. What can't be read gives 0.
std::string prettify(std::int32_t id);
std::int32_t parsePretty(std::string_view text);

} // namespace quintfell::ItemId
