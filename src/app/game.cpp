/*
 * Drives the program frame by frame and passes input and changes of the stage on to its parts. The
 * constructor puts up the loading view and then gives the pack manager its address. The view's
 * callback leads to showContent, which builds either the scene or the showcase, and the next tick
 * removes the loading view.
 */
#include "app/game.h"

#include "core/events/events_queue.h"
#include "core/lifetime/bin.h"
#include "core/timers/clock.h"
#include "core/timers/timers.h"
#include "graphics/frame_link_counter.h"
#include "resources/res_pack_manager.h"
#include "ui/ui_types.h"
#include "ui/window/ui_drag_dispatcher.h"

namespace quintfell {

// The sound system uses m_playerInfo here, so that member must stay declared before m_sounds.
Game::Game(Root& root, const std::string& clientRoot, std::vector<std::string> show, bool logsOn)
    : m_root(root),
      m_show(std::move(show)),
      m_logsOn(logsOn),
      m_sounds(SoundOutput::instance(), m_playerInfo, static_cast<std::uint32_t>(Clock::now())) {
    registerUITypes(TypeFactory::instance());
    m_loading = std::make_unique<LoadingView>([this] { showContent(); });
    m_loading->attachTo(m_root);
    ResPackManager::initFromUrl(clientRoot, {"en", "common"});
}

// Answers for a program without a game behind it: one name for any status and no products. The
// host is made while the members are initialized, so m_productsChanged must stay declared before
// m_uiGlobals.
UIHost Game::uiHost() {
    return {.statusName = [](int) { return "E_ERROR"; },
            .countProductsInGroup = [](std::string_view) { return 0; },
            .productsChanged = [this]() -> IObservable& { return m_productsChanged; }};
}

void Game::showContent() {
    m_uiGlobals.options().readResources();
    if (m_show.empty()) {
        m_scene = std::make_unique<Scene>("scene_garden");
        m_scene->attachTo(m_root);
        // The scene needs the size at once, because onResize reaches it only when the stage
        // changes later.
        m_scene->onResize(m_root.stageSize());
    } else {
        m_showcase = std::make_unique<Showcase>(m_root, m_show);
    }
    if (!m_logsOn)
        return;
    m_server = std::make_unique<ServerView>();
    m_server->attachTo(m_root.nativeCanvas());
    // Keep this place the same as in onResize. On a stage 720 high, the view is at y = 690.
    m_server->move(12, m_root.stageSize().height - 30);
}

void Game::tick() {
    FrameTimer::globalTimer().nextFrame();
    RealTimer::globalTimer().nextFrame();
    FrameLinkCounter::setTime(FrameTimer::globalTimer().time());
    m_sounds.tick();
    EventsQueue::instance().processAll();
    // The loading view is dropped here and not in showContent, which runs inside the view's own
    // callback and would destroy the view during its call.
    if (m_scene || m_showcase)
        m_loading.reset();
    if (m_loading)
        m_loading->tick();
    if (m_scene)
        m_scene->tick();
    if (m_showcase)
        m_showcase->tick();
    // Comes last, so that what is put into the bin during a frame lasts until the other parts have
    // ticked.
    Bin::freeAll();
}

void Game::onMouseMove(Point place) {
    if (UIDragDispatcher* pointer = UIDragDispatcher::instance())
        pointer->onMouseMove(place);
}

void Game::onNativeMouseUp(Point) {
    if (UIDragDispatcher* pointer = UIDragDispatcher::instance())
        pointer->onNativeMouseUp();
}

void Game::onResize(Size stage) {
    m_sounds.onResize(stage.width);
    if (m_loading)
        m_loading->onResize(stage);
    if (m_scene)
        m_scene->onResize(stage);
    if (m_server)
        m_server->move(12, stage.height - 30);
}

// A developer has changed a loose file and wants to see it.
void Game::onKeystroke(const Keystroke& keystroke) {
    // Reacts to the press alone, or the release would refresh a second time.
    if (keystroke.down && keystroke.ctrl && keystroke.keyCode == letterKey('R'))
        ResPackManager::rawResRefresh();
}

void Game::onActivate(bool active) {
    m_sounds.activate(active);
    if (active)
        ResPackManager::resumePacksReading(ResPackManager::PACK_READING_DELAY_REASON_DEACTIVATION);
    else
        ResPackManager::delayPacksReading(ResPackManager::PACK_READING_DELAY_REASON_DEACTIVATION);
}

} // namespace quintfell
