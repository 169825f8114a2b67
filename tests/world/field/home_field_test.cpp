#include "tests/support/animation_records.h"
#include "tests/support/ui_stage.h"
#include "world/home/home_field.h"

#include <set>

namespace quintfell {

namespace {

// A square of 100 units that writes into a diary when it receives and loses the focus.
class Crate final : public IFocusableFieldWidget {
public:
    Crate(FieldBase& field, int id, std::string& diary)
        : m_id(id),
          m_diary(diary),
          m_lease(field.acquirePosition("cat")),
          m_clickArea(field.createWidgetTouchAdapter([this] { return this; })) {
        m_clickArea.addHitArea(*createContextMenuAnchorOrNull());
    }

    std::int32_t id() const override { return m_id; }
    Point position() const override { return m_lease.point(); }
    double depth() const override { return position().y; }
    DisplayNode& node() override { return m_node; }
    DisplayNode& clickArea() override { return m_clickArea; }
    void tick(bool) override {}
    void attachDebugTo(DisplayNode& layer) override { m_outline.attachTo(layer); }
    void detachDebugFrom(DisplayNode&) override { m_outline.detachFromParent(); }
    bool isOutlined() const { return m_outline.parent() != nullptr; }
    void close() override { m_lease.release(); }
    std::string_view debug_className() const override { return "Crate"; }
    bool focusable() const override { return true; }
    void receiveFocus() override { m_diary += concat(" +", m_id); }
    void releaseFocus() override { m_diary += concat(" -", m_id); }
    std::optional<std::string> contextMenuOrNull() const override { return "window_menu"; }
    std::optional<Rectangle> createContextMenuAnchorOrNull() const override {
        return Rectangle{position().x, position().y, 100, 100};
    }

private:
    int m_id;
    std::string& m_diary;
    PositionLease m_lease;
    DisplayNode m_node;
    DisplayNode m_outline;
    DisplayNodeTouch m_clickArea;
};

// A ground of 2000 by 640 with one place for a cat, at (700, 10). At first the stage shows it from x = 520 to 1480.
class HomeFieldTest : public UIStage {
protected:
    HomeFieldTest() {
        TestResources::binary("test_ground", compositeRecord(true, {"$slot$spot"}, {Transform::moving(700.9, 10)}));
        describe("conf_home_field", "{background: test_ground, baseRect: {height: 640}, catSlots: [spot], "
                                    "scrollZone: {width: 2000, height: 640}, hud: [window_hud]}");
        describe("conf_field_scroll", "{}");
        describe("conf_field_focus", "screenPadding: {top: 20}");
        describe("window_hud", "{}");
        describe("window_menu", "format: {width: 200, height: 300}");
        field = std::make_unique<HomeField>(game.anchors(), stage, STAGE);
        field->activate();
        field->addWidget(std::make_unique<Crate>(*field, 1, diary));
        complaints();
    }

    void drag(Point from, Point to) {
        mouse(PointerPhase::BEGAN, from);
        mouse(PointerPhase::MOVED, to);
        mouse(PointerPhase::ENDED, to);
    }

    Ref<UIWindow> menu() const { return windows->debug_windows().back(); }

