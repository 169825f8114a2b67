#pragma once

#include "core/events/events_queue.h"
#include "core/lifetime/bin.h"
#include "core/serialization/yaml.h"
#include "display/content_readers.h"
#include "graphics/caps.h"
#include "graphics/touch_dispatcher.h"
#include "tests/support/fake_clock.h"
#include "tests/support/log.h"
#include "tests/support/test_game.h"
#include "tests/support/test_resources.h"
#include "ui/control/ui_control_base.h"
#include "ui/state/ui_globals_cache.h"
#include "ui/ui_types.h"
#include "ui/window/ui_dispatcher.h"
#include "ui/window/ui_drag_dispatcher.h"
#include "ui/window/ui_window.h"

#include <gtest/gtest.h>

namespace quintfell {

// A stage of 960 by 640 with a window manager, on which windows are opened from YAML and touched with the mouse.
class UIStage : public testing::Test {
protected:
    explicit UIStage(UIHost host = {}) : globals(withProducts(std::move(host))) {}

    ~UIStage() override {
        windows->close();
        windows.reset();
        Bin::freeAll();
    }

    static void describe(std::string_view id, std::string_view yaml) { TestResources::description(id, readYaml(yaml)); }

    // Replaces the window manager by one without a game, like that of the error screen.
    void withoutGame() { windows = std::make_unique<UIDispatcher>(nullptr, stage, STAGE); }

    Ref<UIWindow> open(std::string_view yaml, std::string_view id = "window_test") {
        describe(id, yaml);
        return windows->openWindow(id);
    }

    void frames(int count = 1) {
        for (int i = 0; i < count; ++i) {
            clock.nextFrame();
            EventsQueue::instance().processAll();
            game.frameItems.tick();
            globals.tooltips().tick();
            windows->tick();
            Bin::freeAll();
        }
    }

    // Passes a mouse event on, in the same order as the display root does.
    void mouse(PointerPhase phase, Point place) {
        if (phase == PointerPhase::ENDED)
            m_pointerService.onNativeMouseUp();
        const Pointer pointer{Pointer::MOUSE, phase, place, std::exchange(m_mousePlace, place)};
        m_touches.dispatch({&pointer, 1});
        m_pointerService.onMouseMove(place);
    }

    // Simulates a touch screen for the windows that are opened from now on.
    static void withTouchScreen() {
        Caps caps = Caps::device();
        caps.emulateHover = true;
        Caps::init(caps);
    }

    void tap(Point place) {
        mouse(PointerPhase::BEGAN, place);
        mouse(PointerPhase::ENDED, place);
    }

    // Returns the window's controls in the order of its description, each before the controls inside it.
    static std::vector<UIControlBase*> controlsOf(const Ref<UIWindow>& window) {
        std::vector<UIControlBase*> controls;
        window->forEachControl([&](UIControlBase& control) { controls.push_back(&control); });
        return controls;
    }

    // Returns the warnings and errors since the last call.
    std::vector<std::string> complaints() {
        std::vector<std::string> lines = log.take();
        std::erase_if(lines, [](const std::string& line) { return line[0] != 'W' && line[0] != 'E'; });
        return lines;
    }

    static constexpr Size STAGE{960, 640};

    Log log;
    FakeClock clock;
    Signal productsChanged;
    TestGame game;
    DisplayNode stage;
    UIGlobalsCache globals;
    std::unique_ptr<UIDispatcher> windows = makeWindows();

private:
    UIHost withProducts(UIHost host) {
        host.productsChanged = [this]() -> IObservable& { return productsChanged; };
        return host;
    }

    std::unique_ptr<UIDispatcher> makeWindows() {
        [[maybe_unused]] static const bool once = [] {
            registerDisplayReaders();
            registerUITypes(TypeFactory::instance());
            return true;
        }();
        Caps::init({.screenDpi = 160});
        describe("conf_timer", "period: 1000");
        return std::make_unique<UIDispatcher>(game, stage, STAGE);
    }

    TouchDispatcher m_touches{stage};
    UIDragDispatcher m_pointerService{stage};
    Point m_mousePlace;
};

} // namespace quintfell
