#pragma once

#include <cstdint>
#include <limits>
#include <string>
#include <string_view>

// Item ids are unique within the home and within a raid. The highest bit marks the items of a raid; 0 means no item.
namespace quintfell::ItemId {

inline constexpr std::int32_t RAID_BIT = std::numeric_limits<std::int32_t>::min();

constexpr bool isRaidItem(std::int32_t id) {
    return (id & RAID_BIT) != 0;
}

// The form for logs and the console: "17" at home, "r17" in a raid. Parsing ignores what follows the number, and
// returns 0 for a text without one.
std::string prettify(std::int32_t id);
std::int32_t parsePretty(std::string_view text);

} // namespace quintfell::ItemId
