/*
 * Passes the player's wish to open a box to the agent, and keeps the prize out of the home
 * counters while it is on show. request starts the action, showResult takes the answer, and claim
 * or tearDownView releases the prize. The last three go through holdBack, which keeps m_lastPrize
 * and the counters in step.
 */
#include "game/modules/lucky_box_manager.h"

#include "game/game_process_list.h"
#include "game/home/home_globals.h"

namespace quintfell {

LuckyBoxManager::LuckyBoxManager(HomeGlobals& home, GameProcessList& processes)
    : m_home(home), m_processes(processes), m_agentObserver(m_agent.changed().addObserver([this] { followAgent(); })) {}

void LuckyBoxManager::applySharedConfig(const MsgConfig::SharedConfig& config) {
    m_promo.applySharedConfig(config, m_home.stylesLib());
}

void LuckyBoxManager::updateAgent(LuckyBox& agent) {
    m_guard.reset();
    m_agent.updateObject(agent);
}

// The last price stays when no agent is left.
void LuckyBoxManager::followAgent() {
    const LuckyBox* agent = m_agent.objectOrNull();
    m_processes.update(GameOptions::PROCESS_ID_LUCKY_BOX, agent ? agent->timer() : std::nullopt);
    if (agent)
        m_priceOrNull = ItemUnit::tryCreate(agent->priceType(), agent->priceNum(), m_home.stylesLib());
    m_changed.dispatch();
}

void LuckyBoxManager::tick() {
    if (m_promo.tick())
        m_changed.dispatch();
}

int LuckyBoxManager::num() const {
    const LuckyBox* agent = m_agent.objectOrNull();
    return agent ? agent->num() : 0;
}

void LuckyBoxManager::request(void (LuckyBox::*action)()) {
    LuckyBox* agent = m_agent.objectOrNull();
    if (!agent || !m_guard.check())
        return;
    // Cleared here too, so that showResult treats the answer as wanted even if setUpView hasn't
    // run since the last tearDownView.
    m_isWindowGone = false;
    (agent->*action)();
}

void LuckyBoxManager::showResult(ItemUnits prize) {
    // Comes before the check of the window, so that a late answer also permits the next request.
    m_guard.reset();
    if (m_isWindowGone)
        return;
    if (m_view)
        m_view->open();
    holdBack(std::move(prize));
}

void LuckyBoxManager::claim() {
    if (m_view)
        m_view->reappear();
    holdBack({});
}

void LuckyBoxManager::setUpView() {
    m_isWindowGone = false;
    m_promo.start();
}

void LuckyBoxManager::tearDownView() {
    m_isWindowGone = true;
    m_promo.stop();
    holdBack({});
}

// Leaves the prize out of the counters, and adds the previous one to them again.
void LuckyBoxManager::holdBack(ItemUnits prize) {
    // The exchange hands out the old prize and stores the new one, so the order matters. If 5
    // units were held back and the new prize has 3, then 5 are added and 3 subtracted. An empty
    // prize only releases the old one.
    m_home.materials().addLocalDeltas(std::exchange(m_lastPrize, std::move(prize)));
    m_home.materials().subtractLocalDeltas(m_lastPrize);
    m_changed.dispatch();
}

} // namespace quintfell
