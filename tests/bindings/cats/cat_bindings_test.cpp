/*
 * Checks the interface around cats: the selected cat, medicine, skills, students, merging, the
 * incubator and the animated cat control. The fixture's configuration supplies the factors behind
 * the expected numbers, and its helpers make an item from YAML and register it with the home.
 * Tests then select a cat directly or through an action, and links answer from that selection.
 * Many start by running an action with nothing selected, since refusal with a warning is part of
 * the behaviour. The last test works on the control itself, sampling its visible animations frame
 * by frame.
 */
#include "game/home/home_globals.h"
#include "game/inventory.h"
#include "servermodel/home/constructions.h"
#include "servermodel/home/home_cat.h"
#include "servermodel/home/tools.h"
#include "tests/bindings/world_stage.h"
#include "tests/support/letter_cat.h"
#include "world/cat/cat_animation_lib.h"

namespace quintfell {
namespace {

class CatBindings : public WorldStage {
protected:
    CatBindings() {
        // A level needs ten times its number in experience, so level 3 needs 30. A merge costs
        // three souls for each level of the two cats together. The species' index, not its place
        // in a sentence of output, is what items refer to.
        configure(R"({minCatsNum: 2, minCatsNumToMerge: 3, maxCatsNum: 12, raidEnergyPrice: 5,
            bossEnergyPrice: 7, catLevelupFactor: 10, catMergeExpFactor: 1,
            catMergeSkillFactor: 0.5, catMergePriceFactor: 3, catLevelForSkillsNum: [0, 1, 2],
            catGrade: [{minLevel: 1, maxLevel: 12, species: [{name: thief, index: 0, theftFactor: 1},
            {name: siamese, index: 1, attackFactor: 1}, {name: guard, index: 2, defenseFactor: 9}]}]})");
    }

    // The returned reference stays valid when more cats are added, because the vector moves only
    // the shared pointers and not the cats themselves.
    HomeCat& addCat(std::string_view yaml) {
        cats.push_back(items.make<HomeCat>(yaml, "{}", world.gamec()));
        home.updateCat(*cats.back());
        return *cats.back();
    }

    // The caller gets the pointer back so that it can also remove the agent again, as the merge
    // window test does.
    std::shared_ptr<Incubator> addIncubator(std::string_view item, std::string_view descriptor = "{}") {
        auto incubator = items.make<Incubator>(item, descriptor);
        home.incubator().updateAgent(*incubator);
        return incubator;
    }

