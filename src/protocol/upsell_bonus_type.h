#pragma once

#include "core/text/enum_names.h"

#include <cstdint>

namespace quintfell {

// The bonus for a pack of an offer. It depends on how many tiers the pack lies above the dearest one that the player
// has bought so far.
enum class UpsellBonusType : std::int32_t {
    Unknown = 0,
    SameHighestTier = 1,
    OneTierAboveHighest = 2,
    ThreeTiersAboveHighest = 3,
    SameHighestTierTop = 4, // the same tier, and there is no dearer one
};
extern const EnumNames<UpsellBonusType> UPSELL_BONUS_TYPE_NAMES;

} // namespace quintfell
