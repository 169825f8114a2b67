#include "game/home/skill_list.h"
#include "tests/game/home_test.h"

namespace quintfell {
namespace {

TEST_F(HomeTest, ASelectionFollowsWhatIsSelected) {
    const auto cat = addCat("{id: 1}");
    const auto other = addCat("{id: 2}");
    Changes cats(home.selectedCatChanged());
    home.selectCat(*cat);
    home.updateCat(*other);
    home.removeCat(*other);
    EXPECT_EQ(cats.take(), 1);
    home.updateCat(*cat);
    EXPECT_EQ(home.selectedCatOrNull(), cat.get());
    home.removeCat(*cat);
    EXPECT_EQ(home.selectedCatOrNull(), nullptr);
    EXPECT_EQ(cats.take(), 2);

    const auto souls = items.make<Souls>("{id: 3}");
    Changes constructions(home.selectedConstructionChanged());
    home.selectConstruction(*souls);
    home.trackConstructionUpdate(*souls);
    EXPECT_EQ(home.selectedConstructionOrNull(), souls.get());
    home.trackConstructionRemove(*souls);
    EXPECT_EQ(home.selectedConstructionOrNull(), nullptr);
    EXPECT_EQ(constructions.take(), 3);
}

TEST_F(HomeTest, ARaidNeedsRealEnergyAndAGate) {
    configure("{raidEnergyPrice: 3}");
    stats.updateStatsRealValue("home/energy/amount", 2);
    stats.addStatsLocalDelta("home/energy/amount", 5);
    home.startRaid(1234);
    EXPECT_EQ(windows, Lines{"window_message_not_enough_energy"});

    stats.updateStatsRealValue("home/energy/amount", 3);
    home.startSelfRaid();
    EXPECT_EQ(log.take(), Lines{"W [HomeGlobals][startSelfRaid] no dev gates found"});

    const auto gate = items.make<DevGate>("{id: 5}");
    home.updateDevGate(*gate);
    home.startRaid(1234);
    gate->acknowledgeUpdate();
    home.startBotRaid(9);
    EXPECT_EQ(sent.take(), (Lines{"who: 7 item: 5 choice: 1 arg3: 1234 debug_value: 0",
                                  "who: 7 item: 5 choice: 1 arg1: 9 debug_value: 0"}));
    EXPECT_EQ(windows.size(), 1U);
}

TEST_F(HomeTest, OnlyCatsThatCanLearnAreStudents) {
    SkillStudentInfo& student = home.skillStudent();
    const auto young = addCat("{id: 1}");
    const auto first = addCat("{id: 2, isSkillable: true}");
    const auto second = addCat("{id: 3, isSkillable: true}");
    student.selectCat(*young);
    EXPECT_EQ(log.take(), Lines{"W [SkillStudentInfo] failed to select cat: HomeCat: id=1 level=0"});
    EXPECT_EQ(student.catOrNull(), first.get());

    student.selectPrev();
    EXPECT_EQ(student.catOrNull(), second.get());
    items.change("{id: 3}");
    home.updateCat(*second);
    EXPECT_EQ(student.catOrNull(), first.get());
    home.removeCat(*first);
    EXPECT_EQ(student.catsNum(), 0);
}

TEST_F(HomeTest, TheSkillListFollowsItsResource) {
    TestResources::description("conf_some_skills", readYaml("list: [{name: theft}, {text56Offset: {x: 2, y: 3}}]"));
    SkillList skills("conf_some_skills");
    Changes changes(skills.updated());
    EXPECT_EQ(skills.getSkillIfExist(0)->name, "theft");
    EXPECT_EQ(skills.getSkillIfExist(1)->text56Offset.y, 3);
    EXPECT_EQ(skills.getSkillIfExist(-1), nullptr);

    TestResources::description("conf_some_skills", readYaml("list: [{name: attack}]"));
    EXPECT_EQ(skills.getSkillIfExist(1), nullptr);
    EXPECT_EQ(changes.take(), 1);
}

TEST_F(HomeTest, AnAmountIsOneCounterWithItsStat) {
    MaterialsManager& materials = home.materials();
    Changes changes(materials.changed());
    materials.linkStats(3, stats, "home/fish");
    materials.updateRealNum(3, 10);
    materials.updateRealNum(3, 10);
    EXPECT_EQ(stats.getRealValue("home/fish"), 10);

    const ItemUnits twice(2, ItemUnit(3, 8, EarnableDesc::EMPTY));
    EXPECT_TRUE(materials.isLocalEnough(twice));
    materials.subtractLocalDeltas(twice);
    EXPECT_EQ(stats.getLocalValue("home/fish"), 0);
    EXPECT_EQ(materials.itemRealNum(3), 10);
    EXPECT_FALSE(materials.isLocalEnough(twice));
    EXPECT_TRUE(materials.isRealEnough(twice));
    materials.addLocalDeltas(twice);
    EXPECT_EQ(materials.itemLocalNum(3), 10);
    EXPECT_EQ(materials.itemLocalNum(-3), 0);
    EXPECT_EQ(changes.take(), 6);
}

TEST_F(HomeTest, AnUpgradeLeadsOnFromALevelAndCostsWhatCanBeShown) {
    configure("{upgradesMap: [{typeId: 6, upgrades: [{}, {}, {}]}, {typeId: 14, upgrades: [{}]}]}");
    configure(R"({upgradesMap: [{typeId: 6, upgrades: [{time: 5000, playerLevelToUnlock: 2,
        price: [{packedType: 9, num: 1}, {packedType: 1, num: 4}]}, {}]}]})");
    const UpgradesManager& upgrades = home.upgradesManager();
    EXPECT_EQ(upgrades.findUpgrade(6, 1)->duration, 5000);
    EXPECT_EQ(upgrades.findUpgrade(6, 1)->playerLevelToUnlock, 2);
    EXPECT_NE(upgrades.findUpgrade(14, 1), nullptr);
    for (const int level : {0, 3, INT32_MIN})
        EXPECT_EQ(upgrades.findUpgrade(6, level), nullptr) << level;

    const auto incubator = items.make<Incubator>("{id: 1, type: 6}");
    home.materials().updateRealNum(1, 3);
    EXPECT_FALSE(home.isLocalEnoughMaterialsForUpgrade(*incubator, 1));
    home.materials().updateRealNum(1, 4);
    EXPECT_TRUE(home.isLocalEnoughMaterialsForUpgrade(*incubator, 1));
    EXPECT_FALSE(home.isLocalEnoughMaterialsForUpgrade(*incubator, 3));
}

TEST_F(HomeTest, TheFactoryMakesTheRecipeThatThePlayerSees) {
    configure(
        R"({toolFactoryRecipe: [{productType: 1, price: {packedType: 3}}, {productType: 8, price: {packedType: 3}},
        {productType: 1, price: {packedType: 9}}, {productType: 2, price: {packedType: 3, num: 40}}]})");
    EXPECT_EQ(log.take(), (Lines{"W [FactoryRecipe][tryCreate] can't describe product: 8",
                                 "W [ItemUnit][tryCreate] style not found: 9",
                                 "W [FactoryRecipe][tryCreate] can't describe price"}));
    ASSERT_EQ(home.factory().recipes().size(), 2U);
    EXPECT_EQ(home.factory().recipes()[1].price.num(), 40);

    home.factory().startProduction(0);
    const auto factory = items.make<ToolFactory>("{id: 5}");
    home.factory().updateAgent(*factory);
    home.factory().startProduction(2);
    home.factory().startProduction(1);
    EXPECT_EQ(sent.take(), Lines{"who: 7 item: 5 choice: 1 arg1: 3 debug_value: 0"});
}

} // namespace
} // namespace quintfell