    std::vector<std::shared_ptr<HomeCat>> cats;
};

TEST_F(CatBindings, TheSelectedCatIsShownAndFollowed) {
    // Created before any cat exists, so it must notice the later selection by itself.
    LinkAnswers level("{type: link/homecat, parameter: level}");
    expectAnswers("link/homecat", {{"", "hide"}, {"parameter: isInjured", ""}});
    EXPECT_EQ(run("{type: action/homecat, action: fly}"), Lines{"W [HomeCatAction] no cat found for action: fly"});

    // In these items num1 is the level and num2 the state: 1 means injured and, further down, 2
    // means in coma. The timer runs from duration and timeTo.
    HomeCat& cat = addCat("{id: 1, num1: 3, num2: 1, expNum: 5, skillAttack: 2, timeTo: 900, duration: 400}");
    home.selectCat(cat);
    // Links catch up during frames, so the update count is read only after this.
    frames();
    EXPECT_EQ(level.updates(), 1);
    expectAnswers("link/homecat", {{"", "show"},
                                   {"parameter: level", "3"},
                                   {"parameter: expStats", "'5/30'"},
                                   {"parameter: canMerge", "hide"},
                                   {"parameter: isSkillable", "hide"},
                                   {"parameter: isInjured", "show"},
                                   {"parameter: isInComa", "hide"},
                                   {"parameter: timer", "timer:400..900"},
                                   {"parameter: skillLevel, skillIdx: 1", "2"},
                                   {"parameter: hasSkill, skillIdx: 1", "show"},
                                   {"parameter: hasSkill, skillIdx: 4", "hide"}});
    // The cat has neither the bit nor isSkillable yet, so each action refuses for its own reason.
    // The first refusal doesn't stop the second action.
    EXPECT_EQ(run("{type: action/homecat, action: selectForMerge}, {type: action/homecat, action: selectAsStudent}"),
              (Lines{"W [HomeCatAction] cat can't merge", "W [HomeCatAction] cat isn't skillable"}));

    // Changing the item alone isn't all: the home is told through updateCat(), and frames must
    // pass before the link is asked again.
    items.change("{id: 1, num1: 4, num2: 2, bit: true, isSkillable: true}");
    home.updateCat(cat);
    frames();
    EXPECT_EQ(level.updates(), 1);
    EXPECT_EQ(level.ask(), "4");
    expectAnswers("link/homecat", {{"parameter: timer", "timer:none"},
                                   {"parameter: isInComa", "show"},
                                   {"parameter: canMerge", "show"},
                                   {"parameter: isSkillable", "show"}});
    // These answers repeat the fixture's configuration. The empty parameter at the end is there to
    // provoke the one complaint checked below.
    expectAnswers("link/gamec", {{"parameter: minCatsNum", "2"},
                                 {"parameter: minCatsNumToMerge", "3"},
                                 {"parameter: maxCatsNum", "12"},
                                 {"parameter: raidEnergyPrice", "5"},
                                 {"parameter: bossEnergyPrice", "7"},
                                 {"", ""}});
    EXPECT_EQ(complaints(), Lines{"W [UILinkGamec] unknown parameter: "});
}

TEST_F(CatBindings, AMedicineIsGivenToTheSelectedCatOrBoughtForIt) {
    // Both tools treat injured cats. This one isn't held and has a price of 30; the other is held
    // once.
    const auto dear =
        items.make<HomeCatTool>("{id: 8, priceType: 1, priceNum: 30}", "{style: goods2}", HomeCatState::Injured);
    const auto held =
        items.make<HomeCatTool>("{id: 9, num1: 1, priceType: 5}", "{style: goods1}", HomeCatState::Injured);
    world.inventory().updateMedicine(*dear);
    world.inventory().updateMedicine(*held);
    // Without a selected cat the list of medicines is empty, so even index 0 finds nothing.
    EXPECT_EQ(run("{type: action/medicine, action: use}, {type: action/toollot, action: buyAndActivate}"),
              (Lines{"W [MedicineAction] tool not found: index=0", "W [ToolPurchaseLotAction] no lot selected"}));

    // The state 1 makes this cat injured, which is the state both tools are made for.
    home.selectCat(addCat("{id: 1, num2: 1}"));
    // The held medicine comes first although it was added second, so the list doesn't follow the
    // order of adding. The other one remains listed with a count of 0, so that it can be bought.
    expectAnswers("link/medicine", {{"parameter: isEmpty", "hide"},
                                    {"parameter: isEmpty, index: 1", "show"},
                                    {"parameter: num, index: 1", "0"},
                                    {"parameter: name", "'name1'"},
                                    {"parameter: icon56", "'icon1'"},
                                    {"parameter: icon80", "'large1'"},
                                    {"parameter: button56", "button:icon1"},
                                    {"parameter: button80, index: 1", "button:large2"},
                                    {"index: 2", "hide"}});
    EXPECT_EQ(run("{type: action/medicine, action: use}"), Lines{"who: 7 item: 9 receiver: 1 choice: 1"});

    // A lot can be selected for the held medicine too; its icon is known, but its price type
    // yields no icon.
    run("{type: action/medicine, action: selectLot}");
    expectAnswers("link/toollot", {{"parameter: priceIcon56", ""}, {"parameter: icon56", "'icon1'"}});
    run("{type: action/medicine, action: selectLot, index: 1}");
    expectAnswers("link/toollot", {{"parameter: isMultiPack", "hide"},
                                   {"parameter: packSize", "1"},
                                   {"parameter: icon56", "'icon2'"},
                                   {"parameter: icon80", "'large2'"},
                                   {"parameter: name", "'name2'"},
                                   {"parameter: description", "'about2'"},
                                   {"parameter: priceIcon40", "'small1'"},
                                   {"parameter: priceIcon56", "'icon1'"},
                                   {"parameter: priceIcon80", "'large1'"},
                                   {"parameter: priceNum", "30"}});
    // The purchase has to come before the reset, which clears the lot it reads. It names the
    // medicine as the item and the selected cat as the receiver.
    EXPECT_EQ(run("{type: action/toollot, action: buyAndActivate}, {type: action/toollot, action: reset}"),
              Lines{"who: 7 item: 8 receiver: 1 choice: 7"});
    expectAnswers("link/toollot", {{"", "hide"}});
}

TEST_F(CatBindings, ASkillsTooltipTakesTheStyleOfItsPlace) {
    // Three entries, so that there is a top, a middle and a bottom one. Only the second carries
    // icons and names.
    describe("conf_skills_config", R"(list: [{tooltipDesc: a}, {tooltipDesc: b, icon56: sword, icon56Empty: sheath,
        text56Offset: {x: 3, y: 4}, icon116: sabre, name: Attack, nameUpperCase: ATTACK}, {tooltipDesc: c}])");
    expectAnswers("link/skill, index: 1", {{"parameter: icon56", "'sword'"},
                                           {"parameter: icon56Empty", "'sheath'"},
                                           {"parameter: text56Offset", "(3,4)"},
                                           {"parameter: icon116", "'sabre'"},
                                           {"parameter: name", "'Attack'"},
                                           {"parameter: nameUpperCase", "'ATTACK'"}});
    // The style is picked by comparing the index with topIndex, which defaults to 0, and with
    // bottomIndex. If an index equals both, the top style wins. Index 3 is past the list and gives
    // nothing.
    expectAnswers("link/skilltooltip, styleTop: top, styleMiddle: middle, styleBottom: bottom",
                  {{"index: 0, bottomIndex: 2", "top:a"},
                   {"index: 1, bottomIndex: 2", "middle:b"},
                   {"index: 2, bottomIndex: 2", "bottom:c"},
                   {"index: 2, topIndex: 2, bottomIndex: 2", "top:c"},
                   {"index: 3", ""}});
}

