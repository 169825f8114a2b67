#include "tests/support/control_stage.h"

namespace quintfell {

class NodeTransform : public ControlStage {
protected:
    NodeTransform() {
        track("inward", {3, 2});
        track("outward", {1, -1, 3});
    }

    // Opens a node transform that holds the picture "a".
    UIControlBase& group(std::string_view keys) {
        return make(
            concat("{type: ui/nodetransform, elements: [{type: ui/image, animation: {resource: a}}], ", keys, "}"));
    }

    DisplayNode& picture() { return controlsOf(window)[1]->node(); }
};

TEST_F(NodeTransform, IsJustThereOrNotThereUnlessItIsToActivate) {
    const struct {
        std::string_view keys;
        std::string_view shown;
    } cases[] = {
        {"visible: true", "a   |a   |a   |a   |a   |"},
        {"visible: false, activateWhenCreated: true", "    |    |    |    |    |"},
        {"activateWhenCreated: true", "  a |  a |a   |a   |a   |"},
        {"activateWhenCreated: true, activationDelay: 2", "   a|   a|  a |  a |a   |"},
        {"idle: {resource: inward}", "  a |  a |  a |  a |  a |"},
    };
    for (const auto& [keys, shown] : cases) {
        group(concat("fadeIn: {resource: inward}, fadeOut: {resource: outward}, ", keys));
        EXPECT_EQ(film(5), shown) << keys;
    }
}

TEST_F(NodeTransform, CountsAsHiddenWhileItLeavesAndCanBeCalledBack) {
    UIControlBase& control = group("fadeOut: {resource: outward}, deactivateWhenWindowClosed: true");
    control.hide();
    EXPECT_FALSE(control.visible());
    EXPECT_EQ(row(), " a  ");
    EXPECT_EQ(film(4), "    |   a|   a|    |");
    control.show();
    EXPECT_EQ(row(), "a   ");

    control.handleWindowClosing();
    EXPECT_EQ(film(1), "    |");
    control.show();
    EXPECT_EQ(film(4), "a   |a   |a   |a   |");
    EXPECT_TRUE(controlsOf(window)[1]->visible());
}

TEST_F(NodeTransform, AVoteDoesNotStartItsLeavingAgainButCanTurnItRound) {
    RadioGroup& tabs = globals.getRadioGroup("tabs");
    group("fadeIn: {resource: inward}, fadeOut: {resource: outward}, "
          "links: [{type: link/radio, group: tabs, parameter: isSelected, index: 1, showIfTrue: true}]");
    EXPECT_EQ(row(), "    ");
    tabs.select(1);
    EXPECT_EQ(film(4), "   a|  a |  a |a   |");
    tabs.select(2);
    EXPECT_EQ(film(1), " a  |");
    tabs.select(3);
    EXPECT_EQ(film(1), "    |");
    tabs.select(1);
    EXPECT_EQ(film(4), "   a|  a |  a |a   |");
}

TEST_F(NodeTransform, PlaysOneRequestAtATime) {
    UIControlBase& control =
        group("effect: {resource: inward}, highlightIn: {resource: inward}, highlightOut: {resource: outward}");
    control.update(UIHighlightOutRequest{});
    control.update(UIEffectRequest{});
    control.update(UIHighlightInRequest{});
    EXPECT_EQ(film(4), "  a |  a |a   |a   |");

    control.update(UIHighlightInRequest{});
    frames(5);
    control.update(UIEffectRequest{});
    EXPECT_EQ(film(3), "  a |  a |  a |");
    control.update(UIHighlightOutRequest{});
    EXPECT_EQ(film(4), "    |   a|   a|a   |");

    control.update(UIHighlightInRequest{});
    control.update(UIHighlightOutRequest{});
    EXPECT_EQ(film(7), "  a |  a | a  |    |   a|   a|a   |");

    group("alpha: 1").update(UIEffectRequest{});
    EXPECT_EQ(complaints(), Lines{"E [UINodeTransform][startEffect][no effect specified]"});
}

TEST_F(NodeTransform, ATrackActsAboutThePivotAndUnderTheAlpha) {
    TestResources::binary("swollen", compositeRecord(false, {"part"}, {Transform::scaling(2, 2).setAlpha(0.5)}));
    const std::string keys = "format: {width: 40, height: 20}, idle: {resource: swollen}, alpha: 0.5";
    UIControlBase& control = group(keys);
    EXPECT_EQ(picture().localToGlobal(), (Point{-20, -10}));
    EXPECT_EQ(picture().parent()->alpha(), 0.25);
    control.update(UIAlpha{1});
    EXPECT_EQ(picture().parent()->alpha(), 0.5);
    group(keys + ", transformPivot: {x: 5}");
    EXPECT_EQ(picture().localToGlobal(), (Point{-5, 0}));
}

TEST_F(NodeTransform, FliesBetweenAnAnchorAndWhereverItIsPut) {
    DisplayNode purse;
    purse.move(500, 100);
    game.nodeAnchors.update(purse, "purse");
    const std::string keys =
        "format: {x: 100}, activateWhenCreated: true, activationAnchor: purse, activationFrames: 4, "
        "activationScale: 0.5, deactivationAnchor: purse, deactivationFrames: 2";
    UIControlBase& control = group(keys);
    frames(2);
    EXPECT_EQ(picture().localToGlobal(), (Point{300, 50}));
    EXPECT_EQ(picture().parent()->matrix().a, 0.75);
    control.update(UIPosition{.x = 300});
    frames();
    EXPECT_EQ(picture().localToGlobal(), (Point{350, 25}));
    frames(2);
    EXPECT_EQ(picture().localToGlobal(), (Point{300, 0}));
    control.hide();
    frames();
    EXPECT_EQ(picture().localToGlobal(), (Point{400, 50}));

    windows->close();
    withoutGame();
    group(keys);
    EXPECT_EQ(picture().localToGlobal(), (Point{100, 0}));
    EXPECT_EQ(complaints(), Lines{"W [UINodeTransform][show] activation anchor not found: purse"});
}

} // namespace quintfell
