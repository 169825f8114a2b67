#include "graphics/node_anchors.h"
#include "tests/support/letter_cat.h"
#include "tests/support/ui_stage.h"
#include "world/hint/hint_elements.h"
#include "world/hint/hint_script.h"
#include "world/hint/hints_manager.h"

namespace quintfell {

class Hints : public UIStage {
protected:
    Hints() {
        [[maybe_unused]] static const bool once = (HintElementTypes::registerTypes(TypeFactory::instance()), true);
        loadLetterCat();
        describe("window_hint_dialog", "{}");
        describe("conf_hint_arrow_config",
                 R"({right: {animation: move_i, bound: {x: -50, y: -5, width: 50, height: 10}},
                                               left: {animation: move_i, bound: {y: -5, width: 50, height: 10}}})");
        TestResources::picture("tutorial_mask", Bitmap::transparent(200, 200));
        layer().attachTo(stage);
    }

    void play(int count = 1) {
        for (int i = 0; i < count; ++i) {
            hints.tick();
            frames();
        }
    }

    void ask(const int& source, std::string_view yaml) {
        const std::string id = concat("test_hint_", source);
        describe(id, yaml);
        hints.update(id, {&source, [this] { ++reports; }});
    }

    void pointAt(std::string_view more) {
        ask(first, concat("elements: [{type: hint/arrow, anchor: goal, layer: window, sides: [left, right], ",
                          "zone: {width: 60, height: 80}, ", more, "}]"));
    }

    void place(DisplayNode& node, Point at) {
        node.move(at.x, at.y);
        game.nodeAnchors.update(node, "goal");
    }

    void next() { dynamic_cast<HintDialogElement&>(*hints.activeOrNull()->activeElementOrNull()).next(hints); }
    DisplayNode& layer() { return hints.view().layer("window"); }

    // Returns the tip of the newest arrow, which is drawn last.
    Point tip() { return layer().children().back()->children().back()->children().back()->localToGlobal(); }

    std::string said() {
        const bool isOpen = std::ranges::any_of(windows->debug_windows(), [](auto& each) { return !each->closing(); });
        return isOpen ? hints.view().dialogPhraseId() : "-";
    }

    const int first = 1;
    const int second = 2;
    int reports = 0;
    HintsManager hints{game, STAGE};
};

TEST_F(Hints, ADialogGoesThroughItsPhrasesReportsAndGivesWayToTheNextScript) {
    ask(first, R"({elements: [{type: hint/dialog, signal: done, phrases: [a, b]}],
                   notifications: [{condition: {type: condition/signal, signal: done}}, {}]})");
    ask(second, "elements: [{}, {type: hint/dialog, signal: other}]");
    EXPECT_EQ(complaints(), std::vector<std::string>{"W [HintScript][serialize] failed to create element"});
    EXPECT_EQ(said(), "a");
    next();
    hints.disable();
    hints.disable();
    hints.enable();
    EXPECT_EQ(said(), "-");
    hints.enable();
    EXPECT_EQ(said(), "b");
    EXPECT_EQ(reports, 0);
    next();
    EXPECT_EQ(reports, 1);
    EXPECT_EQ(said(), "");
    next();
    EXPECT_EQ(said(), "-");
}

TEST_F(Hints, FlagsLastWhileAScriptNamesThemAndMayTriggerWhileTheyAreSet) {
    int changes = 0;
    const Subscription observer = game.namedSignals.subscribe("shared", [&] { ++changes; });
    ask(first, R"({flags: [shared, own], elements: [
        {type: hint/dialog, signal: x, phrases: [flagged], conditions: [{type: condition/signal, signal: own}]},
        {type: hint/dialog, signal: y, phrases: [plain]}]})");
    EXPECT_EQ(said(), "flagged");
    ask(second, "flags: [shared]");
    describe("test_hint_1", "flags: [shared]");
    EXPECT_EQ(said(), "-");
    EXPECT_FALSE(game.namedFlags.isSet("own"));
    hints.remove(&first);
    EXPECT_EQ(changes, 1);
    hints.remove(&second);
    EXPECT_EQ(changes, 2);
}

TEST_F(Hints, AnArrowTakesTheMostCentralNodeAndKeepsItAndItsSideWhileItCan) {
    DisplayNode outside;
    DisplayNode far;
    auto near = std::make_unique<DisplayNode>();
    place(outside, {480, -1});
    place(far, {900, 600});
    place(*near, {400, 300});
    pointAt("");
    EXPECT_EQ(tip(), (Point{400, 340}));

    for (const auto& [x, tipX] : {std::pair{50.0, 110.0}, {400.0, 460.0}, {870.0, 870.0}}) {
        near->move(x, 300);
        play();
        EXPECT_EQ(tip().x, tipX);
    }

    // The anchors only report changes of the first node, so the arrow must notice by itself that this node is gone.
    far.move(900, 500);
    game.nodeAnchors.remove(*near);
    near.reset();
    play();
    EXPECT_EQ(tip(), (Point{900, 540}));
    EXPECT_EQ(layer().children().size(), 2u);
    play(15);
    EXPECT_EQ(layer().children().size(), 1u);
}

TEST_F(Hints, WhatIsSpokenOfOrPointedAtComesIntoSightAndComesBackWhenItIsLeftOutside) {
    DisplayNode goal;
    place(goal, {-300, 300});
    hints.revealWith([](const DisplayNode& node) { return (const_cast<DisplayNode&>(node).move(400, 300), true); });
    ask(first, "elements: [{type: hint/dialog, anchor: goal}]");
    EXPECT_EQ(goal.x(), 400);

    pointAt("");
    for (int x = 400; x < 1100; x += 5) { // the player drags the ground
        goal.move(x, 300);
        play();
        ASSERT_EQ(goal.x(), x);
    }
    bool isGroundInUse = true;
    hints.waitWhile([&] { return isGroundInUse; });
    play(90);
    EXPECT_EQ(goal.x(), 1095);
    isGroundInUse = false;
    play(90);
    EXPECT_EQ(goal.x(), 400);
}

TEST_F(Hints, AFlareLetsTouchesThroughToItsTargetAloneWhileThatIsOnTheScreen) {
    for (const char* flare : {"flare: {holeDiameter: 100}", "flare: {holeDiameter: 0}", "flare: {mask: test_late}"}) {
        SCOPED_TRACE(flare);
        TestResources::pending("test_late");
        DisplayNode target;
        place(target, {100, 100});
        pointAt(flare);
        play(2);
        for (const Point inside : {Point{100.5, 100.5}, {159, 179}})
            EXPECT_FALSE(stage.hitTest(inside));
        for (const Point outside : {Point{99, 140}, {161, 140}, {130, 99}, {130, 181}, {5, 5}, {130, 5}, {950, 630}})
            EXPECT_TRUE(stage.hitTest(outside));
        target.move(-70, 100);
        play();
        EXPECT_FALSE(stage.hitTest({500, 300}));
        game.nodeAnchors.remove(target);
    }
}

} // namespace quintfell
