#pragma once

#include "app/screens/overlay.h"
#include "app/showcase.h"
#include "environment/environment_events.h"
#include "sound/sound_system.h"
#include "ui/window/ui_dispatcher.h"
#include "ui/window/ui_drag_dispatcher.h"

namespace quintfell {

// In place of the log-in, for a developer who wants to look at resources.
class ShowOverlay final : public IOverlay {
public:
    ShowOverlay(Root& root, std::vector<std::string> filters)
        : m_showcase(root, std::move(filters), Showcase::Windows::OPENED) {}

    void tick() override { m_showcase.tick(); }
    void onNativeMouseUp() override {
        if (UIDragDispatcher* pointer = UIDragDispatcher::instance())
            pointer->onNativeMouseUp();
    }
    void onMouseMove(Point place) override {
        if (UIDragDispatcher* pointer = UIDragDispatcher::instance())
            pointer->onMouseMove(place);
    }
    void onActivate(bool active) override { SoundSystem::instance()->activate(active); }

private:
    // The ways out of a window may need a game, or it has none, and the next window waits for its turn.
    static void closeShownWindow(EvBackButtonPressed&) {
        if (UIDispatcher* windows = UIDispatcher::instance(); windows && windows->anyWindowOpened())
            windows->closeTopWindow();
    }

    Showcase m_showcase;
    Subscription m_backButton = EventsQueue::instance().subscribe<EvBackButtonPressed>(closeShownWindow);
};

} // namespace quintfell