TEST_F(CatBindings, ThePlayerStepsThroughTheStudents) {
    EXPECT_EQ(run("{type: action/skill, action: learn}"), Lines{"W [SkillAction] student not found"});
    // Only skillable cats count as students, so the second cat is skipped and the counter below
    // runs to 2.
    addCat("{id: 1, isSkillable: true}");
    addCat("{id: 2}");
    addCat(R"({id: 3, num1: 4, expNum: 7, isSkillable: true, isReadyToLearnFirstSkill: true, species: 2,
        skillDefense: 6, skillUpgradePriceStars: 9})");
    // Going back from the first student wraps round to the last one, cat 3, shown as 2/2. The
    // direction is passed on to the cat's view so that it can be animated.
    run("{type: action/selectstudent, action: prev}");
    expectAnswers("link/student", {{"parameter: level", "4"},
                                   {"parameter: expStats", "'7/40'"},
                                   {"parameter: counter", "'2/2'"},
                                   {"parameter: skillLevel, skillIdx: 2", "6"},
                                   {"parameter: hasSkill, skillIdx: 2", "show"},
                                   {"parameter: hasSkill", "hide"},
                                   {"parameter: canLearnSkill", "show"},
                                   {"parameter: skillUpgradePriceStars", "9"},
                                   {"parameter: hasEnoughStars", "hide"},
                                   {"parameter: speciesIdx", "2"},
                                   {"parameter: catView", "guard#3:prev"}});
    // Exactly the 9 stars that the upgrade costs, so equality is enough here as well.
    world.statsList().updateStatsRealValue("home/stars", 9);
    expectAnswers("link/student", {{"parameter: hasEnoughStars", "show"}});
    // The unknown action only warns, and the upgrade after it still goes out with the skill index
    // as arg1.
    EXPECT_EQ(run("{type: action/skill, action: forget}, {type: action/skill, action: upgrade, skillIdx: 3}"),
              (Lines{"W [SkillAction] unkown action: forget", "who: 7 item: 3 choice: 9 arg1: 3"}));
}

