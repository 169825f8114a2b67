// Tests the kit's pieces with a mouse and a finger, in the gallery and in the windows that the program itself carries.

#include "app/window_show.h"
#include "bindings/cats/ui_cat.h"
#include "core/lifetime/bin.h"
#include "core/math/numbers.h"
#include "core/reports/status_code.h"
#include "graphics/caps.h"
#include "graphics/touch_dispatcher.h"
#include "graphics/tree_painter.h"
#include "platform/loop/worker.h"
#include "tests/content/packed_content.h"
#include "tests/support/fake_clock.h"
#include "tests/support/log.h"
#include "tests/support/pixels.h"
#include "ui/action/action_type.h"
#include "ui/label/ui_text.h"
#include "ui/state/ui_globals_cache.h"
#include "ui/ui_types.h"
#include "ui/window/ui_window.h"

namespace quintfell {

// A stage for windows. Any warning or error fails the test.
class KitStage {
public:
    // Makes a stage without a game, like the error screen.
    KitStage() {
        [[maybe_unused]] static const bool once = [] {
            registerDisplayReaders();
            registerUITypes(TypeFactory::instance());
            UIControlBase::registerType<UICat>(TypeFactory::instance(), "ui/cat");
            WindowShow::registerTypes();
            return true;
        }();
        Caps::init({.screenDpi = 160});
        globals.options().readResources();
        m_bareWindows.emplace(nullptr, stage, STAGE);
    }

    explicit KitStage(const std::string& id, bool withFinger = false) : KitStage() {
        Caps caps = Caps::device();
        caps.emulateHover = withFinger;
        Caps::init(caps);
        m_bareWindows.reset();
        m_show.emplace(stage, STAGE, std::deque{id});
        frames(20);
    }

    ~KitStage() {
        windows().close();
        m_show.reset();
        Bin::freeAll();
        for (const std::string& line : m_log.take())
            EXPECT_FALSE(line.starts_with("E ") || line.starts_with("W ")) << line;
    }

    UIDispatcher& windows() { return m_show ? m_show->windows() : *m_bareWindows; }

    void frames(int count) {
        for (int i = 0; i < count; ++i) {
            m_clock.nextFrame();
            m_show ? m_show->tick() : m_bareWindows->tick();
            Bin::freeAll();
        }
    }

    // Returns the middle of the first visible text that begins with these words.
    std::optional<Point> find(std::string_view words) {
        std::optional<Point> place;
        for (const Ref<UIWindow>& window : windows().debug_windows())
            window->forEachControl([&](UIControlBase& control) {
                const auto* text = dynamic_cast<UIText*>(&control);
                if (!place && text && text->visible() && text->text().starts_with(words))
                    place = control.node().localToGlobal(control.format().centerPosition());
            });
        return place;
    }

    void point(PointerPhase phase, Point place) {
        const Pointer pointer{Pointer::MOUSE, phase, place, std::exchange(m_place, place)};
        m_touches.dispatch({&pointer, 1});
        UIDragDispatcher::instance()->onMouseMove(place);
        frames(1);
    }

    void tap(Point place) { drag(place, place); }

    void drag(Point from, Point to) {
        constexpr int STEPS = 4;
        point(PointerPhase::BEGAN, from);
        for (int step = 1; step <= STEPS && from != to; ++step)
            point(PointerPhase::MOVED, from + (to - from) * step * (1.0 / STEPS));
        point(PointerPhase::ENDED, to);
        frames(20);
    }

private:
    static constexpr Size STAGE{960, 640};

    Log m_log;
    FakeClock m_clock;
    Signal m_productsChanged;

public:
    DisplayNode stage;
    UIGlobalsCache globals{{.countProductsInGroup = [](std::string_view) { return 0; },
                            .productsChanged = [this]() -> IObservable& { return m_productsChanged; }}};

private:
    TouchDispatcher m_touches{stage};
    Point m_place;
    UIDragDispatcher m_pointer{stage};
    std::optional<UIDispatcher> m_bareWindows;
    std::optional<WindowShow> m_show;
};

TEST(BootContent, ShowsAnErrorAndAsksBeforeLeavingWithoutAnyPack) {
    static std::string lastExit;
    static const ActionType<void> exitOfTheGame{.name = "action/exit",
                                                .run = [](const UIQuery& q) { lastExit = q.word(); }};
    exitOfTheGame.registerIn(TypeFactory::instance());
    KitStage kit;
    kit.globals.setStatusCode(static_cast<int>(StatusCode::E_MAINTENANCE));
    kit.windows().createWindow("window_error_simple")->attachTo(kit.stage);
    kit.tap({5, 5});
    EXPECT_TRUE(kit.find("Nap time"));
    const Point button = kit.find("Try again").value();
    Worker::instance().catchUp();
    EXPECT_EQ(pixelAt(drawToBitmap(kit.stage, 960, 640), toInt32(button.x - 66), toInt32(button.y)), Pixel{0x9CC55FFF});

    for (const auto& [screen, answer, expected] :
         {std::tuple{"^error", "Stay", ""}, {"^gameplay", "Stay", "cancel"}, {"^error", "Leave", "confirm"}}) {
        kit.windows().openWindow("window_message_exit_confirmation", {}, Archive().with(screen, true));
        kit.frames(20);
        kit.tap(kit.find(answer).value());
        EXPECT_EQ(lastExit, expected);
        EXPECT_EQ(kit.windows().anyWindowOpened(), !lastExit.empty());
    }
}

class Kit : public testing::Test {
protected:
    static void SetUpTestSuite() {
        readIndex();
        for (const std::string& name : ResPackManager::getIndexedRes())
            loadResource(name);
    }

