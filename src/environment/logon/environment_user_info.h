#pragma once

#include "core/serialization/value.h"

#include <cstdint>
#include <optional>
#include <string>

namespace quintfell {

// The web service's information about a player. Missing values are empty or 0.
struct EnvironmentUserInfo {
    // Reads {idHex, profile: {name, avatar, additional: {level, fish, coins}}}.
    explicit EnvironmentUserInfo(const Value& user);

    std::optional<std::uint64_t> id;
    std::string avatar;
    std::string name;
    std::int32_t level;
    std::int32_t fish;
    std::int32_t coins;
};

} // namespace quintfell
