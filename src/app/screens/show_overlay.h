#pragma once

#include "app/screens/overlay.h"
#include "app/showcase.h"
#include "sound/sound_system.h"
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
    Showcase m_showcase;
};

} // namespace quintfell
