/*
 * Pairs each bonus type with its name as text, spelled like the enumerator; a new type needs a
 * pair here too.
 */
#include "protocol/upsell_bonus_type.h"

namespace quintfell {

const EnumNames<UpsellBonusType> UPSELL_BONUS_TYPE_NAMES{
    "UpsellBonusType",
    {
        {UpsellBonusType::Unknown, "Unknown"},
        {UpsellBonusType::SameHighestTier, "SameHighestTier"},
        {UpsellBonusType::OneTierAboveHighest, "OneTierAboveHighest"},
        {UpsellBonusType::ThreeTiersAboveHighest, "ThreeTiersAboveHighest"},
        {UpsellBonusType::SameHighestTierTop, "SameHighestTierTop"},
    }};

} // namespace quintfell
