#pragma once

#include "core/text/enum_names.h"

#include <cstdint>

namespace quintfell {

// What the player does with an item.
enum class ActionChoice : std::int32_t {
    Default = 0,
    Activate = 1,
    Collect = 2,
    SkipTimer = 3,
    Steal = 4,
    Kill = 5,
    Cheat = 6,
    BuyAndActivate = 7,
    LearnSkill = 8,
    UpgradeSkill = 9,
    Upgrade = 10,
    MarkRead = 11,
};
extern const EnumNames<ActionChoice> ACTION_CHOICE_NAMES;

} // namespace quintfell
