#include "tests/support/allocations.h"
#include "tests/support/ui_stage.h"
#include "ui/scroll/scroll_helper.h"

namespace quintfell {

namespace {

class ScrollListTest : public UIStage {
protected:
    static constexpr std::string_view TARGET = "target: {type: scroll/paymentproducts, group: coins, visibleRows: 4}";

    ScrollListTest() : UIStage({.countProductsInGroup = [](std::string_view) { return 10; }}) {
        describe("conf_ui_touch_scroll", "inertia: {type: scrolldrag/inertion, vertical: {}}");
    }

    // Opens a list of five rows of 80 units. A tap on a row scrolls back to the start.
    std::vector<UIControlBase*> openList() {
        const Ref<UIWindow> window = open(
            concat("elements: [{type: ui/nodescroll, elementHeight: 80, ", TARGET, ", elements: [{type: ui/node, ",
                   "links: [{type: link/scroll, parameter: offset, elementHeight: 80, ", TARGET, "}], ",
                   "duplicate: 5, setindex: ^row, elements: [{type: ui/clickzone, zone: {width: 100, height: 400}, ",
                   "links: [{type: link/scroll, parameter: indexbounds, visualIndex: ^row, ", TARGET, "}], ",
                   "actions: [{type: action/resetscroll, ", TARGET, "}]}]}]}]"));
        frames();
        return controlsOf(window);
    }

    // Drags and holds still at the end, so that the list doesn't coast.
    void drag(Point from, Point to) {
        mouse(PointerPhase::BEGAN, from);
        for (int i = 0; i < 10; ++i) {
            mouse(PointerPhase::MOVED, to);
            frames();
        }
        mouse(PointerPhase::ENDED, to);
        frames(2);
    }

    static std::unique_ptr<IScrollHelperLink> helper(std::string_view keys) {
        return Archive(readYaml(concat("{type: scroll/paymentproducts, group: coins, ", keys, "}")))
            .createObject<IScrollHelperLink>();
    }

