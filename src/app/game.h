#pragma once

#include "app/loading_view.h"
#include "app/scene.h"
#include "app/server_view.h"
#include "app/showcase.h"
#include "display/root/igame.h"
#include "display/root/root.h"
#include "platform/store/local_storage.h"
#include "sound/sound_system.h"
#include "ui/state/ui_globals_cache.h"

#include <memory>
#include <string>
#include <vector>

namespace quintfell {

// What runs as long as there is no game to play: it loads the packs and shows a scene made of them, or, to developers,
// the resources themselves.
class Game : public IGame {
public:
    Game(Root& root, const std::string& clientRoot, std::vector<std::string> show, bool logsOn);

    void tick() override;
    void onResize(Size stage) override;
    void onMouseMove(Point place) override;
    void onNativeMouseUp(Point) override;
    void onZooming(double, Point) override {}
    void onKeystroke(const Keystroke& keystroke) override;
    void onFullScreen(bool) override {}
    void onActivate(bool active) override;

private:
    UIHost uiHost();
    void showContent();

    Root& m_root;
    std::vector<std::string> m_show;
    bool m_logsOn;
    LocalStorage m_playerInfo{"player_info"};
    SoundSystem m_sounds;
    Signal m_productsChanged;
    UIGlobalsCache m_uiGlobals{uiHost()};
    std::unique_ptr<LoadingView> m_loading;
    std::unique_ptr<Scene> m_scene;
    std::unique_ptr<Showcase> m_showcase;
    std::unique_ptr<ServerView> m_server;
};

} // namespace quintfell
