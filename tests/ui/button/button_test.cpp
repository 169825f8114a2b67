#include "platform/store/local_storage.h"
#include "sound/sound_system.h"
#include "tests/support/allocations.h"
#include "tests/support/animation_records.h"
#include "tests/support/letters.h"
#include "tests/support/temporary_folder.h"
#include "tests/support/ui_stage.h"
#include "ui/action/action_type.h"
#include "ui/button/ui_clickable.h"

namespace quintfell {

namespace {

using enum PointerPhase;

int tapsCounted = 0;

const ActionType<void> CountTapAction{.name = "action/counttap", .run = [](const UIQuery&) { ++tapsCounted; }};

class ButtonTest : public UIStage {
protected:
    static constexpr Point ON{1, 0.5};
    static constexpr Point OFF{500, 500};
    static constexpr std::string_view ZONE = "type: ui/clickzone, zone: {width: 100, height: 40}";

    // Loads pictures of one row, each named after its letters.
    ButtonTest() {
        [[maybe_unused]] static const bool once = (registerTables(TypeFactory::instance(), CountTapAction), true);
        tapsCounted = 0;
        for (const char* row : {"aaaa", "bbb", "cc", "d", "e", "f", "g"})
            TestResources::picture(row, letterBitmap({row}));
    }

    UIControlBase& control(std::string_view keys, std::string_view more = {}) {
        window = open(concat("elements: [{actions: [{type: action/counttap}], ", keys, ", ", more, "}]"));
        frames();
        return *controlsOf(window)[0];
    }

    std::string shown(int width = 6) const { return drawLetters(stage, width, 1)[0]; }

    static InteractiveState stateOf(UIControlBase& control) { return dynamic_cast<UIClickableBase&>(control).state(); }

