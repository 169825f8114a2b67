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

// Shows windows to their authors without a game. When a window closes, the next one opens. For "window_gallery", it
// provides sample data: the stats "rising" and "full", the list "samples", the element "sample" and "link/sample".
class WindowShow final : private UIContext {
public:
    // Registers "link/sample" at the first call. The showcase needs it too, to lay out the gallery during a game.
    static void registerTypes();

    // The root must outlive this object.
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