    ListScrollState& list = globals.getPaymentProductsScroll("coins");
};

} // namespace

TEST_F(ScrollListTest, APositionBecomesAWholeRowAndThePartOfOne) {
    const struct {
        std::string_view keys;
        double position;
        int length;
        int index;
        double phase;
        double readBack;
        double step;
    } cases[] = {
        {"visibleRows: 4", 0.5, 10, 3, 0, 0.5, 1.0 / 6},
        {"visibleRows: 4", 0.25, 10, 1, 0.5, 0.25, 1.0 / 6},
        {"visibleRows: 2, elementsPerRow: 3", 1, 10, 6, 0, 1, 0.5},
        {"visibleRows: 4", 0.7, 3, 0, 0, 0, 0},
        {"elementsPerRow: 0", 1, 3, 2, 0, 1, 0.5},
        {"", 1.0 / 49, 50, 1, 0, 1.0 / 49, 1.0 / 49},
    };
    for (const auto& c : cases) {
        list.setLength(c.length);
        const auto target = helper(c.keys);
        target->setPhase(c.position);
        EXPECT_EQ(list.index(), c.index) << c.keys;
        EXPECT_EQ(list.phase(), c.phase) << c.keys;
        EXPECT_EQ(target->phase(), c.readBack) << c.keys;
        EXPECT_EQ(target->scrollStep(), c.step) << c.keys;
    }
    list.setIndex(3);
    list.setLength(3);
    EXPECT_TRUE(list.isVisible(0)) << "a list that was at its end and shrinks";
}

TEST_F(ScrollListTest, ADragByAButtonScrollsTheRowsAndIsNoTap) {
    const auto controls = openList();
    drag({50, 300}, {50, 200});
    EXPECT_EQ(list.index(), 1);
    EXPECT_EQ(controls[1]->node().y(), -20);
    EXPECT_TRUE(controls[6]->visible());

    drag({50, 300}, {50, -900});
    EXPECT_EQ(list.index(), 6);
    EXPECT_TRUE(controls[5]->visible());
    EXPECT_FALSE(controls[6]->visible());
    for (const int length : {8, 3, 10}) {
        list.setLength(length);
        frames();
        EXPECT_EQ(list.index(), length == 8 ? 4 : 0) << "its rows fill the view";
    }
    drag({50, 300}, {50, -900});

    controls[0]->disable();
    drag({50, 100}, {50, 300});
    EXPECT_EQ(list.index(), 6);
    tap({50, 100});
    frames();
    EXPECT_EQ(list.index(), 0);
    EXPECT_TRUE(complaints().empty());
}

TEST_F(ScrollListTest, MovingTheRowsTakesNoMemory) {
    openList();
    const auto target = helper("visibleRows: 4");
    const auto pullByARow = [&] {
        for (int i = 0; i < 8; ++i) {
            target->setPhase(target->phase() + target->scrollStep() / 8);
            frames();
        }
    };
    pullByARow();
    EXPECT_EQ(countAllocations(pullByARow), 0U);
    EXPECT_EQ(list.index(), 2);
}

TEST_F(ScrollListTest, AFlungListCoastsWhileItIsShown) {
    const auto controls = openList();
    mouse(PointerPhase::BEGAN, {50, 300});
    for (const double y : {270, 240}) {
        mouse(PointerPhase::MOVED, {50, y});
        frames();
    }
    mouse(PointerPhase::ENDED, {50, 240});
    controls[0]->hide();
    frames(30);
    EXPECT_EQ(list.index(), 0);
    controls[0]->show();
    frames(30);
    EXPECT_EQ(list.index(), 2);
}

TEST_F(ScrollListTest, ATapActsAsSoonAsAFlungListHasReachedItsEnd) {
    openList();
    mouse(PointerPhase::BEGAN, {50, 390});
    for (const double y : {200, 10}) {
        mouse(PointerPhase::MOVED, {50, y});
        frames();
    }
    mouse(PointerPhase::ENDED, {50, 10});
    frames(2);
    EXPECT_EQ(list.index(), 6);
    tap({50, 100});
    frames();
    EXPECT_EQ(list.index(), 0);
}

TEST_F(ScrollListTest, ABarFollowsItsListAlsoWithinARow) {
    TestResources::picture("bar_knob", Bitmap::transparent(20, 20));
    const Ref<UIWindow> window = open(concat("elements: [{type: ui/scroll, ", TARGET,
                                             ", bar: {slider: {normal: {resource: bar_knob}, posMax: {y: 120}}}}]"));
    for (const double position : {0.25, 0.3}) {
        helper("visibleRows: 4")->setPhase(position);
        EXPECT_EQ(controlsOf(window)[0]->node().getBounds().y, 120 * position);
    }
}

TEST_F(ScrollListTest, ABarMovesItsListAndFollowsIt) {
    TestResources::picture("bar_knob", Bitmap::transparent(20, 20));
    const Ref<UIWindow> window = open(concat("elements: [{type: ui/scroll, discrete: true, ", TARGET, R"(, bar: {
        buttonInc: {normal: {resource: bar_knob}, pos: {y: 200}},
        slider: {normal: {resource: bar_knob}, posMax: {y: 120}}}}])"));
    frames();
    EXPECT_EQ(controlsOf(window)[0]->format().box(), (Rectangle{0, 0, 20, 220}));
    tap({10, 210});
    EXPECT_EQ(list.index(), 1);
    list.setIndex(3);
    drag({10, 70}, {10, 115});
    EXPECT_EQ(list.index(), 5);
    EXPECT_EQ(list.phase(), 0);

    TestResources::picture("bar_knob", Bitmap::transparent(30, 30));
    frames();
    EXPECT_EQ(controlsOf(window)[0]->format().width(), 30);
}

TEST_F(ScrollListTest, WhatHasNoListSaysSoAndDoesNothing) {
    SourceListScrollState::registerType<ContextQuery>(
        TypeFactory::instance(), "scroll/ofthegame",
        [](const ContextQuery&) -> auto& { return UIGlobalsCache::instance().getPaymentProductsScroll("coins"); });
    withoutGame();
    open(R"(elements: [{type: ui/scroll}, {type: ui/nodescroll, elements: [{type: ui/clickzone,
        zone: {width: 300, height: 100}, links: [{type: link/scroll, parameter: indexbounds}],
        actions: [{type: action/resetscroll}, {type: action/resetscroll, target: {type: scroll/ofthegame}}]}]}])");
    frames();
    list.setIndex(2);
    drag({250, 50}, {50, 50});
    tap({50, 50});
    frames();
    EXPECT_EQ(list.index(), 2);
    EXPECT_EQ(complaints(),
              (std::vector<std::string>{"E [UIScroll][serialize] Target is not IScrollHelperLink",
                                        "E [UILinkScrollOffset][serialize] Target is not IScrollHelperLink",
                                        "E [ResetScroll][serialize] target is not IScrollHelperLink",
                                        "E [scroll/ofthegame] needs a game, and this screen has none",
                                        "E [UINodeScroll][serialize] Target is not IScrollHelperLink",
                                        "W [UINodeScroll] element width or height should be non-zero"}));
}

} // namespace quintfell
