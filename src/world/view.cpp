/*
 * Keeps a flag for each requested screen and moves to the highest one through a script: wait for
 * the old screen, darken, swap, wait for pictures, brighten. request() stores the flag, and
 * checkScreen() starts the script if no other transition holds the lock. Flags that change
 * meanwhile are read again at the swap and once more in finishTransition(), so no request is lost.
 * The back key takes a path of its own, from the screens and windows to the exit confirmation.
 */
#include "world/view.h"

#include "core/logger/logger.h"
#include "core/math/numbers.h"
#include "core/scripts/commands.h"
#include "display/panel/cmd_fade_effect.h"
#include "environment/life_cycle.h"
#include "game/home/home_globals.h"
#include "game/modules/daily_bonus_manager.h"
#include "game/modules/purchase_offers_manager.h"
#include "resources/res_pack_manager.h"
#include "servermodel/config/game_options.h"
#include "servermodel/users/user_dispatcher.h"
#include "sound/sound_system.h"
#include "ui/state/ui_globals_cache.h"
#include "ui/window/ui_dispatcher.h"
#include "ui/window/ui_window.h"
#include "world/boss/boss_screen.h"
#include "world/hint/hints_manager.h"
#include "world/hint/hints_view.h"
#include "world/home/home_field.h"
#include "world/map/map_screen.h"
#include "world/movie/movie_screen.h"
#include "world/raid/raid_field.h"
#include "world/tournament/tournament_screen.h"
#include "world/world.h"

#include <optional>

