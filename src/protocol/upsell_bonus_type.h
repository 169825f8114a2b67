#pragma once

#include "core/text/enum_names.h"

#include <cstdint>

namespace quintfell {

// Which bonus comes with a pack of an offer, by how far the pack lies above the biggest that the player has bought.
enum class UpsellBonusType : std::int32_t {
    Unknown = 0,
    SameHighestTier = 1,
    OneTierAboveHighest = 2,
    ThreeTiersAboveHighest = 3,
    SameHighestTierTop = 4, // and there is no dearer one
};
extern const EnumNames<UpsellBonusType> UPSELL_BONUS_TYPE_NAMES;

} // namespace quintfell
