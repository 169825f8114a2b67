#pragma once

#include "core/scripts/executor.h"
#include "core/timers/timers.h"
#include "resources/loaded_config.h"
#include "world/screen.h"

#include <memory>
#include <string>

namespace quintfell {

class DisplayNode;
class Juggler;
class NamedSignals;
class TournamentManager;
class TournamentNeighborsView;
class UIWindow;

// The screen of the tournament. In its one window, the score, the rank, the neighbours and the reward change from what
// the player last saw to the current state. This plays when the screen is entered and again when the score changes.
// Afterwards the server is told that the player has seen it.
class TournamentScreen final : public IScreen {
public:
    TournamentScreen(TournamentManager& manager, Juggler& juggler, NamedSignals& signals, DisplayNode& canvas);

    // Gives the ranking to the window manager, which ticks it, and closes it when the window manager itself is closed.
    void initUIElements();
    TournamentNeighborsView& neighbors() { return *m_neighbors; }
    bool isActive() const { return m_isActive; }

    void activate() override;
    // A running transition goes on unseen.
    void deactivate() override;
    void tick() override;
    BackButtonResult handleBackButton() override { return useActions(m_isActive, m_config->backButtonActions); }
    void close() override { m_executor.reset(); }

private:
    struct Config {
        static Config read(const Archive& archive);

        std::string window;
        int pauseBeforeReward = 0;
        int pauseMyStatsPop = 0;
        std::string soundRankUp; // for a higher number, which is a worse place
        std::string soundRankDown;
        int updateWatcherDelayMs = 0;
        UIActions onFinishActions;
        UIActions backButtonActions;
    };

    void onPrepared();
    void onScoreUpdated();
    void onStatusChanged();
    void queueTransition();
    std::shared_ptr<ICommand> transition();
    std::shared_ptr<ICommand> standingTransition();
    std::shared_ptr<ICommand> neighborsTransition();
    std::shared_ptr<ICommand> rewardTransition();

    TournamentManager& m_manager;
    Juggler& m_juggler;
    NamedSignals& m_signals;
    DisplayNode& m_canvas;
    LoadedConfig<Config> m_config;
    std::shared_ptr<TournamentNeighborsView> m_neighbors;
    bool m_isActive = false;
    Ref<UIWindow> m_window;
    RealTimer m_replay; // delays the next transition until the last of several quick changes
    std::unique_ptr<Executor> m_executor = std::make_unique<Executor>("TournamentScreen");
    Subscription m_prepared;
    Subscription m_scoreUpdated;
    Subscription m_statusChanged;
};

} // namespace quintfell
