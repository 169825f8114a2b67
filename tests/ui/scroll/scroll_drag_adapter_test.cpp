#include "graphics/display_node_touch.h"
#include "tests/support/allocations.h"
#include "tests/support/ui_stage.h"
#include "ui/scroll/scroll_drag_adapter.h"

namespace quintfell {

namespace {

// The screen has 160 dots an inch, so a drag begins beyond 8 units, and a click ends beyond 16.
class ScrollDragTest : public UIStage, private IScrollDragListener {
protected:
    static constexpr Point PUSH{400, 300};
    static constexpr std::string_view COASTING =
        "inertia: {type: scrolldrag/inertion, smoothingFactor: 0, horizontal: {}}";

    void configure(std::string_view yaml, Size block) {
        describe("conf_test_drag", yaml);
        adapter = std::make_unique<ScrollDragAdapter>(static_cast<IScrollDragListener&>(*this), "conf_test_drag");
        adapter->initBlockSize(block);
        calls.clear();
    }

    void frame() {
        clock.nextFrame();
        adapter->tick();
    }

    // Drags to a displacement and releases there. "speed" is the length of the last step.
    void fling(Point to, Point speed = {}) {
        adapter->onPush(PUSH);
        adapter->onMove(PUSH + Point{20, 0}, true);
        adapter->onMove(PUSH + to - speed, true);
        for (int i = 0; i < 20; ++i)
            frame();
        adapter->onMove(PUSH + to, true);
        frame();
        adapter->onPop(PUSH + to, true);
    }

    // Returns the horizontal place in each frame until the movement has ended.
    std::vector<double> coast() {
        std::vector<double> places;
        while (!calls.ends_with('F') && places.size() < 99) {
            frame();
            places.push_back(place.x);
        }
        return places;
    }

    std::optional<Rectangle> range;
    std::string calls; // the first letters of the calls: Click, Start, Move, Pop, Finish
    Point place;
    std::unique_ptr<ScrollDragAdapter> adapter;

private:
    std::optional<Rectangle> onClick(Point) override {
        calls += 'C';
        return range;
    }
    void onDragStart(Point displacement) override { note('S', displacement); }
    void onDragMove(Point displacement) override { note('M', displacement); }
    void onPop(Point displacement) override { note('P', displacement); }
    void onDragFinish(Point displacement) override { note('F', displacement); }

