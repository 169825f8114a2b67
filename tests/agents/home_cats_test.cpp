#include "game/game_process_list.h"
#include "game/home/home_globals.h"
#include "game/inventory.h"
#include "servermodel/home/tools.h"
#include "tests/agents/home_stage.h"
#include "tests/support/allocations.h"
#include "ui/state/ui_options.h"

namespace quintfell {

namespace {

class HomeCats : public HomeStage {
protected:
    // Returns the animations that cat 1 plays in the next frames, as one letter for each change.
    std::string acts(int count) {
        std::string letters;
        for (int i = 0; i < count; ++i) {
            play();
            const char letter = CAT_MOVES[static_cast<std::size_t>(clickArea().width) - 3];
            if (!letters.ends_with(letter))
                letters += letter;
        }
        return letters;
    }

    Rectangle clickArea() { return field().findWidget(1)->clickArea().getBounds(); }
    bool hasProcess() { return world->gameProcesses().find("HomeCatWidget.1.injury") != nullptr; }
};

TEST_F(HomeCats, ACatIsSelectedUntilItsStateChanges) {
    send({"{id: 1, type: 1, num1: 1}"});
    const DisplayNode& ring = *field().findWidget(1)->node().children().front();
    tapWidget(1);
    send({"{id: 1, type: 1, num1: 1, expNum: 3}"});
    play(5);
    ASSERT_TRUE(home().selectedCatOrNull());
    EXPECT_EQ(openWindows(), "test_menu");
    EXPECT_EQ(ring.children().size(), 1u);
    EXPECT_TRUE(world->anchors().findFirst("HomeCat_Normal"));

    send({"{id: 1, type: 1, num1: 1, num2: 1, timeTo: 9000}"});
    play(5);
    EXPECT_FALSE(home().selectedCatOrNull());
    EXPECT_EQ(openWindows(), "");
    EXPECT_TRUE(ring.children().empty());
    EXPECT_FALSE(world->anchors().findFirst("HomeCat_Normal"));
    EXPECT_TRUE(world->anchors().findFirst("HomeCat_Injured"));
    EXPECT_EQ(complaints(), Lines{});
}

TEST_F(HomeCats, ACatThatGoesLeavesNothingBehind) {
    send({"{id: 1, type: 1, num2: 1, timeTo: 9000}", "{id: 2, type: 1}"});
    tapWidget(1);
    EXPECT_TRUE(hasProcess());

    send({}, "{deleted: [1]}");
    EXPECT_FALSE(hasProcess());
    EXPECT_FALSE(home().selectedCatOrNull());
    EXPECT_FALSE(world->anchors().findFirst("HomeCat_Injured"));
    EXPECT_EQ(field().widgetsUILayer().children().size(), 1u);
    send({"{id: 3, type: 1}"});
    play(3);
    EXPECT_EQ(windows->debug_windows().size(), 2u) << "the timers of the two that are left";
    EXPECT_EQ(complaints(), Lines{}) << "its slot was free";
}

TEST_F(HomeCats, TheWishToLearnHangsHigherOverALargerCatAndLeadsToTheSkills) {
    describe(UIOptions::SKILLS_WINDOW, "{}");
    send({"{id: 1, type: 1, num1: 1, isReadyToLearnFirstSkill: true}"});
    EXPECT_EQ(clickArea().y, -55);
    send({"{id: 1, type: 1, num1: 9, isSkillable: true, isReadyToLearnFirstSkill: true}"});
    EXPECT_EQ(clickArea().y, -105);

    tapWidget(1, {1, -100});
    EXPECT_EQ(openWindows(), UIOptions::SKILLS_WINDOW);
    EXPECT_TRUE(home().skillStudent().catOrNull());
    EXPECT_FALSE(home().selectedCatOrNull());

    send({"{id: 1, type: 1, num1: 1, num2: 1, isReadyToLearnFirstSkill: true}"});
    EXPECT_EQ(clickArea().y, -2) << "an injured cat has no wish";
    send({"{id: 1, type: 1, num1: 1, num2: 2}"});
    EXPECT_EQ(clickArea().y, -55) << "one in a coma has";
}

TEST_F(HomeCats, ACatTakesAMedicineInTheWayThatItsStyleNames) {
    describe("test_tonic", "usageEffect: e");
    describeType(HomeItemClass::injuryMedicine, "style: test_tonic");
    send({"{id: 1, type: 1, num1: 1, num2: 1, timeTo: 9000}", "{id: 2, type: 10}"});
    tapWidget(1);
    HomeCat& cat = *home().selectedCatOrNull();
    world->inventory().getMedicineFor(&cat).front()->applyOn(cat);
    send({"{id: 1, type: 1, num1: 1}"}, "{notifies: [{arg1: 1, notification_type: 2, flag1: true}]}");
    EXPECT_EQ(acts(12), "ebi");
}

TEST_F(HomeCats, BirthAndTherapyPlayBeforeTheCatIdlesAsItIsNow) {
    const struct {
        const char* state;
        const char* notification;
        const char* acts;
    } story[] = {
        {"num2: 0", "notification_type: 11", "ci"},
        {"num2: 1, timeTo: 9000", "notification_type: 2", "ax"},
        {"num2: 0", "notification_type: 2, flag1: true", "abi"},
        {"num2: 2", "notification_type: 3", "sy"},
        {"num2: 0", "notification_type: 3, flag1: true", "sci"},
    };
    for (const auto& step : story) {
        send({concat("{id: 1, type: 1, num1: 1, ", step.state, "}")},
             concat("{notifies: [{arg1: 1, ", step.notification, "}]}"));
        std::string seen = acts(12);
        EXPECT_EQ(seen, step.acts) << step.notification;
        EXPECT_EQ(hasProcess(), seen.ends_with('x'));
    }
}

TEST_F(HomeCats, MergedCatsFlyIntoTheIncubatorAfterTheirWidgetsHaveGone) {
    send({"{id: 1, type: 1}", "{id: 2, type: 1}", "{id: 5, type: 5}"});
    send({}, "{deleted: [1, 2], notifies: [{notification_type: 10, arg1: 5, arg2: 1, arg3: 2}]}");

    // Each line is the number of merging cats that aren't at the incubator yet, and of those that are. Unchanged
    // numbers aren't repeated.
    Lines film;
    for (int frame = 0; frame < 20; ++frame, play()) {
        const auto& nodes = field().widgetsContainer().children();
        const auto landing = std::ranges::count(nodes, INCUBATOR_PLACE.x, &DisplayNode::x) - 1;
        const std::string seen = concat(std::min<long>(std::ssize(nodes) - 1 - landing, 2), "/", landing);
        if (film.empty() || film.back() != seen)
            film.push_back(seen);
    }
    EXPECT_EQ(film, (Lines{"2/0", "1/1", "1/0", "0/1", "0/0"}));
    EXPECT_EQ(complaints(), Lines{});
}

TEST_F(HomeCats, WhereTheScreenIsNarrowTheGardenFollowsNewAndMergingCats) {
    field().onResize({400, 640});
    const auto isSeen = [&](int id) {
        const double x = field().localToGlobal(field().findWidget(id)->position()).x;
        return x > 50 && x < 350;
    };
    send({"{id: 1, type: 1}", "{id: 2, type: 1}", "{id: 5, type: 5}"});
    for (const int born : {1, 2}) {
        notify(concat("notification_type: 11, arg1: ", born));
        play(50);
        EXPECT_TRUE(isSeen(born));
    }
    EXPECT_FALSE(isSeen(5));
    send({}, "{deleted: [1, 2], notifies: [{notification_type: 10, arg1: 5, arg2: 1, arg3: 2}]}");
    play(50);
    EXPECT_TRUE(isSeen(5));
}

TEST_F(HomeCats, TheWorldMayEndInTheMiddleOfAMerge) {
    send({"{id: 1, type: 1}", "{id: 2, type: 1}", "{id: 5, type: 5}"});
    send({}, "{deleted: [1], notifies: [{notification_type: 10, arg1: 5, arg2: 1, arg3: 2}]}");
    play(4);
    send({}, "{deleted: [2]}");
    EXPECT_GT(field().widgetsContainer().children().size(), 1u);
}

TEST_F(HomeCats, AnIdleCatTakesNoMemory) {
    send({"{id: 1, type: 1, isReadyToLearnFirstSkill: true}"});
    play(10);
    EXPECT_EQ(countAllocations([&] { play(10); }), 0u);
}

} // namespace

} // namespace quintfell
