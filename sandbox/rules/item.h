#pragma once

#include "protocol/home_numbers.h"
#include "protocol/messages.h"

#include <map>
#include <optional>
#include <string>

namespace quintfell::rules {

using Type = HomeItemType;

template <class T>
using ByName = std::map<std::string, T, std::less<>>;

// One item in a location, as the server keeps it. The meaning of its values depends on the class of its type.
struct Item {
    struct Timer {
        std::int64_t end = 0; // in game time
        std::int64_t duration = 0;

        bool operator==(const Timer&) const = default;
    };

    std::int32_t id = 0;
    Type type{};
    std::int32_t state = 1;
    std::int32_t num1 = 0;
    std::int32_t num2 = 0;
    std::int64_t num3 = 0;
    std::int64_t num4 = 0;
    bool bit = false;
    ByName<std::int32_t> nums;
    ByName<std::int64_t> longs;
    ByName<bool> flags;
    std::optional<Timer> timer;
    ByName<std::int32_t> hidden; // never sent to the client

    void describe(MsgItems::Item& item) const;

    bool operator==(const Item&) const = default;
};

} // namespace quintfell::rules
