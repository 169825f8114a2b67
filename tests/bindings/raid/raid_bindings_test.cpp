/*
 * Drives the raid links, actions and conditions from YAML, as the content does, and compares their
 * answers with the state of the world behind them. The fixture puts one visitor cat, one fish box,
 * one host cat and two tools into that world. Selecting a target or a victim decides what the
 * theft, attack and tool links speak about, so the order of selections within a test matters. The
 * later tests fill the journal, the mission result and the mission themselves.
 */
#include "core/scripts/commands.h"
#include "game/inventory.h"
#include "game/raid/journal.h"
#include "game/raid/raid_globals.h"
#include "game/results/mission_result_manager.h"
#include "platform/text/date_format.h"
#include "protocol/MsgClient.pb.h"
#include "servermodel/home/map_items.h"
#include "servermodel/raid/action_tool.h"
#include "servermodel/raid/raid_mission.h"
#include "servermodel/raid/raid_targets.h"
#include "servermodel/raid/visitor_cat.h"
#include "tests/bindings/world_stage.h"
#include "ui/condition/condition.h"

namespace quintfell {

class RaidBindingsTest : public WorldStage {
protected:
    // The cats are given the config object when they are made, so configure runs first; that is
    // why they are built here and not in their member initializers, which run before this body.
    // The box and the host reach the raid later, when a test selects them.
    RaidBindingsTest() {
        configure(R"({theft_chance_min: -50, theft_chance_max: 150, kill_chance_max: 100, cat_levelup_factor: 40,
            cat_grade: [{species: [{name: siamese, index: 0}, {name: guard, index: 1}]}]})");
        visitor = items.make<VisitorCat>("{id: 1, num1: 4, skillAttack: 2, theftChanceFactorPromille: 100000, "
                                         "killChanceFactorPromille: 25000, fishForAttackFactorPromille: 1000}",
                                         "{active: true}", world.gamec());
        host = items.make<HostCat>(
            "{id: 3, species: 1, killChanceFactorPromille: 1000, fishForAttackFactorPromille: 7000}", "{}",
            world.gamec());
        raid.updateVisitorCat(*visitor);
        inventory.updateActionTool(*net);
        inventory.updateActionTool(*claws);
    }

    RaidGlobals& raid = world.raidGlobals();
    Inventory& inventory = world.inventory();
    std::shared_ptr<VisitorCat> visitor;
    std::shared_ptr<FishBox> box = items.make<FishBox>("{id: 2, theftChanceFactorPromille: 250}", "{active: true}");
    std::shared_ptr<HostCat> host;
    std::shared_ptr<ActionTool> net =
        items.make<ActionTool>("{id: 4, num1: 100, num2: 2}", "{style: goods1}", ActionTool::Kind::THIEF);
    std::shared_ptr<ActionTool> claws =
        items.make<ActionTool>("{id: 5, num1: 300, num2: 1}", "{style: goods2}", ActionTool::Kind::KILLER);
};

TEST_F(RaidBindingsTest, TheChanceChoosesItsBandAndStaysWithinBounds) {
    LinkAnswers chance(
        "{type: link/theft, parameter: theftChanceInverted}, {type: link/theft, "
        "parameter: variantByChance, chances: [0.75, 0.25], variants: [{string: good}, {string: poor}]}");
    // Without a target the answer is empty. The same link object is kept through the test, so it
    // has to notice the selection and each later change of the box by itself.
    EXPECT_EQ(chance.ask(), "");
    raid.theft().selectTarget(*box);
    frames();
    EXPECT_GT(chance.updates(), 0);
    // Factor 250 gives an inverted chance of 0.875 and the second variant. 1500 and -500 go past
    // the two bounds and stop at 0 and 1. The last reaches none of the bands, so it has no variant
    // and leaves the index -1 warning expected below.
    for (const auto& [factor, answer] : {std::pair{250, "0.875 'poor'"}, {1500, "0 'good'"}, {-500, "1"}}) {
        items.change(concat("{id: 2, theftChanceFactorPromille: ", factor, "}"));
        EXPECT_EQ(chance.ask(), answer);
    }
    EXPECT_EQ(complaints(), Lines{"W [UILinkTheft] index is out of range: -1"});
}