TEST_F(CatBindings, AMergeIsShownOnlyWhenNothingIsMissing) {
    // The timeTo makes this incubator count as busy, which the merge link reports as being in
    // production.
    addIncubator("{id: 9, timeTo: 5}");
    home.merge().selectFirstCat(addCat("{id: 1, bit: true, num1: 2, expNum: 1, species: 0, skillDefense: 1}"));
    // With a first cat but no second one, the whole merge is hidden and its parameters are empty,
    // even those about the incubator.
    expectAnswers("link/merge", {{"", "hide"}, {"parameter: isInProduction", ""}});

    addCat("{id: 2, bit: true, num1: 1}");
    addCat("{id: 3, bit: true, num1: 3, expNum: 2, species: 1, skillAttack: 2}");
    // Moves the second cat on from cat 2 to cat 3. The first cat isn't among the candidates, hence
    // the counter 2/2.
    run("{type: action/merge, action: selectNextSecondCat}");
    // The price is 3 * (2 + 3) = 15 souls. The result's experience fits the first cat's total, 10
    // for its first level plus 1, added to the second cat's 2: 13 out of the 30 that level 3
    // needs.
    expectAnswers("link/merge", {{"parameter: isInProduction", "show"},
                                 {"parameter: isProductReady", "hide"},
                                 {"parameter: firstCatLevel", "2"},
                                 {"parameter: firstCatExpStats", "'1/20'"},
                                 {"parameter: firstCatHasSkill, skillIdx: 1", "hide"},
                                 {"parameter: firstCatHasSkill, skillIdx: 2", "show"},
                                 {"parameter: firstCatSkillLevel, skillIdx: 2", "1"},
                                 {"parameter: firstCatSpeciesIdx", "0"},
                                 {"parameter: firstCatView", "thief#1:none"},
                                 {"parameter: secondCatLevel", "3"},
                                 {"parameter: secondCatExpStats", "'2/30'"},
                                 {"parameter: secondCatHasSkill, skillIdx: 1", "show"},
                                 {"parameter: secondCatHasSkill, skillIdx: 2", "hide"},
                                 {"parameter: secondCatSkillLevel, skillIdx: 1", "2"},
                                 {"parameter: secondCatSpeciesIdx", "1"},
                                 {"parameter: secondCatCounter", "'2/2'"},
                                 {"parameter: secondCatView", "siamese#3:next"},
                                 {"parameter: resultCatLevel", "3"},
                                 {"parameter: resultCatExpStats", "'13/30'"},
                                 {"parameter: resultCatHasSkill", "hide"},
                                 {"parameter: resultCatHasSkill, skillIdx: 2", "show"},
                                 {"parameter: resultCatSkillLevel, skillIdx: 2", "1"},
                                 {"parameter: resultCatSpeciesIdx", "2"},
                                 {"parameter: resultCatView", "guard#3:next"},
                                 {"parameter: mergePriceSouls", "15"}});
}

TEST_F(CatBindings, TheWindowOfAMergeFitsWhatStandsInItsWay) {
    // One action names a window for each situation, and the state of the incubator and the cats
    // decides which of them opens.
    const char* open = "{type: action/merge, action: openWindow, idleWindow: idle, inProductionWindow: busy, "
                       "productReadyWindow: ready, noOtherCatWindow: alone}";
    EXPECT_EQ(run(open), Lines{"W [MergeAction] no merger found for action: openWindow"});
    // Describes the window, since it must exist to be opened, and adds a fresh incubator for one
    // run. Removing the agent afterwards keeps the cases from influencing one another.
    const auto expectWindow = [&](const char* item, const char* descriptor, const char* id) {
        describe(id, "{}");
        const auto incubator = addIncubator(item, descriptor);
        run(open);
        EXPECT_TRUE(windows->isWindowOpen(id)) << id;
        home.incubator().removeAgent(*incubator);
    };
    // Selected once for all cases below; until the second cat arrives, it has no partner.
    home.merge().selectFirstCat(addCat("{id: 1, bit: true}"));
    // These cases show the order of precedence. A disabled incubator is reported as locked even
    // when it is active, an active one is ready even with a timeTo, and a timeTo alone means busy.
    // Only then does the lack of a second cat matter.
    expectWindow("{id: 9, timeTo: 5}", "{disabled: true, active: true}", "window_message_locked_feature");
    expectWindow("{id: 9, timeTo: 5}", "{active: true}", "ready");
    expectWindow("{id: 9, timeTo: 5}", "{}", "busy");
    expectWindow("{id: 9}", "{}", "alone");
    // With a partner and an idle incubator nothing is in the way any more, so the ordinary window
    // opens.
    addCat("{id: 2, bit: true}");
    expectWindow("{id: 9}", "{}", "idle");
}

