/*
 * Checks what a raid remembers and sends on the client, and how the journal and the results of
 * raids are built. The fixture gives one RaidGlobals a visitor cat, a fish box and a host cat, and
 * keeps an Inventory beside it. Where the raid or the inventory must notice a changed item, a test
 * alters it with items.change() and then hands it to the matching update method. Sent messages and
 * log lines are recorded, and take() empties the record that it returns.
 */
#include "core/scripts/commands.h"
#include "game/inventory.h"
#include "game/raid/gameplay_calculator.h"
#include "game/raid/journal.h"
#include "game/raid/raid_globals.h"
#include "game/results/mission_result_manager.h"
#include "protocol/MsgRaidShared.pb.h"
#include "tests/game/home_test.h"

namespace quintfell {

class RaidStateTest : public HomeTest {
protected:
    using enum ActionTool::Kind;

    RaidStateTest() {
        raid.updateVisitorCat(*visitor);
        raid.theft().updateFishBox(*box);
        raid.attack().updateHostCat(*host);
    }

    // Tools of the same priority share one style, since it is named after the number. The power
    // goes into num1 and raises a chance by that many percent. num2 is 1 because a tool with 0
    // there adds nothing.
    std::shared_ptr<ActionTool> addTool(int id, ActionTool::Kind kind, int power, int priority) {
        const std::string style = concat("style_tool_", priority);
        TestResources::description(style, readYaml(concat("{priority: ", priority, "}")));
        auto tool = items.make<ActionTool>(concat("{id: ", id, ", num1: ", power, ", num2: 1}"),
                                           concat("{style: ", style, "}"), kind);
        inventory.updateActionTool(*tool);
        return tool;
    }

    ToolIds relevantTools() const {
        ToolIds ids;
        for (const auto& tool : inventory.getRelevantActionTools(raid))
            ids.push_back(tool->id());
        return ids;
    }