TEST_F(RaidBindingsTest, ToolsFollowTheSelectionAndAreSpentOnlyByAnAttemptThatIsSent) {
    const char* choose = "{type: action/actiontool, action: toggle}";
    const char* attack = "{type: action/attack, action: start}";
    EXPECT_EQ(run(choose), Lines{"W [ActionToolAction] tool not found: index=0"});
    raid.theft().selectTarget(*box);
    // A selected fish box brings up the net, the tool of kind THIEF. Its num2 is the count of 2
    // shown here, and index 1 is hidden because there is no second tool of that kind.
    expectAnswers("link/actiontool", {{"parameter: isEmpty", "hide"},
                                      {"parameter: isActive", "hide"},
                                      {"parameter: num", "2"},
                                      {"parameter: tip", "default:about1"},
                                      {"parameter: icon56", "'icon1'"},
                                      {"parameter: icon80", "'large1'"},
                                      {"parameter: button56", "button:icon1"},
                                      {"parameter: button80", "button:large1"},
                                      {"parameter: anchor", "'anchor1'"},
                                      {"parameter: buttonStyle, activeStyle: lit, inactiveStyle: dim", "'dim'"},
                                      {"index: 1", "hide"}});

    // Unlike toggle, activate may be repeated without undoing itself. The last word leaves the net
    // unchosen.
    for (const char* word : {"activate", "activate", "deactivate"}) {
        run(concat("{type: action/actiontool, action: ", word, "}"));
        EXPECT_EQ(inventory.isChosenToActivate(*net), word[0] == 'a');
    }
    // The visitor names no species and resolves to index 0, siamese, which has a custom resource.
    // The host is species 1, guard, and falls back to the default, 'any', in the attack link
    // further down.
    const char* resource = "resource: {default: any, customs: [{species: siamese, resource: slim}]}";
    expectAnswers(concat("link/theft, ", resource), {{"", "show"},
                                                     {"parameter: thiefLevel", "4"},
                                                     {"parameter: thiefHasSkill", "hide"},
                                                     {"parameter: thiefHasSkill, skillIdx: 1", "show"},
                                                     {"parameter: thiefSkillLevel, skillIdx: 1", "2"},
                                                     {"parameter: resource", "'slim'"},
                                                     {"parameter: thiefView", "siamese#1:none"}});

    // The box is still selected, yet the tool link moves on to the claws, because the latest
    // selection decides the kind. The toggle then makes them active before the chance is read.
    raid.attack().selectVictim(*host);
    run(choose);
    expectAnswers("link/actiontool", {{"parameter: icon56", "'icon2'"},
                                      {"parameter: isActive", "show"},
                                      {"parameter: buttonStyle, activeStyle: lit, inactiveStyle: dim", "'lit'"}});
    // The fish factors are in promille: 1000 of the visitor and 7000 of the host make 1 * 7 = 7
    // fish. With the claws active the kill chance is full, so its inverse is 0 and the first
    // variant is taken.
    expectAnswers(concat("link/attack, ", resource),
                  {{"", "show"},
                   {"parameter: killerLevel", "4"},
                   {"parameter: killerHasSkill, skillIdx: 1", "show"},
                   {"parameter: killerHasSkill, skillIdx: 7", "hide"},
                   {"parameter: killerSkillLevel, skillIdx: 1", "2"},
                   {"parameter: fishForAttack", "7"},
                   {"parameter: killerResource", "'slim'"},
                   {"parameter: victimResource", "'any'"},
                   {"parameter: killerView", "siamese#1:none"},
                   {"parameter: killChanceInverted", "0"},
                   {"parameter: variantByChance, chances: [0.75, 0.25], variants: [{string: good}]", "'good'"}});

    // The stock of fish equals the price of 7. The first attack returns one line and uses up the
    // choice of the claws. The second returns neither a warning nor a message, so the claws chosen
    // again must stay chosen.
    world.statsList().updateStatsRealValue("home/fish", 7);
    EXPECT_EQ(run(attack).size(), 1);
    EXPECT_FALSE(inventory.isChosenToActivate(*claws));
    run(choose);
    EXPECT_EQ(run(attack), Lines{});
    EXPECT_TRUE(inventory.isChosenToActivate(*claws));
}

TEST_F(RaidBindingsTest, EachConditionFollowsItsOwnSelection) {
    const Archive keys(readYaml("all: [{type: condition/fishBoxSelected}, {type: condition/hostCatSelected}]"),
                       ConditionUtils::fillSerializationContext(world));
    const Conditions all = ConditionUtils::parse(keys, "all");
    ASSERT_EQ(all.size(), 2);
    std::string seen;
    // Each callback writes down the state of both conditions. Four changes of selection must give
    // exactly four entries: a condition that also reacted to the other's selection would add an
    // extra one, and a call during init would put "-- " in front.
    for (const auto& each : all)
        each->init([&] { seen += concat(all[0]->check() ? "B" : "-", all[1]->check() ? "C " : "- "); });
    raid.theft().selectTarget(*box);
    raid.attack().selectVictim(*host);
    raid.theft().resetTarget();
    raid.attack().resetVictim();
    EXPECT_EQ(seen, "B- BC -C -- ");
}