namespace quintfell {

using Screen = View::Screen;

// Indexed by the value of Screen, so the names must keep the order of that enum.
static constexpr std::array<std::string_view, 7> SCREEN_NAMES{"none", "home",       "map",  "raid",
                                                              "boss", "tournament", "movie"};

// The order in which the back key is offered to the screens. The entry without a screen stands for the stack of
// windows.
static constexpr std::array<std::optional<Screen>, 7> BACK_BUTTON_ORDER{
    Screen::MOVIE, Screen::TOURNAMENT, std::nullopt, Screen::MAP, Screen::BOSS, Screen::RAID, Screen::HOME};

static Tooltips& tooltips() {
    return UIGlobalsCache::instance().tooltips();
}

View::View(World& world, DisplayNode& canvas, Size stage)
    : m_world(world),
      m_juggler(world.juggler()),
      m_hints(world.hints()),
      m_stage(stage),
      m_config(GameOptions::VIEW_CONFIG),
      m_fader(stage.width, stage.height, 0) {
    // The layers are attached in the order of the enum and the fader after them, so that it
    // darkens the exit confirmation too.
    for (DisplayNode& each : m_layers)
        each.attachTo(canvas);
    m_fader.attachTo(canvas);
    m_fader.setVisible(false);
    m_fader.setColor(
        toUInt32(ResPackManager::getHandlerOrEmpty(m_config->transitionFader).asArchive().getNumber("color")));
    tooltips().attachWindowTo(layer(Layer::TOOLTIPS));

    add(Screen::HOME, std::make_unique<HomeField>(world.anchors(), layer(Layer::HOME), stage));
    add(Screen::RAID, std::make_unique<RaidField>(world.anchors(), world.homeGlobals().materials(), layer(Layer::RAID),
                                                  layer(Layer::FIELD_OVERLAYS), stage));
    const BossScreen::Services lair{world.juggler(), world.statsList(), world.boss(), world.missionResult()};
    add(Screen::BOSS, std::make_unique<BossScreen>(lair, layer(Layer::BOSS), stage));
    add(Screen::MAP, std::make_unique<MapScreen>(layer(Layer::MAP), stage, world.users().me().baseSeed()));
    // The accessors of the screens dereference their slots, so this line and attachHints() must
    // come after the screens that they use have been added.
    world.matching().showOn(mapScreen().pins());
    add(Screen::TOURNAMENT, std::make_unique<TournamentScreen>(world.tournament(), world.juggler(), world.signals(),
                                                               layer(Layer::TOURNAMENT)));
    add(Screen::MOVIE, std::make_unique<MovieScreen>(m_juggler, layer(Layer::MOVIE), stage));
    attachHints();
}

View::~View() = default;

// Attaches the layers of the hints. Hints are hidden during a theft or an attack.
void View::attachHints() {
    HintsView& hints = m_hints.view();
    hints.layer(HintsView::LAYER_FIELD).attachTo(layer(Layer::FIELD_HINTS));
    hints.layer(HintsView::LAYER_POPUP).attachTo(layer(Layer::POPUP_HINTS));
    hints.layer(HintsView::LAYER_WINDOW).attachTo(layer(Layer::WINDOW_HINTS));
    // The hints manager comes from the world and not from this view, so both functions test their
    // reference to the home before they use it.
    m_hints.revealWith(
        [home = Ref<HomeField>(homeField())](const DisplayNode& node) { return home && home->bringIntoSight(node); });
    m_hints.waitWhile([home = Ref<HomeField>(homeField())] { return home && home->isInUse(); });
    m_raidActionObserver = raidField().actionStatusChanged().addObserver(
        [this] { raidField().isIdle() ? m_hints.enable() : m_hints.disable(); });
}

void View::add(Screen screen, std::unique_ptr<IScreen> made) {
    m_screens[static_cast<std::size_t>(screen)] = std::move(made);
}

HomeField& View::homeField() {
    return static_cast<HomeField&>(*screenOrNull(Screen::HOME));
}

RaidField& View::raidField() {
    return static_cast<RaidField&>(*screenOrNull(Screen::RAID));
}

BossScreen& View::bossScreen() {
    return static_cast<BossScreen&>(*screenOrNull(Screen::BOSS));
}

MapScreen& View::mapScreen() {
    return static_cast<MapScreen&>(*screenOrNull(Screen::MAP));
}

TournamentScreen& View::tournamentScreen() {
    return static_cast<TournamentScreen&>(*screenOrNull(Screen::TOURNAMENT));
}

MovieScreen& View::movie() {
    return static_cast<MovieScreen&>(*screenOrNull(Screen::MOVIE));
}

void View::close() {
    // Dropping the executor first keeps its queued steps from running on closed screens. Without
    // it, checkScreen() starts no further transition.
    m_executor.reset();
    for (const auto& screen : m_screens)
        if (screen)
            screen->close();
    tooltips().reset();
    tooltips().detachWindowFromParent();
}

void View::tick() {
    for (const auto& screen : m_screens)
        if (screen)
            screen->tick();
    m_hints.tick();
    tooltips().tick();
    // This drives the check in waitForPictures(), which therefore counts in ticks of the view.
    m_ticked.dispatch();
}

void View::onResize(Size stage) {
    m_stage = stage;
    m_fader.reset(stage.width, stage.height);
    for (const auto& screen : m_screens)
        if (screen)
            screen->onResize(stage);
    m_hints.view().onResize(stage);
}

void View::onActivate(bool active) {
    // onFullScreen() only stores its flag, which takes effect here at the next call. In full
    // screen the sounds go on even if active is false.
    m_active = active || m_fullScreen;
    if (SoundSystem* sounds = SoundSystem::instance())
        sounds->activate(m_active);
}

void View::showDebug(bool show) {
    for (const auto& screen : m_screens)
        if (screen)
            screen->showDebug(show);
    m_hints.view().showDebug(show);
}

std::map<const DisplayNode*, std::string> View::debug_widgetDict() const {
    std::map<const DisplayNode*, std::string> names;
    for (const Screen field : {Screen::HOME, Screen::RAID})
        static_cast<const FieldBase&>(*screenOrNull(field)).debug_addWidgetsToDictionary(names);
    return names;
}

// Transitions between screens

std::string_view View::currentScreen() const {
    return SCREEN_NAMES[static_cast<std::size_t>(m_screen)];
}

void View::request(Screen screen, bool wanted) {
    // A request is a flag and not a count: two calls of enter() are undone by a single leave().
    m_requests[static_cast<std::size_t>(screen)] = wanted;
    checkScreen();
}

Screen View::selectScreen() const {
    // The loop runs from the last screen down to the first. With HOME (1) and TOURNAMENT (5)
    // requested, it meets 5 first; once that is dropped, it returns HOME.
    for (std::size_t screen = SCREENS; screen-- > 0;)
        if (m_requests[screen])
            return static_cast<Screen>(screen);
    return Screen::HOME;
}

void View::checkScreen() {
    // Before the first transition m_screen is NONE, while selectScreen() falls back to HOME. They
    // differ, so start() works without a request.
    if (m_executor && m_transitionLock.isFree() && selectScreen() != m_screen)
        startTransition();
}

void View::startTransition() {
    // Locked here and not in the script, so that a request made before the first step runs cannot
    // queue a second transition.
    m_transitionLock.lock();
    tooltips().deactivateView();
    // The flag refers to the fader and not to the screen: true makes the stage dark, false shows
    // it again.
    const auto fade = [this](bool in) {
        return std::make_shared<CmdFadeEffect>(m_fader, m_juggler, in, m_config->transitionFader);
    };
    Commands steps;
    if (IScreen* leaving = screenOrNull(m_screen)) {
        if (auto wait = leaving->waitUntilIdle())
            steps.push_back(std::move(wait));
        steps.push_back(fade(true));
    }
    steps.push_back(std::make_shared<CmdCustom>([this] { swapScreens(); }, "swap screens"));
    // The command is made before the swap, but its condition reads m_screen when it runs, and so
    // sees the new screen.
    steps.push_back(waitForPictures());
    steps.push_back(fade(false));
    steps.push_back(std::make_shared<CmdCustom>([this] { finishTransition(); }, "finish transition"));
    m_executor->addCommand(std::make_shared<CmdSequential>(std::move(steps)));
}

// Runs when the stage is dark. The screen is selected again, since the requests may have changed meanwhile. Before the
// first screen no fade has shown the fader yet, so it is shown here.
void View::swapScreens() {
    m_fader.setVisible(true);
    // If the request was dropped during the fade, the old screen may be selected again. It is then
    // deactivated and activated like a new one. m_screen changes before activate() and the signal,
    // so both already find the new value.
    if (IScreen* leaving = screenOrNull(m_screen))
        leaving->deactivate();
    m_screen = selectScreen();
    screenOrNull(m_screen)->activate();
    if (m_screen == Screen::HOME)
        comeHome();
    m_screenChanged.dispatch();
}

// Returns a command that keeps the stage dark until the new screen's pictures are loaded, but not for ever. Without it,
// the figures would stand on black until their background is there. The home's pictures are loaded at the start. The
// other screens wait for at least one frame, because they may be told only after their activation what to show.
std::shared_ptr<ICommand> View::waitForPictures() {
    // The counter lives in the lambda and grows with each check. Check 1 fails unless the home is
    // shown, check 2 passes if nothing is being fetched, and check 91 passes in any case, because
    // 91 > 90.
    const auto areThere = [this, frames = 0]() mutable {
        constexpr int MOST_FRAMES = 90;
        const bool isFirst = frames++ == 0;
        return m_screen == Screen::HOME || (!isFirst && !ResPackManager::fetchingInProgress()) || frames > MOST_FRAMES;
    };
    return std::make_shared<CmdWaitCondition>(areThere, m_ticked);
}

void View::comeHome() {
    // A bonus that is ready takes precedence, and the offers are tried only without one.
    if (m_world.dailyBonus().isReadyToCollect())
        UIDispatcher::instance()->openWindow(UIOptions::DAILY_BONUS_WINDOW);
    else
        m_world.purchaseOffers().tryActivate();
}

void View::finishTransition() {
    tooltips().activateView();
    // The lock must be released before the check, which does nothing while it is held. A movie
    // requested while the home was fading in starts its own transition here.
    m_transitionLock.unlock();
    checkScreen();
}

// The back key

void View::handleBackButton() {
    if (UIDispatcher::hasWaitingActions())
        return;
    if (m_transitionLock.isLocked())
        return;
    // A second press closes the confirmation. Otherwise only CUSTOM ends the matter: any other
    // answer, also INACTIVE from everyone asked, leads to the exit confirmation.
    if (isExitConfirmationOpen())
        closeExitConfirmation();
    else if (askBackButtonHandlers() != BackButtonResult::CUSTOM)
        showExitConfirmation();
}

BackButtonResult View::askBackButtonHandlers() {
    for (const std::optional<Screen> asked : BACK_BUTTON_ORDER) {
        BackButtonResult answer = BackButtonResult::INACTIVE;
        if (!asked)
            answer = UIDispatcher::instance()->handleBackButton();
        else if (IScreen* screen = screenOrNull(*asked))
            answer = screen->handleBackButton();
        if (answer != BackButtonResult::INACTIVE)
            return answer;
    }
    return BackButtonResult::INACTIVE;
}

bool View::isExitConfirmationOpen() const {
    // A window that is still closing counts as closed, so a new confirmation can be opened in the
    // meantime.
    return m_exitConfirmation && !m_exitConfirmation->closing();
}

void View::showExitConfirmation() {
    if (!LifeCycle::canExit())
        return Logger::warning("[View][showExitConfirmation] exit is not available");
    if (isExitConfirmationOpen())
        return Logger::warning("[View][showExitConfirmation] already");
    m_exitConfirmation = UIDispatcher::instance()->createWindow(
        UIOptions::EXIT_CONFIRMATION_WINDOW,
        {.context = Archive().with("^gameplay", true), .node = layer(Layer::EXIT_CONFIRMATION)});
}

void View::closeExitConfirmation() {
    if (!isExitConfirmationOpen())
        return Logger::warning("[View][closeExitConfirmation] no confirmation window");
    m_exitConfirmation->requestClose();
}

} // namespace quintfell