    static constexpr const char* MESSAGE = "window_sample_message";
};

TEST_F(Kit, EveryPageOfTheGalleryIsWholeOnEveryScreen) {
    KitStage kit("window_gallery");
    for (const Size screen : {Size{960, 640}, Size{1422, 640}, Size{960, 720}}) {
        kit.windows().onResize(screen);
        kit.frames(1);
        for (const char* tab : {"Values", "Lists", "Texts", "Motion", "Links", "Buttons"}) {
            kit.tap(kit.find(tab).value());
            EXPECT_EQ(kit.find("A heading").has_value(), tab == std::string("Texts"));
            DisplayNode& window = kit.windows().debug_windows().back()->node();
            const Rectangle shown = shownArea(drawToBitmap(window, toInt32(screen.width), toInt32(screen.height)));
            EXPECT_NEAR(shown.x + shown.width / 2, screen.width / 2, 10) << tab;
            EXPECT_GT(std::min({shown.x, shown.y, screen.width - shown.right(), screen.height - shown.bottom()}), 8)
                << tab;
        }
    }
}

TEST_F(Kit, AMessageHasFourWaysOutAndStaysWhenItIsTapped) {
    static constexpr Point FROM_TITLE_TO_CROSS{244, 34};
    static constexpr Point BESIDE_THE_WINDOW{5, 5};
    const std::vector<std::function<void(KitStage&)>> ways{
        [](KitStage& kit) { kit.tap(kit.find("OK").value()); },
        [](KitStage& kit) { kit.tap(kit.find("A fine catch").value() + FROM_TITLE_TO_CROSS); },
        [](KitStage& kit) { kit.tap(BESIDE_THE_WINDOW); },
        [](KitStage& kit) { kit.windows().handleBackButton(); },
    };
    for (const auto& leave : ways) {
        KitStage kit(MESSAGE);
        kit.tap(kit.find("The cats").value());
        kit.drag(kit.find("OK").value(), kit.find("The cats").value());
        ASSERT_TRUE(kit.windows().isWindowOpen(MESSAGE));
        leave(kit);
        EXPECT_FALSE(kit.windows().isWindowOpen(MESSAGE)) << &leave - ways.data();
    }
}

TEST_F(Kit, AHeldFingerShowsTheTooltipAboveItsButton) {
    KitStage kit("window_gallery", true);
    const Point button = kit.find("Next").value();
    kit.point(PointerPhase::BEGAN, button);
    EXPECT_FALSE(kit.find("A tooltip"));
    kit.frames(30);
    const Point tip = kit.find("A tooltip").value();
    EXPECT_NEAR(tip.x, button.x, 2);
    EXPECT_LT(tip.y, button.y - 60);
    kit.point(PointerPhase::ENDED, button);
    EXPECT_FALSE(kit.find("A tooltip"));
}

TEST_F(Kit, AListCoastsWhenItIsFlungByOneOfItsButtons) {
    KitStage kit("window_gallery", true);
    kit.tap(kit.find("Lists").value());
    const ListScrollState& list = kit.globals.getPaymentProductsScroll("samples");
    const Point button = kit.find("25").value() + Point{0, 168};

    kit.drag(button, button - Point{0, 120});
    EXPECT_GE(list.index(), 2) << "the finger itself has moved it by a row and a half";
    EXPECT_FALSE(kit.windows().isWindowOpen(MESSAGE));

    kit.drag(button, button - Point{0, 400});
    kit.frames(10);
    EXPECT_EQ(list.index(), 8);
    kit.tap(button);
    EXPECT_TRUE(kit.windows().isWindowOpen(MESSAGE));
}

} // namespace quintfell