TEST_F(CatBindings, TheIncubatorsTimesNeedAFormat) {
    EXPECT_EQ(run("{type: action/incubator, action: start}"), Lines{"W [IncubatorAction] agent not found"});
    // The times are in milliseconds: 20,000 reads 00:20 and 90,000 reads 01:30. Without a timeTo
    // the incubator isn't in production, whatever its duration says.
    addIncubator("{id: 9, duration: 20000, nextProductionTime: 90000, catLevel: 2, nextCatLevel: 3, soulsForCat: 40}");
    expectAnswers("link/incubator", {{"parameter: productionTime, timeFormat: {type: time/mmss}", "'00:20'"},
                                     {"parameter: nextProductionTime, timeFormat: {type: time/mmss}", "'01:30'"},
                                     {"parameter: productionTime", ""},
                                     {"parameter: catLevel", "2"},
                                     {"parameter: nextCatLevel", "3"},
                                     {"parameter: newCatPriceSouls", "40"},
                                     {"parameter: isInProduction", "hide"}});
    // Only the request without a format complains; its answer is empty rather than a raw number.
    EXPECT_EQ(complaints(), Lines{"W [UILinkIncubator] time format is missing"});
}

// Each letter is a visible animation of the cat.
TEST_F(CatBindings, ACatWalksOutAsAnotherWalksIn) {
    loadLetterCat();
    // The cache is static and so outlives single tests; it is cleared so that the cat just loaded
    // is used.
    CatAnimationLib::debug_resetCache();
    // There is a way in for both directions but a way out only for "next", which the step to
    // "prev" below relies on.
    const auto window =
        open("elements: [{type: ui/cat, animation: i, nextInAnimation: a, nextOutAnimation: b, prevInAnimation: x}]");
    UIControlBase& cat = *controlsOf(window).at(0);
    // Samples the visible animations four times. The first sample comes straight after the update,
    // because frames() runs in the loop's increment, after each sample.
    const auto film = [&](const UIData& data) {
        cat.update(data);
        std::string story;
        for (int i = 0; i < 4; ++i, frames())
            story += catMovesSeen(cat.node()) + " ";
        return story;
    };
    // Species and level stay the same, so just the id and the direction differ between requests.
    const auto request = [](int id, const char* direction) { return UICatUpdateRequest{"thief", 1, id, direction}; };
    EXPECT_EQ(film(request(1, "next")), "i i i i ") << "the first cat is simply there";
    // Both cats are visible while one walks in with a and the other out with b; from the fourth
    // sample on the new cat idles.
    EXPECT_EQ(film(request(2, "next")), "ab ab ab i ");
    EXPECT_EQ(film(request(2, "next")), "i i i i ") << "the same cat";
    // With no way out for "prev", the cats are swapped at once, and the way in isn't played
    // either.
    EXPECT_EQ(film(request(3, "prev")), "i i i i ") << "no way out in that direction";
    EXPECT_EQ(film(request(4, "none")), "i i i i ");

    // No frames pass before the next update, so the new idle animation arrives while the walk has
    // just begun. It must not cut the walk short, but replaces i once it ends.
    cat.update(request(5, "next"));
    EXPECT_EQ(film(std::string("c")), "ab ab ab c ") << "another idle animation waits for the end";
    // Only the start of the first sample is compared here and in the next line, so how these moves
    // end is left open.
    EXPECT_EQ(film(std::string("fancy")).substr(0, 2), "ae");
    EXPECT_EQ(film(1.0).substr(0, 2), "se") << "a whole number is a species";
}

} // namespace
} // namespace quintfell
