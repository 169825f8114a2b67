/*
 * Checks the items of the home: which message each action sends, when a repeated action is held
 * back, and how items read their numbers, rewards and timers. The fixture applies one shared
 * config to Gamec and StylesLib and makes items in a TestHome, whose messages carry the user id 7.
 * SentMessages and Log collect what comes out, and take() hands it over and empties them, so each
 * check sees just what happened since the last one.
 */
#include "protocol/MsgConfig.pb.h"
#include "servermodel/config/gamec.h"
#include "servermodel/config/styles_lib.h"
#include "servermodel/home/collection_builder.h"
#include "servermodel/home/constructions.h"
#include "servermodel/home/counters.h"
#include "servermodel/home/home_cat.h"
#include "servermodel/home/map_items.h"
#include "servermodel/home/quest.h"
#include "servermodel/home/tools.h"
#include "servermodel/home/tournament_items.h"
#include "servermodel/home/tutorial_items.h"
#include "servermodel/modules/purchase_offers.h"
#include "tests/support/fake_clock.h"
#include "tests/support/log.h"
#include "tests/support/test_items.h"
#include "tests/support/test_resources.h"

#include <gtest/gtest.h>

namespace quintfell {
namespace {

using Lines = std::vector<std::string>;

// Gives the tests a configured home. The home is the last member, so it is destroyed first, while
// the clock, the log and the config objects still exist.
class HomeItemsTest : public testing::Test {
protected:
    HomeItemsTest() {
        TestResources::description("style_fish", readYaml("{icon56: fish56}"));
        // Packed type 3 is listed twice and the later style wins, so goods of that type show
        // fish56. Type 4 has an empty style and counts as having none.
        const auto config = testMessage<MsgConfig::SharedConfig>(R"({upgradeBoostPriceZones: [{coinsPerHour: 7}],
            styleMap: [{packedType: 3, style: old}, {packedType: 3, style: style_fish}, {packedType: 4, style: ""}],
            catGrade: [{species: [{name: ginger, index: 0}, {name: tabby, index: 1}]}]})");
        gamec.applySharedConfig(*config);
        styles.applySharedConfig(*config);
    }

    // Runs the action twice on an item with the id 5, and once more after the server has answered. A guarded action is
    // sent only once before the answer.
    template <class Typed, class... Arguments>
    void expectAction(std::string_view fields, bool isGuarded, const std::function<void(Typed&)>& act,
                      Arguments... arguments) {
        // A new item for every call means that no guard is left closed by the action checked
        // before.
        const auto typed = home.make<Typed>("{id: 5, type: 12}", "{}", arguments...);
        act(*typed);
        act(*typed);
        typed->acknowledgeUpdate();
        act(*typed);
        // A guarded action sends on the first call and again after the acknowledgement, which
        // makes 2 equal lines; a free one sends on all 3 calls. The type 12 of the item comes back
        // as debug_value.
        EXPECT_EQ(sent.take(), Lines(isGuarded ? 2 : 3, concat("who: 7 item: 5", fields, " debug_value: 12")));
    }

