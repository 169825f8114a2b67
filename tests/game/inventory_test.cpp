#include "game/inventory.h"
#include "tests/game/home_test.h"

namespace quintfell {
namespace {

class InventoryTest : public HomeTest {
protected:
    std::shared_ptr<HomeCatTool> addMedicine(int id, HomeCatState curedState, int priority) {
        const std::string style = concat("style_priority_", priority);
        TestResources::description(style, ValueMap{{"priority", priority}});
        auto medicine = items.make<HomeCatTool>(concat("{id: ", id, "}"), concat("{style: ", style, "}"), curedState);
        inventory.updateMedicine(*medicine);
        return medicine;
    }

    std::vector<int> medicinesFor(const HomeCat* cat) const {
        std::vector<int> ids;
        for (const auto& medicine : inventory.getMedicineFor(cat))
            ids.push_back(medicine->id());
        return ids;
    }

    Inventory inventory;
    Changes changes{inventory.changed()};
};

TEST_F(InventoryTest, OffersWhatCuresTheCatByPriority) {
    inventory.updateMedicine(*addMedicine(1, HomeCatState::Injured, 5));
    addMedicine(2, HomeCatState::Injured, 3);
    addMedicine(3, HomeCatState::Injured, 3);
    addMedicine(4, HomeCatState::InComa, 1);
    EXPECT_EQ(changes.take(), 5);
    EXPECT_EQ(medicinesFor(addCat("{num2: 1}").get()), (std::vector{2, 3, 1}));
    EXPECT_EQ(medicinesFor(addCat("{num2: 2}").get()), std::vector{4});
    EXPECT_TRUE(medicinesFor(addCat("{num2: 0}").get()).empty());
    EXPECT_TRUE(medicinesFor(nullptr).empty());
}

TEST_F(InventoryTest, AMedicineOnOfferKeepsItsCatAndGoesWithItsItem) {
    const auto medicine = addMedicine(1, HomeCatState::Injured, 1);
    auto cat = addCat("{id: 9, num2: 1}");
    changes.take();
    inventory.selectHomeCatToolAsLot(*medicine, *addCat("{id: 8}"));
    inventory.selectHomeCatToolAsLot(*medicine, *cat);
    inventory.selectHomeCatToolAsLot(*medicine, *cat);
    EXPECT_EQ(changes.take(), 2);

    cat.reset();
    inventory.selectedLotOrNull()->buyAndActivate();
    EXPECT_EQ(sent.take(), Lines{"who: 7 item: 1 receiver: 9 choice: 7 debug_value: 0"});

    inventory.removeMedicine(*medicine);
    EXPECT_EQ(inventory.selectedLotOrNull(), nullptr);
    inventory.resetLotSelection();
    inventory.removeMedicine(*medicine);
    EXPECT_EQ(changes.take(), 2);
    EXPECT_EQ(
        log.take(),
        Lines{"W [Inventory][removeHomeCatTool] unknown tool: InjuryMedicine: id=1 num=0 priceType=0 priceNum=0"});
}

TEST_F(InventoryTest, APackStaysOnOfferWhenItsItemGoes) {
    inventory.updateToolPurchaseLot(*items.make<RaidTool>("{id: 4, num1: 3}"));
    inventory.selectLot(*inventory.findPurchaseLot(4));
    inventory.removeToolPurchaseLot(*inventory.findPurchaseLot(4));
    EXPECT_EQ(inventory.findPurchaseLot(4), nullptr);
    EXPECT_EQ(inventory.selectedLotOrNull()->tool().packSize(), 3);
    inventory.selectedLotOrNull()->buyAndActivate();
    EXPECT_EQ(sent.take(), Lines{"who: 7 item: 4 choice: 7 debug_value: 0"});
}

} // namespace
} // namespace quintfell
