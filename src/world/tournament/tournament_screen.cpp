/*
 * Plays the change from the standing that the player last saw to the current one as a script of
 * commands. An activation queues a script at once, and a changed score queues one after a delay
 * that tick() watches. When its turn comes, the script has the manager prepare the view model,
 * builds the transition from that model, and marks the result as seen at the end.
 */
#include "world/tournament/tournament_screen.h"

#include "core/scripts/commands.h"
#include "core/scripts/state_commands.h"
#include "game/tournament/tournament_manager.h"
#include "servermodel/config/game_options.h"
#include "sound/cmd_play_sound.h"
#include "sound/sound_system.h"
#include "ui/window/ui_dispatcher.h"
#include "ui/window/ui_window.h"
#include "world/tournament/tournament_neighbors_view.h"

#include <algorithm>
#include <utility>

namespace quintfell {

// The lambda keeps its own copy of the tween, because it runs later, when the caller's reference
// may have ended.
static std::shared_ptr<ICommand> playTween(const TournamentViewModel::Tween& tween) {
    return CmdCustomScript::fromFuncAndSignal([tween] { tween->start(); }, tween->finished());
}

TournamentScreen::Config TournamentScreen::Config::read(const Archive& archive) {
    return {.window = archive.getString("window"),
            .pauseBeforeReward = archive.getInteger("pauseBeforeReward"),
            .pauseMyStatsPop = archive.getInteger("pauseMyStatsPop"),
            .soundRankUp = archive.getString("soundRankUp"),
            .soundRankDown = archive.getString("soundRankDown"),
            .updateWatcherDelayMs = archive.getInteger("updateWatcherDelayMs"),
            .onFinishActions = UIAction::createList(archive, "onFinishActions"),
            .backButtonActions = UIAction::createList(archive, "backButtonActions")};
}

// The subscriptions are the last members, so they are made when the ranking view already exists
// and are dropped before the members that their callbacks use.
TournamentScreen::TournamentScreen(TournamentManager& manager, Juggler& juggler, NamedSignals& signals,
                                   DisplayNode& canvas)
    : m_manager(manager),
      m_juggler(juggler),
      m_signals(signals),
      m_canvas(canvas),
      m_config(GameOptions::TOURNAMENT_SCREEN_CONFIG),
      m_neighbors(std::make_shared<TournamentNeighborsView>()),
      m_prepared(manager.viewModel().prepared().addObserver([this] { onPrepared(); })),
      m_scoreUpdated(manager.scoreUpdated().addObserver([this] { onScoreUpdated(); })),
      m_statusChanged(manager.statusChanged().addObserver([this] { onStatusChanged(); })) {}

void TournamentScreen::initUIElements() {
    m_neighbors->init();
    UIDispatcher::instance()->visualElements().attachElement(m_neighbors);
}

void TournamentScreen::activate() {
    m_isActive = true;
    m_window = UIDispatcher::instance()->createWindow(m_config->window, {.node = m_canvas});
    queueTransition();
}

void TournamentScreen::deactivate() {
    m_isActive = false;
    m_replay.stop();
    // The member is emptied before the request, so a second call finds no window to close.
    if (const Ref<UIWindow> window = std::exchange(m_window, nullptr))
        window->requestClose();
}

void TournamentScreen::tick() {
    if (!m_replay.finished())
        return;
    // Stopping the timer first makes one expiry queue one transition.
    m_replay.stop();
    queueTransition();
}

void TournamentScreen::onPrepared() {
    const TournamentViewModel& model = m_manager.viewModel();
    m_neighbors->prepare(model.prevNeighbors(), model.nextNeighbors(), model.myRankChange());
}

void TournamentScreen::onScoreUpdated() {
    if (m_isActive)
        m_replay.start(m_config->updateWatcherDelayMs);
}

void TournamentScreen::onStatusChanged() {
    if (m_isActive && !m_manager.isActive())
        UIAction::callActions(m_config->onFinishActions);
}

// The steps depend on what is prepared, so they are added only when the script's turn has come.
void TournamentScreen::queueTransition() {
    auto script = std::make_shared<CmdSequential>();
    // The lambda holds the sequence by plain reference: the sequence owns the command that owns
    // the lambda, so a shared pointer would keep them alive for ever. The reference is valid
    // because the lambda runs as a step of that sequence.
    const auto write = [this, &steps = *script] {
        m_manager.prepareViewModel();
        steps.addCommand(transition());
        steps.addCommand(std::make_shared<CmdCustom>([this] { m_manager.markAsSeen(); }, "mark as seen"));
    };
    script->addCommand(std::make_shared<CmdCustom>(write, "prepare"));
    m_executor->addCommand(std::move(script));
}

// All four parts start at once. The pause only delays the end, after which the server is told.
std::shared_ptr<ICommand> TournamentScreen::transition() {
    return std::make_shared<CmdParallel>(Commands{
        standingTransition(),
        std::make_shared<CmdPause>(m_juggler, m_config->pauseBeforeReward),
        rewardTransition(),
        std::make_shared<CmdCustom>([this] { m_manager.viewModel().promoteReward(); }, "promote reward"),
    });
}

std::shared_ptr<ICommand> TournamentScreen::standingTransition() {
    const TournamentViewModel& model = m_manager.viewModel();
    auto steps = std::make_shared<CmdSequential>();
    // With both tweens empty, only the last step remains. If the score goes from 100 to 120 and
    // the rank stays, the score is counted and a bump signal takes the place of the scroll.
    if (model.myScoreTween()->nonEmpty() || model.myRankTween()->nonEmpty()) {
        steps->addCommand(playTween(model.myScoreTween()));
        steps->addCommand(model.myRankChange() != 0
                              ? neighborsTransition()
                              : std::make_shared<CmdDispatchNamedSignal>("tournament/my_stats_bump", m_signals));
    }
    // This comes last in either case, so the ranking ends on the new list even if nothing was
    // animated.
    steps->addCommand(std::make_shared<CmdCustom>([this] { m_neighbors->instantValidate(); }, "validate neighbors"));
    return steps;
}

std::shared_ptr<ICommand> TournamentScreen::neighborsTransition() {
    const TournamentViewModel& model = m_manager.viewModel();
    // A move from place 3 to place 5 is a change of +2 and takes soundRankUp. Zero does not get
    // here, since standingTransition() sorts it out.
    const std::string& sound = model.myRankChange() > 0 ? m_config->soundRankUp : m_config->soundRankDown;
    const Commands movements{
        CmdCustomScript::fromFuncAndSignal([this] { m_neighbors->startMyPanelTransition(); },
                                           m_neighbors->myPanelTransitionComplete()),
        std::make_shared<CmdSequential>(
            Commands{playTween(model.myRankTween()),
                     std::make_shared<CmdPlaySound>(sound, std::string(SoundSystem::TAG_OTHER))}),
        CmdCustomScript::fromFuncAndSignal([this] { m_neighbors->startScroll(); }, m_neighbors->scrollComplete()),
    };
    // The closing signal waits for the slowest of the three movements. The sound is in sequence
    // with the rank's tween and starts when that is over.
    return std::make_shared<CmdSequential>(Commands{
        std::make_shared<CmdDispatchNamedSignal>("tournament/my_stats_in", m_signals),
        std::make_shared<CmdPause>(m_juggler, m_config->pauseMyStatsPop),
        std::make_shared<CmdParallel>(movements),
        std::make_shared<CmdDispatchNamedSignal>("tournament/my_stats_out", m_signals),
    });
}

// A reward that shrinks is counted down from the best grade to the worst, and one that grows is counted up from the
// worst to the best.
std::shared_ptr<ICommand> TournamentScreen::rewardTransition() {
    const TournamentViewModel& model = m_manager.viewModel();
    Commands steps;
    for (const auto& grade : model.rewardTweens())
        for (const TournamentViewModel::Tween& tween : grade)
            if (tween->nonEmpty())
                steps.push_back(playTween(tween));
    // The flat list is reversed, so the tweens within a grade swap as well: a and b of the best
    // grade and c of the next become c, b, a. A delta of zero counts as growth.
    if (model.rewardNumDelta() >= 0)
        std::ranges::reverse(steps);
    return std::make_shared<CmdSequential>(std::move(steps));
}

} // namespace quintfell