    FakeClock clock;
    Log log;
    SentMessages sent;
    Gamec gamec;
    StylesLib styles;
    TestHome home;
};

TEST_F(HomeItemsTest, EachActionHasItsShapeAndItsGuard) {
    constexpr bool GUARDED = true;
    constexpr bool FREE = false;
    // These two cats are only targets: their ids 21 and 22 have to appear as receiver or as
    // arguments.
    const auto first = home.make<HomeCat>("{id: 21}", "{}", gamec);
    const auto second = home.make<HomeCat>("{id: 22}", "{}", gamec);

    const auto learn = [](HomeCat& cat) { cat.learnSkill(2); };
    expectAction<HomeCat>(" choice: 8 arg1: 2", GUARDED, learn, gamec);
    const auto upgrade = [](HomeCat& cat) { cat.upgradeSkill(3); };
    expectAction<HomeCat>(" choice: 9 arg1: 3", GUARDED, upgrade, gamec);
    expectAction<HomeCatTool>(
        " receiver: 21 choice: 1", GUARDED, [&](auto& tool) { tool.applyOn(*first); }, HomeCatState::Injured);
    expectAction<HomeCatTool>(
        " receiver: 21 choice: 7", GUARDED, [&](auto& tool) { tool.buyAndApplyOn(*first); }, HomeCatState::InComa);
    expectAction<RaidTool>(" choice: 7", FREE, &RaidTool::buyAndActivate);
    expectAction<Incubator>(" choice: 1", GUARDED, &Incubator::startProduction);
    expectAction<Incubator>(" choice: 0 arg1: 21 arg2: 22", GUARDED, [&](auto& it) { it.startMerge(*first, *second); });
    expectAction<ToolFactory>(" choice: 1 arg1: 4", GUARDED, [](auto& factory) { factory.startProduction(4); });
    expectAction<ToolFactory>(" choice: 2", GUARDED, &ToolFactory::collectProduct);
    expectAction<Souls>(" choice: 3", GUARDED, [&](auto& souls) { souls.processBoost(gamec).boost(); });
    expectAction<Souls>(" choice: 10", FREE, &Souls::upgrade);
    expectAction<Energy>("", FREE, [](auto& energy) { energy.refillBoost().boost(); });
    expectAction<CollectionBuilder>(" arg1: 2", FREE, [](auto& builder) { builder.build(2); });
    expectAction<Bootstrap>(" choice: 11", FREE, &Bootstrap::markIntroCompleted);
    expectAction<HintItem>("", FREE, &HintItem::notify);
    expectAction<Quest>(" choice: 11", FREE, &Quest::markAsSeen, styles);
    expectAction<Quest>(" choice: 2", FREE, &Quest::claimReward, styles);
    expectAction<Boss>(" choice: 1", GUARDED, &Boss::attack);
    expectAction<Boss>(" choice: 3", FREE, [](auto& boss) { boss.cooldownBoost().boost(); });
    expectAction<DevGate>(" choice: 1 arg1: 999", GUARDED, [](auto& gate) { gate.raidBot(999); });
    // This id is too large for 32 bits and travels in arg3, while the bot id above goes into arg1.
    expectAction<DevGate>(" choice: 1 arg3: 5000000000", GUARDED, [](auto& gate) { gate.raid(5'000'000'000); });
    expectAction<DevGate>(" choice: 6", GUARDED, &DevGate::raidYourself);
    expectAction<JournalEntryItem>(" choice: 1", GUARDED, &JournalEntryItem::revenge);
    expectAction<TournamentController>(" choice: 11", FREE, &TournamentController::markAsSeen);
    expectAction<TournamentCup>(" choice: 2", FREE, &TournamentCup::claim);
    // A false argument is sent as an explicit 0 and not left out.
    expectAction<PurchaseOffers>(" choice: 1 arg1: 1 arg2: 0", FREE, [](auto& it) { it.tryActivate(true, false); });
}

TEST_F(HomeItemsTest, AllActionsOfAnItemShareAGuardThatTimeOpens) {
    const auto gate = home.make<DevGate>("{id: 5}");
    // The bot id is one above the largest 32-bit int, so nothing is sent. The call still closes
    // the guard, which is why raidYourself is silent right after it. Once the clock has moved on
    // by 5001 the guard is open again, with no acknowledgement from the server.
    gate->raidBot(2'147'483'648);
    EXPECT_EQ(log.take(), Lines{"W [DevGate][raidBot] invalid bot id: 2147483648"});
    gate->raidYourself();
    EXPECT_EQ(sent.take(), Lines{});
    clock.nextFrame(5001);
    gate->raidYourself();
    EXPECT_EQ(sent.take().size(), 1U);
}

TEST_F(HomeItemsTest, ACatKeepsItsSpeciesAndGrade) {
    const auto cat = home.make<HomeCat>("{id: 5, species: 1, grade: 2}", "{}", gamec);
    // Species and grade are fixed when the cat is made: each attempt to change one leaves a line
    // in the log. Skills do follow the item, and defense is the skill with index 2. An index
    // outside the four skills reads as 0.
    home.change("{id: 5, species: 0, grade: 3, skillDefense: 4}");
    cat->acknowledgeUpdate();
    EXPECT_EQ(log.take().size(), 2U);
    EXPECT_EQ(cat->speciesName(), "tabby");
    EXPECT_EQ(cat->grade(), 2);
    for (const auto& [index, level] : {std::pair{2, 4}, {1, 0}, {4, 0}, {-1, 0}})
        EXPECT_EQ(cat->skillLevel(index), level);
}

TEST_F(HomeItemsTest, AnUpgradeIsPricedByTheTimeLeftAndAProductionByTheServer) {
    home.location.update(testItemList(7, {}, "{gameTime: 1000}"), Clock::now()).apply();
    // With the game time at 1000 the item has 7200001 ms left, two hours and one millisecond. That
    // is three begun hours at 7 coins, so 21. Without isUpgrading the price is the 4 coins that
    // the item itself brings.
    const std::string_view busy = "{id: 5, timeTo: 7201001, duration: 9000000, coinsToSkipTimer: 4}";
    EXPECT_EQ(home.make<Souls>(busy)->processBoost(gamec).priceCoins(), 4);

    const TimerBoost boost = home.make<Souls>(busy, "{isUpgrading: true}")->processBoost(gamec);
    EXPECT_EQ(boost.priceCoins(), 21);
    // One millisecond less leaves exactly two hours, so 14. The boost was made before and still
    // shows the new price, because it works the price out when asked; the tick is what moves the
    // time of the location.
    clock.advance(1);
    home.location.tick();
    EXPECT_EQ(boost.priceCoins(), 14);

    // A timeTo of 0 that is present makes a timer, while a duration alone does not.
    EXPECT_TRUE(home.make<Souls>("{id: 5, timeTo: 0}")->timer());
    EXPECT_FALSE(home.make<Souls>("{id: 5, duration: 5}")->timer());
}

TEST_F(HomeItemsTest, AnItemMayOutliveItsLocation) {
    // The temporary TestHome is gone at the end of this statement, so the item is left without its
    // location. Actions then send nothing and the price is 0, although the item has a timer and is
    // upgrading.
    const auto souls = TestHome().make<Souls>("{id: 5, timeTo: 9}", "{isUpgrading: true}");
    souls->upgrade();
    EXPECT_EQ(sent.take(), Lines{});
    EXPECT_EQ(souls->processBoostPriceCoins(gamec), 0);
}

TEST_F(HomeItemsTest, AQuestKeepsItsFirstRewardOfGoodsThatHaveAStyle) {
    // Of the three rewards only the last one stays: the first has a style but no number and is
    // dropped without a warning, and the second has a number but no style.
    const auto quest = home.make<Quest>(
        "{id: 5, rewardType0: 3, rewardType1: 4, rewardNum1: 1, rewardType2: 3, rewardNum2: 50}", "{}", styles);
    EXPECT_EQ(log.take(), Lines{"W [ItemUnit][tryCreate] style not found: 4"});
    // The new item data has no reward fields, and the quest still shows the 50 that it read when
    // it was made.
    home.change("{id: 5, num2: 6}");
    ASSERT_EQ(quest->rewardItems().size(), 1U);
    EXPECT_EQ(quest->rewardItems()[0].num(), 50);
    EXPECT_EQ(quest->rewardItems()[0].desc().icon56, "fish56");

    TestResources::description("quest_fish", readYaml("{goalText: text_goal}"));
    // Every {0} in the text is replaced, not just the first, and the number comes from num2.
    TestResources::text("text_goal", "Catch {0}, all {0}!");
    const auto described = home.make<Quest>("{id: 6, num2: 5}", "{style: quest_fish}", styles);
    EXPECT_EQ(described->text(described->desc().goalText), "Catch 5, all 5!");
}

TEST_F(HomeItemsTest, ThePiecesOfACollectionAreNamedValues) {
    // The plain field num3 and the named value num3 are different things: the report shows the 7
    // from the list and not the 9.
    const auto collection = home.make<Collection>("{id: 5, type: 24, num3: 9, num: [{id: num3, value: 7}]}");
    EXPECT_EQ(collection->packedType(3), -387);
    EXPECT_EQ(collection->debug_report(), "Collection: id=5 type=collectionPaint[0,0,0,7,0]");
}

TEST_F(HomeItemsTest, AJournalEntryNamesItsEnemyAndTheDamage) {
    const auto raid = home.make<JournalEntryItem>(
        "{id: 5, num4: 1234, killedCatLevel0: 4, killedCatLevel1: 7, stolenFishBoxSize0: 2}");
    // The timestamp stands between the two compared parts, so its value is left open.
    EXPECT_TRUE(raid->debug_report().starts_with("JournalEntryAgent: id=5 enemy=1234 timestamp="));
    EXPECT_TRUE(raid->debug_report().ends_with(" cats=4,7 fish=2"));
}

} // namespace
} // namespace quintfell