    std::string diary;
    std::unique_ptr<HomeField> field;
};

} // namespace

TEST_F(HomeFieldTest, AMenuOpensBesideATappedWidgetAndFollowsTheGround) {
    tap({200, 50});
    EXPECT_EQ(diary, " +1");
    EXPECT_EQ(menu()->rootNode().localToGlobal(), (Point{280, 20}));
    EXPECT_TRUE(field->isInUse());

    drag({200, 50}, {700, 400});
    EXPECT_EQ(field->scroll(), (Point{20, 0}));
    EXPECT_EQ(menu()->rootNode().localToGlobal(), (Point{480, 20}));

    field->onResize({300, 640});
    EXPECT_EQ(field->localToGlobal({750, 0}).x, 150) << "the widget stays in sight";
    EXPECT_EQ(menu()->rootNode().localToGlobal(), (Point{0, 20})) << "there is no room beside it";

    field->removeAndDisposeWidget(*field->findWidget(1));
    EXPECT_EQ(diary, " +1 -1");
    EXPECT_TRUE(menu()->closing());
    EXPECT_FALSE(field->isInUse());
}

TEST_F(HomeFieldTest, AMenuIsFetchedBackForWhatItShowsAndClosedForAnythingElse) {
    const auto bringIntoSight = [&](const DisplayNode& node) {
        ASSERT_TRUE(field->bringIntoSight(node));
        for (int i = 0; i < 60; ++i)
            field->tick();
    };
    tap({200, 50});
    drag({200, 50}, {-300, 50});
    EXPECT_FALSE(field->isInUse()) << "the menu has left the stage after its widget";

    bringIntoSight(menu()->rootNode());
    EXPECT_EQ(field->localToGlobal({750, 0}).x, 480);
    EXPECT_TRUE(field->isInUse());

    drag({480, 50}, {-50, 50});
    EXPECT_EQ(field->localToGlobal({800, 0}).x, 0);
    EXPECT_TRUE(field->isInUse()) << "the widget has left the stage, but not the menu beside it";

    bringIntoSight(field->findWidget(1)->node());
    EXPECT_FALSE(field->isInUse());
}

TEST_F(HomeFieldTest, ADragSelectsNothingAndStaysWithinTheZoneOnEveryStage) {
    mouse(PointerPhase::BEGAN, {200, 50});
    mouse(PointerPhase::MOVED, {900, 50});
    EXPECT_TRUE(field->isInUse());
    mouse(PointerPhase::ENDED, {900, 50});
    EXPECT_FALSE(field->isInUse());
    EXPECT_EQ(diary, "");
    EXPECT_EQ(field->scroll(), (Point{0, 0}));

    drag({750, 50}, {-2000, 50});
    EXPECT_EQ(field->scroll(), (Point{1040, 0}));
    field->onResize({800, 320});
    EXPECT_EQ(field->scroll(), (Point{200, 0}));
    field->onResize({2400, 640});
    EXPECT_EQ(field->scroll(), (Point{-200, 0}));
}

TEST_F(HomeFieldTest, WhatIsSeenInTheMiddleStaysThereWhenTheStageIsTurned) {
    drag({200, 50}, {0, 50});
    ASSERT_EQ(field->scroll(), (Point{720, 0}));
    field->onResize({600, 1000});
    EXPECT_EQ(field->localToGlobal({1200, 320}), (Point{300, 500}));
}

TEST_F(HomeFieldTest, ItGlidesToWhatIsToBeSeenUnlessAFingerHoldsIt) {
    DisplayNode& target = field->findWidget(1)->node();
    target.move(600, 10);
    EXPECT_FALSE(field->bringIntoSight(stage)) << "that isn't on the ground";
    const auto glide = [&](int frames) {
        ASSERT_TRUE(field->bringIntoSight(target));
        for (int i = 0; i < frames; ++i)
            field->tick();
    };
    glide(2);
    const double underWay = field->scroll().x;
    EXPECT_GT(underWay, 120);
    EXPECT_LT(underWay, 520);
    mouse(PointerPhase::BEGAN, {350, 50});
    field->tick();
    EXPECT_EQ(field->scroll().x, underWay);
    mouse(PointerPhase::ENDED, {350, 50});
    glide(60);
    EXPECT_EQ(field->scroll(), (Point{120, 0}));
}

TEST_F(HomeFieldTest, ADragAndACoastKeepToTheZoneOfANewStage) {
    mouse(PointerPhase::BEGAN, {200, 50});
    mouse(PointerPhase::MOVED, {100, 50});
    field->onResize({800, 320});
    ASSERT_EQ(field->scroll(), (Point{150, 0}));
    mouse(PointerPhase::MOVED, {700, 50});
    EXPECT_EQ(field->scroll(), (Point{150, 0})) << "it doesn't jump";
    mouse(PointerPhase::MOVED, {690, 50});
    EXPECT_EQ(field->scroll(), (Point{160, 0}));
    mouse(PointerPhase::MOVED, {-2000, 50});
    mouse(PointerPhase::ENDED, {-2000, 50});
    EXPECT_EQ(field->scroll(), (Point{200, 0}));

    describe("conf_field_scroll", "inertia: {type: scrolldrag/inertion, horizontal: {drag: 0.9, brake: 0.4}}");
    mouse(PointerPhase::BEGAN, {160, 50});
    for (const double x : {180, 200, 220}) {
        mouse(PointerPhase::MOVED, {x, 50});
        field->tick();
    }
    mouse(PointerPhase::ENDED, {220, 50});
    field->tick();
    ASSERT_LT(field->scroll().x, 140) << "it coasts";
    field->onResize({2400, 640});
    field->tick();
    EXPECT_EQ(field->scroll(), (Point{-200, 0}));
}

TEST_F(HomeFieldTest, WidgetsCanDrawOnAnotherLayerWhileADeveloperLooksAtTheOutlines) {
    field->showDebug(true);
    field->addWidget(std::make_unique<Crate>(*field, 2, diary));
    for (const int id : {1, 2})
        EXPECT_TRUE(field->findWidget<Crate>(id)->isOutlined());
    field->showDebug(false);
    for (const int id : {1, 2})
        EXPECT_FALSE(field->findWidget<Crate>(id)->isOutlined());
}

TEST_F(HomeFieldTest, APlaceIsHeldByOneWidgetAtATime) {
    EXPECT_EQ(field->acquirePosition("cat").point(), Point{});
    EXPECT_EQ(complaints(), std::vector<std::string>{"W [FieldBase][acquirePosition] out of positions: cat"});
    field->removeAndDisposeWidget(*field->findWidget(1));
    for (int again = 0; again < 2; ++again)
        EXPECT_EQ(field->acquirePosition("cat").point(), (Point{700, 10}));
}

TEST_F(HomeFieldTest, ACrowdFindsRoomInTheReserveAndThenBesideTheOthers) {
    TestResources::binary("test_ground", compositeRecord(true, {"$slot$spot", "$slot$corner"},
                                                         {Transform::moving(700, 100), Transform::moving(90, 100)}));
    describe("conf_home_field", "{background: test_ground, catSlots: [spot], moreCatSlots: [corner]}");
    HomeField garden(game.anchors(), stage, STAGE);
    complaints();
    std::vector<PositionLease> crowd;
    std::set<double> places;
    for (int cats = 0; cats < 6; ++cats) {
        crowd.push_back(garden.acquirePosition("cat"));
        places.insert(crowd.back().point().x);
    }
    EXPECT_EQ(crowd[0].point().x, 700);
    EXPECT_EQ(crowd[1].point().x, 90);
    EXPECT_EQ(places.size(), 6u) << "nobody hides another";
    EXPECT_EQ(complaints(), std::vector<std::string>{});
}

TEST_F(HomeFieldTest, LeavingClosesTheHudAndThenRunsWhatWaited) {
    const Ref<UIWindow> hud = menu();
    field->doWhenDeactivated([&] { diary += hud->closing() ? "gone" : "there"; });
    EXPECT_EQ(diary, "");
    field->deactivate();
    EXPECT_EQ(diary, "gone");
    EXPECT_EQ(field->handleBackButton(), BackButtonResult::INACTIVE);
}

} // namespace quintfell
