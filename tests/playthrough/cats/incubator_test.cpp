/*
 * Takes the incubator through its two uses, merging two cats into one and hatching a cat for
 * souls, including the wait, the skipping of it and the refusals. The tests set cats and goods at
 * the server, act through the windows, let time pass and then compare the screen with the server's
 * cats and goods. A new cat gets the index after the cats that are left, and the tests find it by
 * that. A finished cat must be fetched by a tap before the incubator takes another order.
 */
#include "core/text/concat.h"
#include "game/home/home_globals.h"
#include "sandbox/rules/themes/cat_grades.h"
#include "tests/playthrough/cats/cat_story.h"
#include "world/world.h"

namespace quintfell {

class Merging : public CatStory {
protected:
    // Opens the merge window with this cat as the first of the pair. "Merge" is a button of both
    // the cat menu and the merge window, so each tap names its window.
    void askForMerge(std::size_t index, Here here = Here::current()) {
        tap(cat(index), here);
        tap(Target("Merge").in("window_cat_menu"), here);
    }

    void confirmMerge(Here here = Here::current()) { tap(Target("Merge").in("window_merge"), here); }
};

TEST_F(Merging, TheCatThatTheWindowShowsIsTheOneThatHatches) {
    keepCats({{.species = 0, .level = 3, .exp = 25, .skills = {1, 0, 0, 0}},
              {.species = 2, .level = 1},
              {.species = 1, .level = 3, .exp = 20, .skills = {0, 3, 0, 0}}});
    start();
    askForMerge(0);
    see("1/2");
    step("first candidate");
    tap(picture("ui_icon_previous"));
    see("2/2");
    step("second candidate");
    see("Level 5");
    see("Experience 5/50");
    // The client's forecast is kept before the merge begins, to be compared with the species that
    // the server really hatches.
    const int foretold = world().homeGlobals().merge().result().speciesIdx;
    see(Target("12").in("window_merge"));
    confirmMerge();
    step("flying in");
    // The merge costs the 12 souls that the window showed, and 30 - 12 = 18.
    EXPECT_EQ(player().held("souls"), 18);

    pass(4s);
    step("working");
    see(picture("field_wish_kitten"));
    step("ready");
    tap(incubator());
    step("born");
    tap(cat(1));
    see("Level 5");
    see("Experience 5/50");
    step("new cat");
    ASSERT_EQ(cats().size(), 2u);
    EXPECT_EQ(cats()[1].species, foretold);
    // The 3 can only come from the second candidate, as the first one has no skills. This shows
    // that the server merged the cat that was chosen in the window.
    EXPECT_EQ(cats()[1].skills, (SkillLevels{1, 3, 0, 0}));
}

TEST_F(Merging, AThiefAndAFighterBecomeADawnCatWhichIsFullyGrown) {
    keepCats({{.species = rules::speciesNamed("snow"), .level = 7, .skills = {3, 0, 0, 0}},
              {.species = rules::speciesNamed("midnight"), .level = 8, .exp = 75, .skills = {0, 2, 0, 0}},
              {.level = 1}});
    start();
    askForMerge(0);
    see("Fully grown");
    step("foretold");
    EXPECT_EQ(world().homeGlobals().merge().result().speciesIdx, rules::speciesNamed("dawn"));
    confirmMerge();
    pass(15s);
    tap(incubator());
    step("born", 3s);
    EXPECT_EQ(cats().back().species, rules::speciesNamed("dawn"));
    tap(cat(1));
    see("Fully grown");
    tap("Skills");
    see(Target("Fully grown").in("window_skills_learn_and_upgrade"));
}

TEST_F(Merging, ItIsDoneOnceWhereverTheLineBreaks) {
    keepCats(std::vector<rules::Cat>(8, {.level = 1}));
    start();
    int merges = 0;
    // Merges two cats. The line is cut after this number of bytes. Returns how many bytes were left until the cut, or
    // nothing if the line was cut.
    const auto mergeWithCutBehind = [&](std::size_t bytes) {
        SCOPED_TRACE(concat("cut behind ", bytes));
        askForMerge(0);
        see("Merge two cats");
        // The count is set only after the window is open, so that it covers the traffic of the
        // merge and not that of the taps before it.
        sandbox().host.trouble.bytesUntilCut = bytes;
        confirmMerge();
        scrollTo(incubator());
        see(picture("ui_icon_clock"));
        // Takes the limit away and keeps what was left of it. A cut line leaves nothing here,
        // which differs from a count of 0.
        const auto left = std::exchange(sandbox().host.trouble.bytesUntilCut, std::nullopt);
        pass(15s);
        see(picture("field_wish_kitten"));
        tap(incubator());
        seeNo(picture("field_wish_kitten"));
        ++merges;
        // Two cats go and one comes, so each merge lowers the count by exactly 1. A request that
        // was carried out twice after a cut would show here and in the souls, which fall by 4 a
        // merge: 26, 22, 18.
        EXPECT_EQ(std::ssize(cats()), 8 - merges);
        see(concat(30 - 4 * merges, "/60"));
        return left;
    };
    constexpr std::size_t PLENTY = 100'000;
    // The first merge runs without a cut and measures the traffic. The two later cuts are placed
    // by that measure.
    const std::size_t requestAndAnswer = PLENTY - mergeWithCutBehind(PLENTY).value();
    EXPECT_FALSE(mergeWithCutBehind(10)) << "within the request";
    EXPECT_FALSE(mergeWithCutBehind(requestAndAnswer * 2 / 3)) << "within the answer, which is by far the longer";
}

TEST_F(Merging, ThePlayerIsToldWhatStandsInTheWay) {
    keepCats({{.level = 1}, {.level = 2}});
    hold("souls", 5);
    start();
    askForMerge(0);
    confirmMerge();
    readMessage("Too few cats");
    confirmMerge();
    step("too soon again");
    // A refused merge leaves the window open, so the player needn't choose the cats again.
    EXPECT_TRUE(sees("Merge two cats")) << "the window closes only for a merge that has begun";
    back();

    // The level 4 cat finds no partner among levels 1 and 2, and is told so before any merge
    // window needs confirming.
    arrange([](rules::Turn& turn) { rules::addCat(turn, {.species = 3, .level = 4, .skills = {1, 0, 0, 0}}); });
    askForMerge(2);
    readMessage("Nobody to merge with");

    pass(5s);
    askForMerge(0);
    confirmMerge();
    readMessage("Not enough souls");
    back();

    hold("souls", 10);
    askForNewCat();
    tap("Hatch");
    askForMerge(0);
    see("The incubator is busy");
    step("busy");
    // The hatching ends while the window is open, and its message must go without a tap.
    pass(20s);
    seeNo("The incubator is busy");

    askForMerge(0);
    see("A new cat is waiting");
    step("ready");
    tap("Welcome");
    // Three cats were there already, so the welcomed one has index 3.
    scrollTo(cat(3));
}

using Hatching = CatStory;

TEST_F(Hatching, SoulsAndAWaitGiveANewCat) {
    start();
    askForNewCat();
    see("00:00:20");
    step("offer");
    tap("Hatch");
    pass(10s);
    EXPECT_EQ(player().held("souls"), 20);

    tap(incubator());
    see("Skip the wait?");
    // The two waits of 10 seconds add up to the 20 that the offer showed. The question about
    // skipping must then vanish by itself.
    pass(10s);
    seeNo("Skip the wait?");
    tap(incubator());
    tap(cat(4));
    see("Level 2");
    step("new cat");
    // Waiting to the end takes no coins, only the 10 souls.
    EXPECT_EQ(player().held("coins"), 30);
}

TEST_F(Hatching, CoinsSkipTheWait) {
    hold("coins", 1);
    start();
    askForNewCat();
    tap("Hatch");
    tap(picture("ui_icon_clock").near(incubator()));
    see(Target("2").in("window_buy_production_boost"));
    step("offer");
    tap("Finish now");
    readMessage("Not enough coins");

    hold("coins", 5);
    tap(incubator());
    tap("Finish now");
    step("skipped");
    EXPECT_TRUE(sees(picture("field_wish_kitten")));
    // Skipping costs 2 coins, so 1 is refused and 5 leave 3.
    EXPECT_EQ(player().held("coins"), 3);
}

TEST_F(Hatching, ItTakesSoulsAndRoom) {
    hold("souls", 9);
    start();
    askForNewCat();
    tap("Hatch");
    readMessage("Not enough souls");

    hold("souls", 10);
    arrange([](rules::Turn& turn) {
        // Eight cats join the four of a fresh home and fill its 12 places. The whole-number
        // division gives the levels 2, 2, 2, 5, 5, 5, 8, 8.
        for (int species = 0; species < 8; ++species)
            rules::addCat(turn, {.species = species, .level = 2 + species / 3 * 3});
    });
    askForNewCat();
    tap("Hatch");
    see(containing("room for 12 cats"));
    readMessage("The garden is full");
    step("full garden");
    // The 10 souls would have sufficed, so this refusal is due to the room alone and must take
    // nothing.
    EXPECT_EQ(player().held("souls"), 10);
}

} // namespace quintfell