    RaidGlobals raid{services};
    Inventory inventory;
    // The factors of both sides are multiplied: a theft has 80 * 0.5 = 40 percent, a kill 60 * 1 =
    // 60 percent, and an attack costs 2.5 * 48.2 = 120.5 fish, cut to 120.
    std::shared_ptr<VisitorCat> visitor = items.make<VisitorCat>(
        "{id: 1, theftChanceFactorPromille: 80000, killChanceFactorPromille: 60000, fishForAttackFactorPromille: 2500}",
        "{active: true}", gamec);
    std::shared_ptr<FishBox> box = items.make<FishBox>("{id: 2, theftChanceFactorPromille: 500}", "{active: true}");
    std::shared_ptr<HostCat> host =
        items.make<HostCat>("{id: 3, killChanceFactorPromille: 1000, fishForAttackFactorPromille: 48200}", "{}", gamec);
};

// Updating the visitor cat stands for the server's answer. Until then a second steal() sends
// nothing and does not call onAttempt, so shown stays at the 2 tools of the first call.
TEST_F(RaidStateTest, AnAttemptIsSentAndShownOnceUntilTheServerAnswers) {
    int shown = 0;
    box->onAttempt = [&](const VisitorCat&, const ToolIds& tools) { shown += static_cast<int>(tools.size()); };
    EXPECT_TRUE(raid.theft().steal(*box, *visitor, {8, 9}));
    EXPECT_FALSE(raid.theft().steal(*box, *visitor, {8, 9}));
    EXPECT_EQ(sent.take(), Lines{"who: 7 item: 2 receiver: 1 choice: 4 args: 8 args: 9 debug_value: 0"});
    EXPECT_EQ(shown, 2);

    raid.updateVisitorCat(*visitor);
    EXPECT_TRUE(raid.theft().steal(*box, *visitor, {}));
}

TEST_F(RaidStateTest, TheServerIsAskedToEndARaidOnceInFiveSeconds) {
    int asked = 0;
    services.leaveRaid = [&](RaidCloseReason reason) { asked += reason == RaidCloseReason::ByUI; };
    // Created after leaveRaid was replaced, so that it gets the counting function. Its calls to
    // finish() fall at 0, 2501 and 5002 ms, the last one just past the five seconds.
    RaidGlobals left(services);
    for (const int expected : {1, 1, 2}) {
        left.finish();
        EXPECT_EQ(asked, expected);
        clock.nextFrame(2501);
    }
}

TEST_F(RaidStateTest, AnAttackNeedsItsFishAsTheServerCountsThem) {
    // The local delta of 50 does not count, so the player is one fish short of 120. The second
    // refusal opens no second window.
    stats.updateStatsRealValue("home/fish", 119);
    stats.addStatsLocalDelta("home/fish", 50);
    EXPECT_FALSE(raid.attack().kill(*host, *visitor, {}));
    EXPECT_FALSE(raid.attack().kill(*host, *visitor, {}));
    EXPECT_EQ(windows, Lines{"window_message_not_enough_fish"});

    stats.updateStatsRealValue("home/fish", 120);
    raid.attack().updateHostCat(*host);
    EXPECT_TRUE(raid.attack().kill(*host, *visitor, {}));
    EXPECT_EQ(sent.take(), Lines{"who: 7 item: 3 receiver: 1 choice: 5 arg1: 120 debug_value: 0"});

    // The product is 2.5 * 0.1 = 0.25, but an attack costs at least 1 fish.
    items.change("{id: 3, fishForAttackFactorPromille: 100}");
    EXPECT_EQ(host->fishForAttack(*visitor), 1);
}

TEST_F(RaidStateTest, ARaidIsOverWithoutTargetsAndKeysOrWithoutCats) {
    raid.attack().selectVictim(*host);
    // With num2 at 2 the host is no longer a victim and loses its selection. The box still keeps
    // the raid going.
    items.change("{id: 3, num2: 2}");
    raid.attack().updateHostCat(*host);
    EXPECT_EQ(raid.attack().victimOrNull(), nullptr);
    EXPECT_FALSE(raid.hasNothingToDo());

    raid.theft().removeFishBox(*box);
    // Once the targets are gone, the keys decide. Finding 2 of 3 is too few, and a mission that
    // requires 0 gives no reason to stay either.
    const auto mission = items.make<RaidMission>("{id: 4, keysFound: 2, keysRequired: 3}");
    raid.updateMission(*mission);
    EXPECT_TRUE(raid.hasNothingToDo());
    items.change("{id: 4, keysFound: 3, keysRequired: 0}");
    EXPECT_TRUE(raid.hasNothingToDo());
    items.change("{id: 4, keysFound: 3, keysRequired: 3}");
    EXPECT_FALSE(raid.hasNothingToDo());

    raid.removeVisitorCat(*visitor);
    EXPECT_TRUE(raid.hasNothingToDo());
}

// Lower priority numbers come first, and 11 precedes 12 where both have 3. Tool 14 has no style,
// which costs one log line and puts it last. Selecting the host replaces the box, so thief tools
// give way to killer tools while the universal one stays.
TEST_F(RaidStateTest, ToolsStandByPriorityAndFollowTheSelection) {
    addTool(10, THIEF, 0, 5);
    addTool(11, UNIVERSAL, 0, 3);
    addTool(12, THIEF, 0, 3);
    addTool(13, KILLER, 0, 1);
    const auto plain = items.make<ActionTool>("{id: 14, originalId: 20}", "{}", KILLER);
    inventory.updateActionTool(*plain);
    EXPECT_EQ(log.take().size(), 1);

    EXPECT_EQ(relevantTools(), ToolIds{});
    raid.theft().selectTarget(*box);
    EXPECT_EQ(relevantTools(), (ToolIds{11, 12, 10}));
    raid.attack().selectVictim(*host);
    EXPECT_EQ(relevantTools(), (ToolIds{13, 11, 14}));

    // The originalId of tool 14 is 20, so it borrows the style of the lot with that id.
    inventory.updateToolPurchaseLot(*items.make<RaidTool>("{id: 20}", "{style: style_tool_1}"));
    EXPECT_EQ(inventory.findActionToolStyle(*plain), &EarnablesLib::getDesc("style_tool_1"));
}

TEST_F(RaidStateTest, ChosenToolsRaiseTheirChancesWithinTheLimits) {
    const auto theft = [&] { return GameplayCalculator::theftChancePercent(*box, *visitor, inventory, gamec); };
    const auto kill = [&] { return GameplayCalculator::killChancePercent(*host, *visitor, inventory, gamec); };
    configure("{theft_chance_min: 5, theft_chance_max: 95, kill_chance_min: 5, kill_chance_max: 90}");
    const auto both = addTool(10, UNIVERSAL, 25, 2);
    const auto claws = addTool(11, KILLER, 50, 1);
    inventory.addToolToActivate(*both);
    // One tool gives 60 * 1.25 = 75. The claws then push the kill chance past its limit of 90, but
    // leave the theft at 40 * 1.25 = 50.
    EXPECT_DOUBLE_EQ(kill(), 75);
    inventory.addToolToActivate(*claws);
    EXPECT_DOUBLE_EQ(theft(), 50);
    EXPECT_DOUBLE_EQ(kill(), 90);
    EXPECT_EQ(inventory.buildThiefToolIdsToActivate(), ToolIds{10});
    EXPECT_EQ(inventory.buildKillerToolIdsToActivate(), (ToolIds{11, 10}));

    // With num2 at 0 the tool adds nothing even when chosen again, and the claws lose their choice
    // on removal, so the bare 60 remains.
    items.change("{id: 10, num1: 25, num2: 0}");
    inventory.updateActionTool(*both);
    inventory.addToolToActivate(*both);
    inventory.removeActionTool(*claws);
    EXPECT_DOUBLE_EQ(kill(), 60);
    EXPECT_FALSE(inventory.isChosenToActivate(*claws)) << "nor when the next raid brings it back";

    // When the limits cross, the lower one wins: 60 is cut to 40, then raised to 50.
    configure("{kill_chance_min: 50, kill_chance_max: 40}");
    EXPECT_DOUBLE_EQ(kill(), 50);
}

// Raid 2 leads with the smallest num3. Raids 1 and 4 agree in num3 and num4 and keep their order
// of arrival. Adding raid 1 again neither doubles its row nor moves it behind raid 4.
TEST_F(HomeTest, TheJournalIsOrderedByTimeThenEnemyThenArrival) {
    Journal journal;
    std::vector<std::shared_ptr<JournalEntryItem>> raids;
    for (const char* raid : {"{id: 1, num3: 100, num4: 7, killedCatLevel0: 3}", "{id: 2, num3: 50, num4: 9}",
                             "{id: 3, num3: 100, num4: 3}", "{id: 4, num3: 100, num4: 7, stolenFishBoxSize0: 1}"})
        journal.addEntry(*raids.emplace_back(items.make<JournalEntryItem>(raid)));
    journal.addEntry(*raids[0]);
    journal.removeEntry(*raids[2]);

    Lines rows;
    for (const JournalEntry& entry : journal.entries())
        rows.push_back(concat(entry.enemyId, entry.isKilledCat ? " cat" : "", entry.isStoleFish ? " fish" : ""));
    EXPECT_EQ(rows, (Lines{"9", "7 cat", "7 fish"}));
    EXPECT_EQ(journal.scroll().length(), 3);

    journal.entries()[2].revenge();
    EXPECT_EQ(sent.take(), Lines{"who: 7 item: 4 choice: 1 debug_value: 0"});
}

// By gain alone 50 would lead, but the cats that gained 30 and 10 reach a new level and go first,
// the larger gain ahead. Id 9 has no cat at home and is left out.
TEST_F(HomeTest, ARaidsResultListsTheCatsAtHomeWithNewLevelsFirst) {
    configure("{}");
    const std::vector cats{addCat("{id: 0, expNum: 5}"), addCat("{id: 1, expNum: 50}"), addCat("{id: 2, expNum: 5}")};
    const auto message = testMessage<MsgRaidShared::ProtoRaidResult>(R"({main_reward: [{packed_type: 3, num: 100}],
        cat_result: [{original_id: 0, exp: 10}, {original_id: 1, exp: 50}, {original_id: 9}, {original_id: 2, exp: 30}]})");
    const auto result = MissionResultData::parseRaidResult(
        *message, [&](std::int32_t id) { return id < 3 ? cats[id].get() : nullptr; }, home.stylesLib(), gamec);

    std::vector<int> gains;
    for (const MissionCatResult& cat : result.cats())
        gains.push_back(cat.expGained);
    EXPECT_EQ(gains, (std::vector{30, 10, 50}));
    EXPECT_EQ(result.mainReward().at(0).num(), 100);
}

// Both commands wait for the same signal, yet one dispatch ends just the first, so the second
// result stays current.
TEST(MissionResultManager, AResultWaitsUntilTheOneBeforeHasBeenShown) {
    MissionResultManager results;
    Signal closed;
    for (const int exp : {1, 2})
        results.showWithCommand({exp, 0, {}, {}, {}}, CmdCustomScript::fromFuncAndSignal([] {}, closed));
    EXPECT_EQ(results.currentOrNull()->playerExp(), 1);
    closed.dispatch();
    EXPECT_EQ(results.currentOrNull()->playerExp(), 2);
}

} // namespace quintfell
