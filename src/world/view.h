#pragma once

#include "core/observable/int_lock.h"
#include "core/scripts/executor.h"
#include "display/panel/filled_rect.h"
#include "resources/loaded_config.h"
#include "world/screen.h"

#include <array>
#include <bitset>
#include <map>
#include <memory>
#include <string>
#include <string_view>

namespace quintfell {

class BossScreen;
class HintsManager;
class HomeField;
class Juggler;
class MapScreen;
class MovieScreen;
class RaidField;
class TournamentScreen;
class UIWindow;
class World;

// Shows one screen at a time. Other classes request screens and drop their requests, and the view fades over to the
// most urgent requested screen. The view also holds the layers in which the whole game is drawn, and handles the back
// key.
class View : public Referable {
public:
    // The requested screen that is last in this order is shown, or the home if none is requested.
    enum class Screen { NONE, HOME, MAP, RAID, BOSS, TOURNAMENT, MOVIE, COUNT };

    // The layers from the bottom up.
    enum class Layer {
        HOME,
        RAID,
        FIELD_OVERLAYS,
        BOSS,
        FIELD_HINTS,
        POPUP_HINTS,
        MAP,
        EFFECTS,
        WINDOWS,
        WINDOW_HINTS,
        TOOLTIPS,
        TOURNAMENT,
        MOVIE,
        EXIT_CONFIRMATION,
        COUNT,
    };

    // The world is still being built here: screens may use only the services that it makes before the view.
    View(World& world, DisplayNode& canvas, Size stage);
    ~View() override;

    // Shows the first screen.
    void start() { checkScreen(); }
    void close();
    void tick();

    void enter(Screen screen) { request(screen, true); }
    void leave(Screen screen) { request(screen, false); }

    // Returns the shown screen. During a transition this is the old screen until the stage is dark.
    Screen screen() const { return m_screen; }
    std::string_view currentScreen() const;
    IObservable& screenChanged() { return m_screenChanged; }

    // Locked from the start of a transition until the new screen has faded in.
    IntLock& screenTransitionLock() { return m_transitionLock; }

    void onResize(Size stage);
    void onActivate(bool active);
    void onFullScreen(bool on) { m_fullScreen = on; }
    void showDebug(bool show);

    void handleBackButton();
    void showExitConfirmation();
    void closeExitConfirmation();

    bool fullScreen() const { return m_fullScreen; }

    // True while the game's sounds are played: if the program was active or in full screen at the last onActivate().
    bool active() const { return m_active; }

    Size stageSize() const { return m_stage; }
    Point stageCenter() const { return {m_stage.width / 2, m_stage.height / 2}; }

    // Returns the names of all widgets in the home and in the raid, by their nodes.
    std::map<const DisplayNode*, std::string> debug_widgetDict() const;

    DisplayNode& layer(Layer layer) { return m_layers[static_cast<std::size_t>(layer)]; }
    DisplayNode& uiNode() { return layer(Layer::WINDOWS); }
    DisplayNode& effectsNode() { return layer(Layer::EFFECTS); }

    HomeField& homeField();
    BossScreen& bossScreen();
    MapScreen& mapScreen();
    RaidField& raidField();
    TournamentScreen& tournamentScreen();
    MovieScreen& movie();

private:
    static constexpr auto SCREENS = static_cast<std::size_t>(Screen::COUNT);

    struct Config {
        static Config read(const Archive& archive) { return {archive.getString("transitionFader")}; }

        std::string transitionFader;
    };

    IScreen* screenOrNull(Screen screen) const { return m_screens[static_cast<std::size_t>(screen)].get(); }
    void add(Screen screen, std::unique_ptr<IScreen> made);
    void attachHints();
    void request(Screen screen, bool wanted);
    Screen selectScreen() const;
    void checkScreen();
    void startTransition();
    void swapScreens();
    std::shared_ptr<ICommand> waitForPictures();
    void comeHome();
    void finishTransition();
    BackButtonResult askBackButtonHandlers();
    bool isExitConfirmationOpen() const;

    World& m_world;
    Juggler& m_juggler;
    HintsManager& m_hints;
    Size m_stage;
    bool m_active = false;
    bool m_fullScreen = false;
    LoadedConfig<Config> m_config;
    std::array<DisplayNode, static_cast<std::size_t>(Layer::COUNT)> m_layers;
    FilledRect m_fader;
    Screen m_screen = Screen::NONE;
    std::bitset<SCREENS> m_requests;
    IntLock m_transitionLock{"ScreenTransition"};
    Signal m_screenChanged;
    Signal m_ticked;
    Ref<UIWindow> m_exitConfirmation;
    std::array<std::unique_ptr<IScreen>, SCREENS> m_screens;
    std::unique_ptr<Executor> m_executor = std::make_unique<Executor>("View");
    Subscription m_raidActionObserver;
};

} // namespace quintfell