TEST_F(RaidBindingsTest, TheRowsOfTheJournalCountFromWhereItIsScrolledTo) {
    int avenged = 0;
    users.applyUserInfo(*testMessage<MsgClient::UserInfo>("{userId: 9, name: Nina}"));
    world.journal().debug_addEntries(
        {{.timestamp = 1, .revenge = [&] { avenged = 1; }},
         {.enemyId = 9, .timestamp = 2, .isStoleFish = true, .revenge = [&] { avenged = 2; }}});
    // Scrolled to 1, visual index 0 is the second entry and visual index 1 lies past the end. The
    // revenge actions below count in the same way, so the first sets avenged to 2 and the other
    // warns.
    world.journal().scroll().setIndex(1);
    expectAnswers("link/journal",
                  {{"parameter: isStoleFish", "show"}, {"parameter: isKilledCat", "hide"}, {"visualIndex: 1", "hide"}});
    expectAnswers("link/user, parameter: fullname", {{"userLinks: [{type: link/journal, parameter: user}]", "'Nina'"}});
    // The expected text comes from the same formatter, so the test doesn't depend on how a date is
    // written.
    EXPECT_EQ(LinkAnswers("{type: link/journal, parameter: date}").ask(),
              concat("'", DateFormat::formatShortDateAndTime(2), "'"));
    EXPECT_EQ(run("{type: action/revenge}, {type: action/revenge, visualIndex: 1}"),
              Lines{"W [Revenge] journal entry not found by visual index 1"});
    EXPECT_EQ(avenged, 2);

    const auto robbery =
        items.make<JournalEntryItem>("{id: 8, num3: 3, stolenFishBoxSize0: 12, stolenFishBoxSize1: 18}");
    // The new entry takes the free place at visual index 1. Its stolen fish is the sum of the box
    // sizes, 12 + 18 = 30.
    world.journal().addEntry(*robbery);
    expectAnswers("link/journal", {{"parameter: stolenFish", "0"}, {"visualIndex: 1, parameter: stolenFish", "30"}});
}

TEST_F(RaidBindingsTest, AResultShowsItsGainsWithTheirSigns) {
    expectAnswers("link/missionreward", {{"index: 0", "hide"}});
    const ItemUnits loot{{1, -3, EarnablesLib::getDesc("goods1")}};
    const ItemUnits extras{{2, 8, EarnablesLib::getDesc("goods2")}};
    world.missionResult().showWithCommand(
        {5, 0, loot, extras, {{.level = 3, .expCurrent = 30, .expGained = 50, .speciesIdx = 2, .isExpMaxedOut = true}}},
        std::make_shared<CmdCustom>([] {}));
    // Zero points are written as '+0' and count as absent, but they take the negative colour.
    expectAnswers("link/missionresult", {{"parameter: playerExp", "'+5'"},
                                         {"parameter: hasPlayerExp", "show"},
                                         {"parameter: hasTournamentPoints", "hide"},
                                         {"parameter: tournamentPoints", "'+0'"},
                                         {"parameter: tournamentPointsColor, negativeColor: 9", "color:9"}});
    // The experience for the next level is the level times cat_levelup_factor, 3 * 40 = 120, so
    // the phase is 30 / 120 = 0.25. A gain of 50 with 30 now in hand means that a level was
    // passed, which the data above doesn't state itself.
    expectAnswers("link/missioncatresult", {{"parameter: expGained", "'+50'"},
                                            {"parameter: speciesIdx", "2"},
                                            {"parameter: isExpMaxedOut", "show"},
                                            {"parameter: expStats", "'30/120'"},
                                            {"parameter: expPhase", "0.25"},
                                            {"parameter: isLeveledUp", "show"},
                                            {"parameter: isHurt", "hide"},
                                            {"index: 1", "hide"}});
    expectAnswers("link/missionreward", {{"parameter: asDelta", "'-3'"}});
    expectAnswers("link/missionextras", {{"parameter: num", "8"}, {"index: 1", "hide"}});
}

TEST_F(RaidBindingsTest, AMissionWithKeysLeadsToTheNextRoom) {
    expectAnswers("link/raidmission", {{"parameter: hasNextRoom", "hide"}});
    const auto mission = items.make<RaidMission>("{id: 6, num2: 4, keysRequired: 2}");
    raid.updateMission(*mission);
    // The mission's num2 allows 4 fails, and indexes count from zero, so 3 is the last one
    // allowed. After 3 fails, 4 - 3 = 1 is left.
    world.statsList().updateStatsRealValue("raid/fails", 3);
    expectAnswers("link/raidmission", {{"parameter: hasNextRoom", "show"},
                                       {"parameter: allowsFail, index: 3", "show"},
                                       {"parameter: allowsFail, index: 4", "hide"},
                                       {"parameter: fails", "'3/4'"},
                                       {"parameter: isOneFailLeft", "show"},
                                       {"parameter: isHouseAwake", "hide"}});
    // The message names the player of the stage, 7, and the mission's own id, 6.
    EXPECT_EQ(run("{type: action/raidmission, action: goToNextRoom}"), Lines{"who: 7 item: 6 choice: 1"});
}

} // namespace quintfell
