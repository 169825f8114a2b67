/*
 * Checks which coin products are offered again after an earlier purchase, and what bonus an upsell
 * carries. The fixture holds products in rising order of coins and one OfferLots, which takes its
 * bonuses from a shared config before upsell is asked; frequency is static and needs none. Lots
 * point back into the product list by index.
 */
#include "game/home/home_globals.h"
#include "game/modules/offer_lots.h"
#include "tests/bindings/world_stage.h"

namespace quintfell {

class OfferLotsTest : public WorldStage {
protected:
    OfferLotsTest() {
        for (const int coins : {100, 300, 500, 1000, 2500})
            products.push_back(std::make_shared<PaymentProduct>(PaymentProduct{.contentList{{"coins", coins}}}));
    }

    void setBonuses(std::string_view bonuses) {
        lots.applySharedConfig(*testMessage<MsgConfig::SharedConfig>(concat("upsell_bonuses: ", bonuses)),
                               home.stylesLib());
    }

    OfferLots lots;
    std::vector<PaymentProductPtr> products;
};

TEST_F(OfferLotsTest, LieAroundWhatWasBoughtBefore) {
    setBonuses("[{type: 1}, {type: 2}, {type: 3}, {type: 4}]");
    // With 700 bought, the last product not above it is 500 at index 2, which becomes type 1, and
    // 1000 at index 3 becomes type 2. Type 3 would lie two places further, past the end. 9000 is
    // beyond the whole list and leaves type 4 alone.
    const struct {
        int bought;
        const char* upsell; // the index and type of each lot
        const char* frequency;
    } cases[] = {
        {0, "0:1 1:2 3:3 ", "0 1 "},
        {300, "1:1 2:2 4:3 ", "0 1 2 "},
        {700, "2:1 3:2 ", "1 2 3 "},
        {9000, "4:4 ", "3 4 "},
    };
    for (const auto& each : cases) {
        std::string upsell;
        std::string frequency;
        for (const UpsellLot& lot : lots.upsell(products, each.bought))
            upsell += concat(lot.originalIdx, ":", static_cast<int>(lot.type), " ");
        for (const FrequencyLot& lot : OfferLots::frequency(products, each.bought, 10))
            frequency += concat(lot.originalIdx, " ");
        EXPECT_EQ(upsell, each.upsell);
        EXPECT_EQ(frequency, each.frequency);
    }
    EXPECT_TRUE(lots.upsell({}, 0).empty());
    EXPECT_TRUE(OfferLots::frequency({}, 0, 10).empty());
}

TEST_F(OfferLotsTest, CoinsAreRoundedDownAndGoodsUpAndWhatIsUnknownIsLeftOut) {
    setBonuses(R"([{type: 2, bonus_coins_percent: 15, items: [{packed_type: 9, one_per_coins_num: 1},
        {packed_type: 1, one_per_coins_num: 300}, {packed_type: 2, one_per_coins_num: 0}]}])");
    // 1000 coins would hide the rounding of the percentage. With 1005, 15 percent is 150.75 and
    // gives 150, and 1005 / 300 is 3.35 and gives 4.
    products[3] = std::make_shared<PaymentProduct>(PaymentProduct{.contentList{{"coins", 1005}}});
    const std::vector<UpsellLot> found = lots.upsell(products, 500);
    ASSERT_EQ(found.size(), 1u);
    EXPECT_EQ(found[0].bonusCoins(), 150);
    ASSERT_EQ(found[0].items.size(), 2u);
    EXPECT_EQ(found[0].items[0].num(), 4);
    EXPECT_EQ(found[0].items[1].num(), 0);
    EXPECT_EQ(complaints().size(), 2u);
}

} // namespace quintfell
