#include "core/reports/error_handler.h"
#include "tests/support/control_stage.h"
#include "tests/support/pixels.h"
#include "ui/embedding/ui_composite_element.h"

namespace quintfell {

namespace {

// Records its calls in the story.
struct Diary final : VisualElement {
    explicit Diary(std::string& story) : VisualElement("diary"), story(story) {}

    Rectangle getBounds() const override { return {0, 0, 30, 20}; }
    void tick() override { story += "tick "; }
    void onFirstGet() override { story += "first "; }
    void onLastRelease() override { story += "last "; }
    void onRemoved() override { story += "removed "; }
    void close() override { story += "closed "; }

    std::string& story;
};

} // namespace

class Embedding : public ControlStage {
protected:
    ~Embedding() override { windows->close(); } // the elements write into the story when they are closed

    bool isPublished(std::string_view name) { return game.nodeAnchors.findFirst(name) != nullptr; }

    std::string story;
};

TEST_F(Embedding, AnAnchorIsFoundWhileThePlayerCouldUseIt) {
    UIControlBase& parent = make("{type: ui/node, layout: {type: layout/grid, skipInvisible: true}, elements: ["
                                 "{type: ui/anchor, name: slot_, format: {x: 7}}]}");
    UIControlBase& anchor = *controlsOf(window)[1];
    int changes = 0;
    const Subscription counting = game.nodeAnchors.subscribe("slot_2", [&] { ++changes; });
    frames();
    EXPECT_EQ(game.nodeAnchors.findFirst("slot_")->localToGlobal().x, 7);
    push(anchor, "2");
    EXPECT_FALSE(isPublished("slot_"));

    const struct {
        std::function<void()> away;
        std::function<void()> back;
    } cases[] = {
        {[&] { anchor.hide(); }, [&] { anchor.show(); }},
        {[&] { parent.hide(); }, [&] { parent.show(); }},
        {[&] { anchor.disable(); }, [&] { anchor.enable(); }},
        {[&] { open("{}", "window_above"); }, [&] { windows->closeTopWindow(); }},
    };
    frames();
    for (const auto& [away, back] : cases) {
        away();
        frames();
        EXPECT_FALSE(isPublished("slot_2"));
        back();
        frames(2);
        EXPECT_TRUE(isPublished("slot_2"));
    }

    changes = 0;
    anchor.show();
    UIWindow::end(window);
    frames();
    EXPECT_EQ(changes, 1);
    EXPECT_FALSE(isPublished("slot_2"));
}

TEST_F(Embedding, AnAnchorMayWaitForItsWindowOrItsField) {
    track("fade", {0, 0, 0});
    const std::string_view layout = "{window: {fadeIn: {resource: fade}, fadeOut: {resource: fade}}, elements: ["
                                    "{type: ui/anchor, name: ready, requireWindowReady: true},"
                                    "{type: ui/anchor, name: field, useGroup: homefield},"
                                    "{type: ui/anchor, name: odd, useGroup: cellar}]}";
    window = open(layout);
    EXPECT_EQ(complaints(), Lines{"W [UIAnchor] unkown anchors group: cellar"});
    frames();
    EXPECT_TRUE(isPublished("odd"));
    EXPECT_FALSE(isPublished("ready") || isPublished("field"));
    game.home.activate();
    frames(4);
    EXPECT_TRUE(isPublished("ready") && isPublished("field"));
    window->requestClose();
    EXPECT_FALSE(isPublished("ready"));

    windows->close();
    withoutGame();
    open(layout);
    frames(5);
    EXPECT_FALSE(isPublished("odd"));
}

TEST_F(Embedding, APlaceholderBuildsALayoutInItsContextAndFollowsItsSize) {
    const std::string_view layout = "elements: [{type: ui/image, animation: {resource: ^picture}}]";
    describe("inner", layout);
    UIControlBase& placeholder = make("{type: ui/placeholder, resource: inner, context: [{name: ^picture, string: b}]},"
                                      "{type: ui/image, animation: {resource: d}}");
    EXPECT_EQ(row(), "bd  ");

    TestResources::pending("inner_late");
    push(placeholder, "inner_late");
    EXPECT_EQ(film(1), "d   |");
    describe("inner_late", layout);
    EXPECT_EQ(film(1), "bd  |");
    TestResources::picture("b", letterBitmap({"bbb"}));
    EXPECT_EQ(film(1), "bbbd|");
}

TEST_F(Embedding, ALayoutThatHoldsItselfIsCutOff) {
    track("carrier", {0}, "$slot$seat");
    describe("carried", "{composite: carrier, customization: [{slot: seat, uinode: endless}]}");
    for (const char* control :
         {"{type: ui/placeholder, resource: endless}", "{type: ui/composite, compositeui: carried}"}) {
        describe("endless", concat("elements: [", control, ", ", control, "]"));
        make(control);
        frames();
        EXPECT_EQ(complaints(), Lines{"E [LayoutRoot][Nesting] layouts are nested too deep: endless"});
        UIWindow::end(window);
    }
}

TEST_F(Embedding, ACompositePlaysItsEffectAndThenTheLatestIdleAnimation) {
    track("idle_a", {0, 1, 2}, "a");
    track("idle_b", {0, 1}, "b", true);
    track("burst", {3, 2}, "c");
    UIControlBase& composite = make("{type: ui/composite, composite: idle_a, effect: burst}");
    EXPECT_EQ(film(2), " a  |  a |");
    composite.hide();
    composite.show();
    EXPECT_EQ(row(), "a   ");
    composite.update(UIEffectRequest{});
    push(composite, "idle_b");
    EXPECT_EQ(film(4), "  c |b   | b  |b   |");

    UIControlBase& once = make("{type: ui/composite, composite: idle_b, removeWhenComplete: true}");
    once.update(UIEffectRequest{});
    EXPECT_EQ(film(3), " b  |    |    |");
    once.update(readYaml("{composite: idle_b, transform: {x: 2}}"));
    EXPECT_EQ(film(1), "   b|");
}

TEST_F(Embedding, SlotsAreFilledWheneverTheCompositeHasBuiltItsParts) {
    windows->visualElements().attachElement(std::make_shared<Diary>(story));
    track("wobble", {0, 1}, "b", true);
    describe("rider", "elements: [{type: ui/composite, composite: wobble}, {type: ui/element, element: diary}]");
    TestResources::pending("late_dress");
    TestResources::pending("late_cart");
    make("{type: ui/composite, compositeui: late_dress, transform: {x: 1}, tint: [{tag: lamp, color: 0}]}");
    frames();
    describe("late_dress", "{composite: late_cart, customization: [{slot: seat, uinode: rider, animation: a}, "
                           "{slot: lamp, animation: d}, {slot: roof, animation: a}]}");
    EXPECT_EQ(complaints(), Lines{});

    for (int load = 0; load < 2; ++load) {
        TestResources::binary("late_cart",
                              compositeRecord(true, {"$slot$seat", "$slot$lamp"}, {{}, Transform::moving(2, 0)}));
        EXPECT_EQ(complaints(), Lines{"W [CompositeAnimationWithUI] slot not found: roof"});
        EXPECT_EQ(film(2, 3), "  b| b |");
        EXPECT_EQ(pixelAt(drawToBitmap(stage, 4, 1), 3, 0), Pixel{0x000000FF});
    }
    story.clear();
    UIWindow::end(window);
    EXPECT_EQ(story, "last ") << "the layouts of both loads were closed";
}

TEST_F(Embedding, AnEffectWaitsForAHiddenSlotToShow) {
    track("blink", {0, -1, -1, 0, 0}, "$slot$seat");
    track("still", {0}, "a", true);
    track("burst", {2, 2}, "b");
    describe("rider", "elements: [{type: ui/composite, composite: still, effect: burst, "
                      "links: [{type: link/signal, name: pop, parameter: effect}]}]");
    describe("cart", "{composite: blink, customization: [{slot: seat, uinode: rider}]}");
    make("{type: ui/composite, compositeui: cart}");
    EXPECT_EQ(film(1), "    |");
    game.namedSignals.dispatch("pop");
    EXPECT_EQ(film(3), "    |  b |  b |");
}

TEST_F(Embedding, ASharedElementKnowsWhetherItIsShownAndOutlivesItsFeatureUntilThen) {
    VisualElementsController& elements = windows->visualElements();
    const auto diary = elements.attachElement(std::make_shared<Diary>(story));
    EXPECT_EQ(elements.attachElement(std::make_shared<Diary>(story)), diary);
    EXPECT_EQ(std::exchange(story, ""), "removed closed ");

    UIControlBase& first =
        make("{type: ui/element, element: diary}, {type: ui/element, element: diary, visible: false}");
    UIControlBase& second = *controlsOf(window)[1];
    second.show();
    frames();
    EXPECT_EQ(sizeOf(*window), (Size{60, 20}));
    EXPECT_EQ(diary->root().parent(), &second.node());
    first.hide();
    second.hide();
    first.show();
    elements.detachAndResetElement("diary");
    frames();
    EXPECT_EQ(diary->root().parent(), &first.node());
    UIWindow::end(window);
    EXPECT_EQ(story, "first tick last first removed last closed ");
}

// The console can show a layout while the game is still loading.
TEST_F(Embedding, ALayoutStandsStillWhereThereIsNoWindowManager) {
    describe("layout_busy", R"(elements: [{type: ui/nodescroll, elementHeight: 1,
        elements: [{type: ui/button, normal: {icon: {resource: a}}, links: [
            {type: link/timer}, {type: link/timekeeper, action: show}, {type: link/gameoption, option: cheats}]}]}])");
    windows.reset();
    UICompositeElement layout("layout_busy");
    layout.attachTo(stage);
    tap({0.5, 0.5});
    layout.tick();
    EXPECT_EQ(row(), "a   ");
    layout.close();
    withoutGame();
}

TEST_F(Embedding, AnUnknownElementIsFatal) {
    std::string fatal;
    ErrorHandler::setupErrorHandler(
        [&](const ErrorHandler::Report& report) { fatal = report.isFatal ? report.text : ""; });
    EXPECT_EQ(sizeOf(make("{type: ui/element, element: ghost}")), Size{});
    ErrorHandler::setupErrorHandler({});
    EXPECT_NE(fatal.find("[UIElement][getVisualElement] Element not found by name: ghost"), std::string::npos);
}

} // namespace quintfell
