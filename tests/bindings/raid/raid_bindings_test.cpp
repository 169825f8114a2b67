#include "core/scripts/commands.h"
#include "game/inventory.h"
#include "game/raid/journal.h"
#include "game/raid/raid_globals.h"
#include "game/results/mission_result_manager.h"
#include "servermodel/raid/action_tool.h"
#include "servermodel/raid/raid_targets.h"
#include "servermodel/raid/visitor_cat.h"
#include "tests/bindings/world_stage.h"
#include "ui/condition/condition.h"

namespace quintfell {

class RaidBindingsTest : public WorldStage {
protected:
    RaidBindingsTest() {
        configure("{theft_chance_min: -50, theft_chance_max: 150, kill_chance_max: 100, cat_levelup_factor: 40}");
        raid.updateVisitorCat(*visitor);
        inventory.updateActionTool(*net);
        inventory.updateActionTool(*claws);
    }

    RaidGlobals& raid = world.raidGlobals();
    Inventory& inventory = world.inventory();
    std::shared_ptr<VisitorCat> visitor =
        items.make<VisitorCat>("{id: 1, num1: 4, skillAttack: 2, theftChanceFactorPromille: 100000, "
                               "killChanceFactorPromille: 25000, fishForAttackFactorPromille: 1000}",
                               "{active: true}", world.gamec());
    std::shared_ptr<FishBox> box = items.make<FishBox>("{id: 2, theftChanceFactorPromille: 250}", "{active: true}");
    std::shared_ptr<HostCat> host = items.make<HostCat>(
        "{id: 3, killChanceFactorPromille: 1000, fishForAttackFactorPromille: 7000}", "{}", world.gamec());
    std::shared_ptr<ActionTool> net =
        items.make<ActionTool>("{id: 4, num1: 100, num2: 2}", "{style: goods1}", ActionTool::Kind::THIEF);
    std::shared_ptr<ActionTool> claws =
        items.make<ActionTool>("{id: 5, num1: 300, num2: 1}", "{style: goods2}", ActionTool::Kind::KILLER);
};

TEST_F(RaidBindingsTest, TheChanceChoosesItsBandAndStaysWithinBounds) {
    LinkAnswers chance(
        "{type: link/theft, parameter: theftChanceInverted}, {type: link/theft, "
        "parameter: variantByChance, chances: [0.75, 0.25], variants: [{string: good}, {string: poor}]}");
    EXPECT_EQ(chance.ask(), "");
    raid.theft().selectTarget(*box);
    frames();
    EXPECT_GT(chance.updates(), 0);
    for (const auto& [factor, answer] : {std::pair{250, "0.875 'poor'"}, {1500, "0 'good'"}, {-500, "1"}}) {
        items.change(concat("{id: 2, theftChanceFactorPromille: ", factor, "}"));
        EXPECT_EQ(chance.ask(), answer);
    }
    EXPECT_EQ(complaints().size(), 1);
}

TEST_F(RaidBindingsTest, ToolsFollowTheSelectionAndAreSpentOnlyByAnAttemptThatIsSent) {
    const char* choose = "{type: action/actiontool, action: toggle}";
    const char* attack = "{type: action/attack, action: start}";
    EXPECT_EQ(run(choose), Lines{"W [ActionToolAction] tool not found: index=0"});
    raid.theft().selectTarget(*box);
    expectAnswers("link/actiontool", {{"parameter: button80", "button:large1"}, {"index: 1", "hide"}});

    for (const char* word : {"activate", "activate", "deactivate"}) {
        run(concat("{type: action/actiontool, action: ", word, "}"));
        EXPECT_EQ(inventory.isChosenToActivate(*net), word[0] == 'a');
    }
    expectAnswers("link/theft", {{"parameter: resource, resource: {default: thief}", "'thief'"}});

    raid.attack().selectVictim(*host);
    run(choose);
    expectAnswers("link/actiontool", {{"parameter: icon56", "'icon2'"},
                                      {"parameter: buttonStyle, activeStyle: lit, inactiveStyle: dim", "'lit'"}});
    expectAnswers("link/attack", {{"parameter: killChanceInverted", "0"},
                                  {"parameter: fishForAttack", "7"},
                                  {"parameter: killerSkillLevel, skillIdx: 1", "2"},
                                  {"parameter: killerHasSkill, skillIdx: 7", "hide"},
                                  {"parameter: victimResource, resource: {default: any}", "'any'"}});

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
    world.journal().debug_addEntries({{.timestamp = 1, .revenge = [&] { avenged = 1; }},
                                      {.timestamp = 2, .isStoleFish = true, .revenge = [&] { avenged = 2; }}});
    world.journal().scroll().setIndex(1);
    expectAnswers("link/journal",
                  {{"parameter: isStoleFish", "show"}, {"parameter: isKilledCat", "hide"}, {"visualIndex: 1", "hide"}});
    EXPECT_EQ(run("{type: action/revenge}, {type: action/revenge, visualIndex: 1}"),
              Lines{"W [Revenge] journal entry not found by visual index 1"});
    EXPECT_EQ(avenged, 2);
}

TEST_F(RaidBindingsTest, AResultShowsItsGainsWithTheirSigns) {
    expectAnswers("link/missionreward", {{"index: 0", "hide"}});
    const ItemUnits loot{{1, -3, EarnablesLib::getDesc("goods1")}};
    world.missionResult().showWithCommand({5, 0, loot, {}, {{.level = 3, .expCurrent = 30, .expGained = 50}}},
                                          std::make_shared<CmdCustom>([] {}));
    expectAnswers("link/missionresult", {{"parameter: playerExp", "'+5'"},
                                         {"parameter: hasTournamentPoints", "hide"},
                                         {"parameter: tournamentPointsColor, negativeColor: 9", "color:9"}});
    expectAnswers("link/missioncatresult", {{"parameter: expStats", "'30/120'"},
                                            {"parameter: expPhase", "0.25"},
                                            {"parameter: isLeveledUp", "show"},
                                            {"index: 1", "hide"}});
    expectAnswers("link/missionreward", {{"parameter: asDelta", "'-3'"}});
    expectAnswers("link/missionextras", {{"index: 0", "hide"}});
}

} // namespace quintfell
