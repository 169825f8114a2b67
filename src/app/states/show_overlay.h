#pragma once

#include "app/showcase.h"
#include "app/states/overlay.h"
#include "environment/environment_events.h"
#include "sound/sound_system.h"
#include "ui/window/ui_dispatcher.h"
#include "ui/window/ui_drag_dispatcher.h"

namespace quintfell {

// Shows resources to a developer. This state takes the place of the login.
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
    // Closes the top window, so that the next one can open. Some windows have no button to close them, or one that only
    // works in a game.
    static void closeShownWindow(EvBackButtonPressed&) {
        if (UIDispatcher* windows = UIDispatcher::instance(); windows && windows->anyWindowOpened())
            windows->closeTopWindow();
    }

    Showcase m_showcase;
    Subscription m_backButton = EventsQueue::instance().subscribe<EvBackButtonPressed>(closeShownWindow);
};

} // namespace quintfell