    Ref<UIWindow> window;
};

} // namespace

TEST_F(ButtonTest, ActsOnceForAPressThatEndsOnIt) {
    using Touches = std::vector<std::pair<PointerPhase, Point>>;
    const struct {
        std::string_view keys;
        Touches touches;
        int atOnce;
        int inTheEnd;
    } cases[] = {
        {"", {{BEGAN, ON}, {ENDED, ON}}, 0, 1},
        {"", {{BEGAN, ON}, {ENDED, ON}, {BEGAN, ON}, {ENDED, ON}}, 0, 1},
        {"", {{BEGAN, ON}, {MOVED, OFF}, {ENDED, OFF}}, 0, 0},
        {"", {{BEGAN, ON}, {MOVED, OFF}, {MOVED, ON}, {ENDED, ON}}, 0, 1},
        {"enabled: false", {{BEGAN, ON}, {ENDED, ON}}, 0, 0},
        {"native: true", {{BEGAN, ON}, {ENDED, ON}}, 1, 1},
        {"native: true", {{BEGAN, ON}, {MOVED, OFF}, {ENDED, OFF}}, 0, 0},
        {"native: true, enabled: false", {{BEGAN, ON}, {ENDED, ON}}, 0, 0},
    };
    for (const auto& [keys, touches, atOnce, inTheEnd] : cases) {
        control(ZONE, keys);
        tapsCounted = 0;
        for (const auto& [phase, place] : touches)
            mouse(phase, place);
        EXPECT_EQ(tapsCounted, atOnce) << keys << touches.size();
        frames();
        EXPECT_EQ(tapsCounted, inTheEnd) << keys << touches.size();
    }
}

TEST_F(ButtonTest, APressThatOutlastsItsWindowDoesNothing) {
    TestResources::binary("slow_fade", compositeRecord(false, {"part"}, std::vector<Transform>(9)));
    open(concat("{window: {fadeOut: {resource: slow_fade}}, elements: [{actions: [{type: action/counttap}], ", ZONE,
                "}]}"));
    frames();
    mouse(BEGAN, ON);
    windows->closeTopWindow();
    frames();
    mouse(ENDED, ON);
    frames();
    EXPECT_EQ(tapsCounted, 0);
}

TEST_F(ButtonTest, APressEndsWhenSomethingCoversIt) {
    describe("window_above", "window: {useFader: true}");
    for (const char* keys : {"", "native: true"}) {
        control(ZONE, keys);
        mouse(BEGAN, ON);
        windows->openWindow("window_above");
        frames();
        mouse(ENDED, ON);
        frames();
        EXPECT_EQ(tapsCounted, 0) << keys;
        EXPECT_TRUE(windows->isWindowOpen("window_above"));
        windows->closeTopWindow();
        frames();
    }

    describe("window_beside", "window: {useFader: true}");
    windows->openWindow("window_beside");
    mouse(BEGAN, OFF);
    windows->openWindow("window_above");
    mouse(ENDED, OFF);
    frames();
    EXPECT_TRUE(windows->isWindowOpen("window_beside"));
}

// The sounds don't exist, so the log tells which one was to be played.
TEST_F(ButtonTest, PlaysTheUsualSoundOrTheOneThatItIsGiven) {
    const TemporaryFolder folder;
    LocalStorage playerInfo("player_info", folder.path());
    const auto output = SoundOutput::intoMemory();
    const SoundSystem sound(*output, playerInfo, 1);
    describe("conf_platform_ui_options", "button: {sound: click_usual}");
    globals.options().readResources();
    const auto plays = [&](std::string_view alias) {
        log.take();
        tap(ON);
        frames();
        return std::ranges::any_of(log.take(), [&](const std::string& line) { return line.find(alias) != line.npos; });
    };
    control(ZONE);
    EXPECT_TRUE(plays("click_usual"));
    UIControlBase& zone = control(ZONE, "sound: click_own");
    zone.update(readYaml("sound: ''"));
    EXPECT_TRUE(plays("click_own"));
    zone.update(readYaml("sound: click_pushed"));
    EXPECT_TRUE(plays("click_pushed"));
}

TEST_F(ButtonTest, AHoverEndsWhenTheControlHidesOrMovesAway) {
    UIControlBase& zone = control(ZONE);
    mouse(HOVER, ON);
    zone.disable();
    EXPECT_EQ(stateOf(zone), InteractiveState::DISABLED);
    zone.enable();
    frames(70);
    EXPECT_EQ(stateOf(zone), InteractiveState::HOVERED);
    zone.hide();
    EXPECT_EQ(stateOf(zone), InteractiveState::NORMAL);

    zone.show();
    mouse(HOVER, ON);
    zone.update(UIPosition{.x = 300});
    frames(35);
    EXPECT_EQ(stateOf(zone), InteractiveState::NORMAL);

    describe("conf_timer", "period: 0");
    mouse(HOVER, {310, 5});
    frames(2);
    EXPECT_EQ(stateOf(zone), InteractiveState::HOVERED) << "what lay under the pointer before counts no more";
}

TEST_F(ButtonTest, AZoneFollowsASizeAndKeepsItsPlace) {
    UIControlBase& zone = control("type: ui/clickzone, zone: {x: 10, y: 10, width: 5, height: 5}");
    zone.update(UISize{100, 50});
    for (const Point place : {Point{5, 5}, Point{105, 55}})
        tap(place);
    frames();
    EXPECT_EQ(tapsCounted, 1);
    EXPECT_EQ(zone.format().box(), (Rectangle{0, 0, 100, 50}));
}

TEST_F(ButtonTest, SinksAboutItsPivotAndPlaysEachPushToItsEnd) {
    const auto track = [](std::string_view name, const std::vector<double>& scales) {
        std::vector<Transform> placements;
        placements.reserve(scales.size());
        for (const double scale : scales)
            placements.push_back(Transform::scaling(scale, scale));
        TestResources::binary(name, compositeRecord(false, {"track"}, placements));
    };
    track("sink", {0.75, 0.5});
    track("spring", {1.25});
    track("stir", {2});
    describe("conf_platform_ui_options", "button: {push: sink, pop: spring, hover: stir}");
    globals.options().readResources();

    // Returns the left edge of the button's picture in each frame.
    const auto edges = [&](std::string_view keys, const std::vector<PointerPhase>& phases) {
        UIControlBase& button = control("type: ui/button, normal: {hitarea: {x: 10, width: 100, height: 40}}", keys);
        const DisplayNode& canvas = *button.node().children()[0]->children().back();
        for (const PointerPhase phase : phases)
            mouse(phase, {20, 20});
        std::vector<double> seen;
        for (int i = 0; i < 5; ++i) {
            frames();
            seen.push_back(canvas.getBoundsInParent().x);
        }
        return seen;
    };
    using Edges = std::vector<double>;
    EXPECT_EQ(edges("", {HOVER}), (Edges{-40, 10, 10, 10, 10}));
    EXPECT_EQ(edges("", {HOVER, BEGAN}), (Edges{22.5, 35, 35, 35, 35}));
    EXPECT_EQ(edges("", {BEGAN, ENDED}), (Edges{22.5, 35, 35, -2.5, 10}));
    EXPECT_EQ(edges("transformPivot: {x: 0}, pushTransform: {resource: stir}", {BEGAN}), Edges(5, 20));
    EXPECT_EQ(edges("disableTransform: true", {BEGAN}), Edges(5, 10));

    control("type: ui/button, normal: {background: {resource: aaaa}}");
    mouse(BEGAN, ON);
    frames(70);
    EXPECT_EQ(countAllocations([&] { frames(70); }), 0U);
}

TEST_F(ButtonTest, ShowsTheLookAndTheOverlayOfItsState) {
    UIControlBase& button = control(R"(type: ui/button, enabled: false, disabled: {icon: {resource: cc}},
        normal: {background: {resource: aaaa}, background1: {resource: bbb}, icon: {resource: cc},
                 foreground: {resource: d}, hover: {resource: e, transform: {x: 5}}},
        pushed: {back: {center: f, width: 3}, pushedBar: {center: g, width: 1}})");
    EXPECT_EQ(shown(), "cc    ");
    button.enable();
    EXPECT_EQ(shown(), "dcba  ");
    mouse(HOVER, ON);
    EXPECT_EQ(shown(), "dcba e");
    mouse(BEGAN, ON);
    EXPECT_EQ(shown(), "gff   ");
    mouse(ENDED, ON);
    EXPECT_EQ(shown(), "fff   ") << "there is no look for hovering";
    mouse(HOVER, OFF);
    EXPECT_EQ(shown(), "dcba  ");
}

TEST_F(ButtonTest, TakesDataIntoItsPartsAndIsAsLargeAsThey) {
    TestResources::picture("12", letterBitmap({"hhhhh"}));
    const std::tuple<UIData, std::string_view, double> cases[] = {
        {12.0, "dhhhh ", 5},
        {std::string("bbb"), "dbb   ", 3},
        {UIButtonUpdateRequest{"cc"}, "dc    ", 2},
        {UIButtonUpdateRequest{}, "d     ", 1},
        {readYaml("{button: {src: aaaa}, background: {src: bbb}, icon: cc, foreground: {src: e}}"), "ecba  ", 4},
        {readYaml("{src: cc, foreground: {desc: {dx: 2}, transform: {x: 3}}}"), "cc   d", 6},
    };
    for (const auto& [data, letters, width] : cases) {
        UIControlBase& button = control("type: ui/button, normal: {background: {}, background1: {}, background2: {}, "
                                        "icon: {}, foreground: {resource: d}}");
        button.update(data);
        frames();
        EXPECT_EQ(shown(), letters);
        EXPECT_EQ(button.format().width(), width) << letters;
    }

    UIControlBase& labelled =
        control("type: ui/button, normal: {label: {width: 400, height: 20, autowidth: true, text: a}}");
    const double before = labelled.format().width();
    labelled.update(readYaml("label: a longer text"));
    frames();
    EXPECT_GT(labelled.format().width(), before + 20);

    control("type: ui/button, normal: {progress: {progressbar: {background: aaaa, center: e, width: 4}}}")
        .update(UIPhase{0.5});
    EXPECT_EQ(shown(), "eeaa  ");
}

TEST_F(ButtonTest, PicturesThatComeLateGiveItItsSizeAndItsHitArea) {
    describe("late_style", "normal: {center: late_face, width: 4}");
    for (const char* keys :
         {"type: ui/button, normal: {background: {resource: late_face}}", "type: ui/nodebutton, style: late_style"}) {
        TestResources::picture("late_face", letterBitmap({"a"}));
        UIControlBase& button = control(keys);
        TestResources::picture("late_face", letterBitmap({"aaaa", "aaaa", "aaaa"}));
        frames();
        EXPECT_EQ(button.format().box(), (Rectangle{0, 0, 4, 3})) << keys;
        tapsCounted = 0;
        tap({3, 2});
        frames();
        EXPECT_EQ(tapsCounted, 1) << keys;
    }
}

TEST_F(ButtonTest, ANodeButtonsBarFollowsItsFaceItsStateAndItsStyle) {
    describe("style_plain", "{normal: {center: d, width: 2}, pushed: {center: e}}");
    describe("style_other", "{normal: {center: f, width: 1}}");
    UIControlBase& button = control(R"(type: ui/nodebutton, style: style_plain, dx: 1, dw: 1,
        layout: {type: layout/fixed}, elements: [
        {type: ui/clickzone, zone: {width: 4, height: 1}, actions: [{type: action/counttap}]}])");
    button.arrange();
    EXPECT_EQ(shown(7), " ddddd ");
    mouse(BEGAN, ON);
    EXPECT_EQ(shown(7), " eeeee ");
    button.update(std::string("style_other"));
    EXPECT_EQ(shown(7), " fffff ");
    mouse(ENDED, ON);
    frames();
    EXPECT_EQ(tapsCounted, 1) << "its face takes no touches";

    button.update(std::string("style_plain"));
    controlsOf(window)[1]->update(UISize{1, 1});
    frames();
    EXPECT_EQ(button.format().width(), 2);
    EXPECT_EQ(shown(7), " ddd   ");
    controlsOf(window)[1]->update(UIPosition{.x = 3});
    EXPECT_EQ(shown(7), " ddddd ");
}

TEST_F(ButtonTest, DevelopersSeeTheOutlinesOfItsParts) {
    TestResources::picture("blank", Bitmap::transparent(2, 4));
    describe("style_blank", "normal: {center: blank, width: 2}");
    windows->showDebug(true);
    for (const char* keys : {"type: ui/clickzone, zone: {x: 3, width: 2, height: 4}",
                             "type: ui/button, normal: {icon: {resource: blank, transform: {x: 3}}}",
                             "type: ui/nodebutton, style: style_blank, dx: 3"}) {
        control(keys);
        EXPECT_EQ(shown(), "?? ?? ") << keys;
    }
}

TEST_F(ButtonTest, ACheckboxPlaysOnlyTheChangesOfTheSameThing) {
    for (const char* letter : {"d", "e", "f"})
        TestResources::binary(concat("box_", letter), compositeRecord(false, {letter}, std::vector<Transform>(2)));
    UIControlBase& box = control(
        "type: ui/checkbox, zone: {width: 4, height: 1}, style: {checking: box_d, checked: box_e, unChecked: box_f}");
    const struct {
        UICheckboxState state;
        std::string_view frames;
    } steps[] = {
        {{"sound", true}, "eeee"},  {{"sound", false}, "ffff"}, {{"sound", true}, "ddde"},
        {{"music", false}, "ffff"}, {{"sound", true}, "eeee"},
    };
    for (const auto& step : steps) {
        std::string seen;
        for (int i = 0; i < 4; ++i) {
            box.update(step.state);
            seen += shown(1);
            frames();
        }
        EXPECT_EQ(seen, step.frames);
    }
    tap({3, 0});
    frames();
    EXPECT_EQ(tapsCounted, 1);
}

} // namespace quintfell
