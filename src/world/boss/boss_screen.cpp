#include "world/boss/boss_screen.h"

#include "core/scripts/commands.h"
#include "core/stats/game_stats.h"
#include "game/map/boss_info.h"
#include "game/results/mission_result_manager.h"
#include "servermodel/config/game_options.h"
#include "ui/script/cmd_open_ui_window.h"
#include "ui/window/ui_dispatcher.h"
#include "ui/window/ui_window.h"
#include "world/boss/fighter.h"

namespace quintfell {

BossScreen::BossScreen(const Services& services, DisplayNode& layer, Size stage)
    : m_services(services),
      m_config(GameOptions::BOSS_SCREEN_CONFIG),
      m_back(m_config->back),
      m_boss(m_bossNode, m_config->bossIdleVariator, 1, "") {
    m_canvas.setVisible(false);
    m_canvas.attachTo(layer);
    m_back.node().attachTo(m_canvas);
    m_bossNode.attachTo(m_canvas);
    m_windowNode.attachTo(layer);
    m_hud.attachTo(layer);
    onResize(stage);
}

// Scales the background to the height of the stage, and centres it horizontally.
void BossScreen::onResize(Size stage) {
    m_stage = stage;
    const Rectangle& back = m_config->backRect;
    const double scale = back.height != 0 ? stage.height / back.height : 1;
    m_back.setTransform(Transform::scaling(scale, scale).translate((stage.width - scale * back.width) / 2, 0));
    m_bossNode.move(m_config->bossPos.x * stage.width, m_config->bossPos.y * stage.height);
}

void BossScreen::activate() {
    m_canvas.setVisible(true);
    m_hud.show(m_config->hud);
    queueCall([this] { setHitPoints(m_services.boss.totalHP()); }, "hit points");
    queueCall([this] { m_boss.setDefaultVariator(m_config->bossIdleVariator); }, "boss idles");
}

void BossScreen::deactivate() {
    m_canvas.setVisible(false);
    m_hud.hide();
    disposeResultWindow();
    queueCall([this] { std::ranges::for_each(std::exchange(m_winners, {}), &Fighter::leave); }, "winners leave");
    queueCall([this] { m_attackedLock.reset(); }, "forget the attack");
}

void BossScreen::tick() {
    if (!m_canvas.visible())
        return;
    m_back.tick();
    m_boss.tick();
}

BackButtonResult BossScreen::handleBackButton() {
    return useActions(m_canvas.visible(), m_config->backButtonActions);
}

// The screen may also be left while a result is shown. A further battle would wait for the result's window, and that
// window is closed only by leaving.
std::shared_ptr<ICommand> BossScreen::waitUntilIdle() {
    return std::make_shared<CmdWaitCondition>(
        [this] { return m_services.boss.battleLock().isFree() || m_resultLock.isLocked(); },
        m_services.juggler.tickSignal());
}

void BossScreen::queue(std::shared_ptr<ICommand> command) {
    if (m_executor)
        m_executor->addCommand(std::move(command));
}

void BossScreen::queueCall(std::function<void()> function, std::string details) {
    queue(std::make_shared<CmdCustom>(std::move(function), std::move(details)));
}

void BossScreen::setHitPoints(int totalHP) {
    for (const std::string_view name : {GameOptions::STATS_ID_BOSS_TOTAL_HP, GameOptions::STATS_ID_BOSS_CURRENT_HP}) {
        GameStat& stat = *m_services.stats.accessStats(name);
        stat.updateRealValue(totalHP);
        stat.resetLocalDelta();
    }
}

// The battle

void BossScreen::startBossDefeated(int totalHP, const MissionResultData& result, bool showResults) {
    startAttacks(totalHP, result);
    queueCall([this, fall = m_config->bossDefeatedStartAnim] { m_boss.queue(fall); }, "boss falls");
    endBattle(m_config->bossDefeatedVariator);
    if (showResults)
        queueResult(result, m_config->bossDefeatedWindow);
}

void BossScreen::startBossSurvived(int totalHP, const MissionResultData& result, bool showResults) {
    startAttacks(totalHP, result);
    endBattle(m_config->bossSurvivedVariator);
    if (showResults)
        queueResult(result, m_config->bossSurvivedWindow);
}

void BossScreen::startAttacks(int totalHP, const MissionResultData& result) {
    m_attackedLock.lock();
    m_services.boss.battleLock().lock();
    queueCall([this, totalHP] { setHitPoints(totalHP); }, "hit points");

    const BattlePlanner planner{*m_config, m_stage, {m_bossNode.x(), m_bossNode.y()}, CatAnimation::defaultFramesNum};
    const Fighter::Arena arena{m_bossNode, m_boss, m_services.juggler,
                               m_services.stats.accessStats(GameOptions::STATS_ID_BOSS_CURRENT_HP),
                               m_config->hitHPInterpolationDuration};
    Commands attacks;
    std::shared_ptr<Fighter> last;
    for (FighterPlan& plan : planner.plan(result.cats(), totalHP)) {
        last = std::make_shared<Fighter>(std::move(plan), arena);
        attacks.push_back(last->createScript());
    }
    queue(std::make_shared<CmdParallel>(std::move(attacks)));
    if (last && last->stays())
        queueCall([this, last] { m_winners.push_back(last); }, "winner stays");
}

void BossScreen::endBattle(const AnimVariatorDesc& bossAfterwards) {
    queueCall([this, bossAfterwards] { m_boss.setDefaultVariator(bossAfterwards); }, "boss afterwards");
    queue(std::make_shared<CmdPause>(m_services.juggler, m_config->afterBattlePause));
    queueCall([this] { m_services.boss.battleLock().unlock(); }, "end the battle");
}

// Queues the window with the result. The script of this screen and that of the MissionResultManager both wait until the
// window is closed.
void BossScreen::queueResult(const MissionResultData& result, const std::string& windowId) {
    const auto show = [this, windowId](const Finish& ownStep, const Finish& resultsStep) {
        openResultWindow(windowId);
        finishWithWindow(m_resultWindow, ownStep);
        finishWithWindow(m_resultWindow, resultsStep);
    };
    queue(std::make_shared<CmdCustomScript>(
        [this, result, show](const Finish& ownStep) {
            m_services.results.showWithCommand(result,
                                               std::make_shared<CmdCustomScript>(std::bind_front(show, ownStep)));
        },
        windowId));
}

void BossScreen::openResultWindow(const std::string& windowId) {
    disposeResultWindow();
    if (!m_canvas.visible()) // the player has already left, and nothing would close the window
        return;
    m_resultLock.lock();
    m_resultWindow = UIDispatcher::instance()->createWindow(windowId, {.node = m_windowNode});
}

void BossScreen::disposeResultWindow() {
    if (m_resultLock.isFree())
        return;
    m_resultLock.unlock();
    UIWindow::end(std::exchange(m_resultWindow, {}));
}

} // namespace quintfell
