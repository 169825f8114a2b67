#pragma once

#include "core/events/flags.h"
#include "core/observable/int_lock.h"
#include "core/scripts/juggler.h"
#include "core/stats/game_stats.h"
#include "graphics/node_anchors.h"
#include "ui/window/ui_dispatcher.h"
#include "ui/window/ui_drag_dispatcher.h"

#include <deque>
#include <string>

namespace quintfell {

// Shows windows to their authors without a game, the next when one has closed. It stands in for the game with what the
// gallery needs to move: the stats "rising" and "full", the list "samples", the element "sample" and "link/sample".
class WindowShow final : private UIContext {
public:
    // Once for the program, however often it is called. Beside a game the gallery can be laid out too.
    static void registerTypes();

    // The root must outlive it.
    WindowShow(DisplayNode& root, Size stage, std::deque<std::string> ids);
    ~WindowShow() override;

    void tick();

    UIDispatcher& windows() { return m_windows; }

private:
    GameStatsList& statsList() override { return m_stats; }
    NamedSignals& signals() override { return m_signals; }
    Flags& flags() override { return m_flags; }
    Juggler& juggler() override { return m_juggler; }
    NodeAnchors& anchors() override { return m_anchors; }
    NodeAnchorsGroup* anchorsGroup(std::string_view) override { return nullptr; }
    std::string_view currentScreen() const override { return "home"; }
    IObservable& screenChanged() override { return m_screenChanged; }
    IntLock& screenTransitionLock() override { return m_transition; }
    bool fullScreen() const override { return false; }
    void toggleFullScreen() override {}
    bool cheatsAllowed() const override { return false; }

    std::deque<std::string> m_ids;
    int m_frame = 0;
    GameStatsList m_stats;
    NamedSignals m_signals;
    Flags m_flags{m_signals};
    Juggler m_juggler;
    NodeAnchors m_anchors;
    Signal m_screenChanged;
    IntLock m_transition{"WindowShow"};
    DisplayNode m_canvas;
    UIDragDispatcher m_pointer;
    UIDispatcher m_windows;
};

} // namespace quintfell
