/*
 * Checks that numbers and names of the protocol survive a round trip: item types packed into one
 * integer, item ids written for people, and the names of enum values.
 */
#include "protocol/chooser_op.h"
#include "protocol/home_numbers.h"
#include "protocol/item_id.h"
#include "protocol/item_type.h"
#include "protocol/upsell_bonus_type.h"

#include <gtest/gtest.h>

namespace quintfell {
namespace {

// A type without a sub-index is packed as it is. Otherwise the result is -(type * 16 + subIndex),
// so 3 and 5 give -53, and the sign tells both forms apart.
TEST(ItemType, PacksAndUnpacks) {
    const struct {
        std::int32_t type, subIndex, packed;
    } cases[] = {{14, -1, 14}, {3, 0, -48}, {3, 5, -53}, {0, 7, -7}, {-(1 << 27), 0, ItemId::RAID_BIT}};
    for (const auto& [type, subIndex, packed] : cases) {
        EXPECT_EQ(ItemType(type, subIndex).packedType(), packed);
        const ItemType unpacked = ItemType::fromPackedType(packed);
        EXPECT_EQ(unpacked.type(), type);
        EXPECT_EQ(unpacked.subIndex(), subIndex);
        EXPECT_EQ(unpacked.hasSubIndex(), packed < 0);
    }
}

TEST(ItemId, IsWrittenAndReadForPeople) {
    // The raid bit is the top one and is written as "r". In -1 all bits are set, which leaves
    // 2147483647 after it.
    const std::pair<std::int32_t, const char*> cases[] = {
        {17, "17"}, {0, "0"}, {ItemId::RAID_BIT | 5, "r5"}, {-1, "r2147483647"}};
    for (const auto& [id, text] : cases) {
        EXPECT_EQ(ItemId::prettify(id), text);
        EXPECT_EQ(ItemId::parsePretty(text), id);
    }
    for (const char* text : {"r0", "r", "rx", ""})
        EXPECT_EQ(ItemId::parsePretty(text), 0) << text;
}

// If two numbers shared a name, it could be read back as only one of them, and the other would
// fail.
template <class Enum>
void expectNames(const EnumNames<Enum>& names, Enum first, Enum last) {
    for (auto value = static_cast<int>(first); value <= static_cast<int>(last); ++value)
        EXPECT_EQ(names.fromStr(names.toStr(Enum{value})), Enum{value}) << value;
}

TEST(EnumNames, EachNumberOfTheServerHasANameOfItsOwn) {
    expectNames(HOME_ITEM_CLASS_NAMES, HomeItemClass::none, HomeItemClass::purchaseOffers);
    expectNames(CHOOSER_OP_NAMES, ChooserOp::Absolute, ChooserOp::ByLinkedType);
    expectNames(UPSELL_BONUS_TYPE_NAMES, UpsellBonusType::Unknown, UpsellBonusType::SameHighestTierTop);
}

} // namespace
} // namespace quintfell