    void note(char call, Point displacement) {
        calls += call;
        place = displacement;
    }
};

} // namespace

TEST_F(ScrollDragTest, APressBecomesADragAndThenNoClick) {
    const std::tuple<Point, std::string_view, bool> cases[] = {
        {{8, -8}, "C", false}, {{0, -9}, "CSMPF", false}, {{16, 0}, "CSMPF", false}, {{-17, 0}, "CSMPF", true}};
    for (const auto& [way, expected, noClick] : cases) {
        configure("{}", {});
        adapter->onPush(PUSH);
        adapter->onMove(PUSH + way, true);
        adapter->onMove(PUSH + way, true);
        EXPECT_EQ(adapter->clickDisabledByDrag(), noClick);
        adapter->onPop(PUSH + way, true);
        EXPECT_EQ(calls, expected);
        EXPECT_FALSE(adapter->clickDisabledByDrag());
    }
}

TEST_F(ScrollDragTest, GivesWayBeyondItsRangeAndEndsInsideIt) {
    configure("{elasticBlockCoeff: 0.25, elasticForceY: 0}", {200, 200});
    range = Rectangle{-50, -50, 100, 100};
    adapter->onPush(PUSH);
    adapter->onMove(PUSH + Point{900, -900}, true);
    EXPECT_EQ(place, (Point{99, -50}));
    adapter->onPop(PUSH + Point{900, -900}, true);
    EXPECT_EQ(place, (Point{50, -50}));

    range = Rectangle{-50, 0, 100, 0};
    fling({-900, 70});
    EXPECT_EQ(place, (Point{-50, 70})) << "no extent, no limit";
}

TEST_F(ScrollDragTest, PagesSnapByDistanceOrSpeedWithinTheirRange) {
    const struct {
        double way;
        double speed;
        double rest;
        std::optional<Rectangle> range;
    } cases[] = {{120, 0, 300},
                 {90, 0, 0},
                 {-120, 0, -300},
                 {420, 0, 600},
                 {360, 0, 300},
                 {-360, 0, -300},
                 {60, 30, 300},
                 {60, 15, 0},
                 {250, 30, 0, Rectangle{0, 0, 200, 0}},
                 {-250, -30, 0, Rectangle{-200, 0, 200, 0}}};
    for (const auto& c : cases) {
        configure("inertia: {type: scrolldrag/selecth}", {300, 100});
        range = c.range;
        fling({c.way, 5}, {c.speed, 0});
        const double letGo = place.x;
        adapter->tick();
        EXPECT_NEAR(place.x, letGo, 1) << "it joins the curve where it stands";
        EXPECT_LE(coast().size(), 25U);
        EXPECT_EQ(place, (Point{c.rest, 0})) << c.way;
    }
}

TEST_F(ScrollDragTest, PagesAreTurnedWithoutAFinger) {
    using enum ScrollDragAdapter::PageStep;
    configure(COASTING, {300, 100});
    EXPECT_EQ(adapter->onNext(), NOT_IMPLEMENTED);

    describe("conf_test_pages", "inertia: {type: scrolldrag/selecth}");
    adapter->updateConfig("conf_test_pages");
    for (const double page : {300, -300}) {
        calls.clear();
        EXPECT_EQ(page > 0 ? adapter->onPrev() : adapter->onNext(), SUCCESS);
        frame();
        EXPECT_EQ(calls, "SM");
        EXPECT_EQ(adapter->onPrev(), IN_PROCESS);
        coast();
        EXPECT_EQ(place, (Point{page, 0}));
    }
}

TEST_F(ScrollDragTest, PlacesInOtherUnitsAreBroughtToTheStages) {
    ScrollDragAdapter::setScale(2);
    configure("{}", {200, 200});
    range = Rectangle{-100, 0, 200, 0};
    fling({80, 0});
    EXPECT_EQ(place.x, 40);
    fling({900, 0});
    EXPECT_EQ(place.x, 50);
    ScrollDragAdapter::setScale(1);
}

TEST_F(ScrollDragTest, CoastsAlongTheAxesThatAreDescribed) {
    for (const double sign : {1, -1}) {
        configure(COASTING, {});
        fling({50 * sign, 7}, {20 * sign, 20});
        const std::vector<double> places = coast();
        ASSERT_EQ(places.size(), 7U);
        EXPECT_EQ(places[0], 70 * sign);
        EXPECT_EQ(places[1], 87 * sign);
        EXPECT_EQ(place.y, 7);
    }

    configure("inertia: {type: scrolldrag/inertion, smoothingFactor: 0, horizontal: {}, vertical: {}}", {});
    fling({50, 50}, {30, 5});
    calls.reserve(99);
    frame();
    EXPECT_EQ(countAllocations([&] { frame(); }), 0U);
    coast();
    EXPECT_EQ(place.y, 55) << "the first to rest stays";
}

TEST_F(ScrollDragTest, EasesBackFromBeyondItsRange) {
    for (const double sign : {1, -1}) {
        configure(COASTING, {80, 80});
        range = Rectangle{sign > 0 ? -500.0 : 0, 0, 500, 0};
        fling({-10 * sign, 0}, {50 * sign, 0});
        const std::vector<double> places = coast();
        EXPECT_EQ(places[0], 40 * sign);
        EXPECT_NEAR(places[1], 30.14 * sign, 0.01);
        EXPECT_LT(place.x * sign, 3.2);
        EXPECT_GT(place.x * sign, 0);
    }

    configure(COASTING, {800, 800});
    range = Rectangle{100, 0, 100, 0};
    fling({20, 0});
    EXPECT_EQ(coast(), std::vector<double>{100}) << "what lay outside at the push is put on the near edge";
}

TEST_F(ScrollDragTest, APressCatchesACoastWhereItIsAndTakesItsSpeed) {
    configure(COASTING, {});
    fling({50, 0}, {20, 0});
    frame();
    calls.clear();
    adapter->onPush({10, 10});
    EXPECT_TRUE(adapter->clickDisabledByDrag());
    adapter->onMove({11, 10}, true);
    frame();
    EXPECT_EQ(place.x, 71);
    adapter->onPop({11, 10}, true);
    EXPECT_EQ(coast(), std::vector<double>{72});
    EXPECT_EQ(calls, "MPMF");

    configure(COASTING, {400, 400});
    range = Rectangle{-500, 0, 500, 0};
    fling({-10, 0}, {90, 0});
    frame();
    adapter->onPush({10, 10});
    adapter->onMove({10, 10}, true);
    EXPECT_NEAR(place.x, 80, 1e-6) << "also beyond its range";
}

TEST_F(ScrollDragTest, ANewConfigurationEndsACoast) {
    configure(COASTING, {});
    fling({50, 0}, {20, 0});
    frame();
    calls.clear();
    describe("conf_test_drag", "{}");
    frame();
    EXPECT_EQ(calls, "F");
    EXPECT_EQ(place.x, 70);
}

} // namespace quintfell
