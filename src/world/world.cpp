#include "world/world.h"

#include "environment/environment.h"
#include "environment/social/socials.h"
#include "servermodel/config/game_options.h"
#include "servermodel/model_update_info.h"
#include "ui/state/ui_options.h"
#include "ui/window/ui_dispatcher.h"
#include "world/home/home_field.h"
#include "world/modules/lucky_box_element.h"
#include "world/raid/raid_field.h"
#include "world/tournament/tournament_screen.h"

namespace quintfell {

static void openStackedWindow(std::string_view id) {
    if (UIDispatcher* windows = UIDispatcher::instance())
        windows->openWindow(id);
}

World::World(DisplayNode& canvas, Size stage, UserDispatcher& users, IWorldOwner& owner)
    : m_users(users),
      m_owner(owner),
      m_services{m_gamec, m_statsList, m_signals, m_juggler, openStackedWindow},
      m_skills(UIOptions::SKILLS_CONFIG),
      m_matching(users, m_statsList.accessStats(GameOptions::STATS_ID_PLAYER_LEVEL), m_homeGlobals),
      m_hints(*this, stage),
      m_invitation(environment().socials().requests()),
      m_gifts(environment().socials().requests()),
      m_friends(users, environment().socials().requests()),
      m_remap(environment().remapper(), canvas),
      m_starterPack(environment().payments()),
      m_purchaseOffers(environment().payments(), environment().localData()),
      m_view(*this, canvas, stage) {
    environment().socials().requests().forgetRefreshTimes();
}

World::~World() {
    releaseRefs();
}

World* World::current() {
    return dynamic_cast<World*>(UIDispatcher::currentContext());
}

void World::init() {
    m_view.tournamentScreen().initUIElements();
    const auto luckyBoxElement = std::make_shared<LuckyBoxElement>();
    UIDispatcher::instance()->visualElements().attachElement(luckyBoxElement);
    m_luckyBox.setView(luckyBoxElement);
    m_matching.update();
}

void World::start(bool isIntroActive) {
    m_view.start();
    m_gifts.start(isIntroActive);
    m_remap.start();
    m_starterPack.start(isIntroActive);
    m_purchaseOffers.start();
}

void World::close() {
    m_hints.close();
    m_missionResult.close();
    m_view.close();
}

void World::tick() {
    m_juggler.tick();
    m_matching.tick();
    m_tournament.tick();
    m_luckyBox.tick();
    m_gifts.tick();
    m_view.tick();
}

// The home's state comes before all that shows goods, for it has their styles.
void World::applySharedConfig(const MsgConfig::SharedConfig& config) {
    m_gamec.applySharedConfig(config);
    m_homeGlobals.applySharedConfig(config);
    m_dailyBonus.applySharedConfig(config, m_homeGlobals.stylesLib());
    m_luckyBox.applySharedConfig(config);
    m_starterPack.applySharedConfig(config, m_homeGlobals.stylesLib());
    m_purchaseOffers.applySharedConfig(config, m_homeGlobals.stylesLib());
}

void World::applyModelUpdate(const ModelUpdateInfo& update) {
    update.apply();
    if (m_isTrackingRaid && m_raidGlobals.hasNothingToDo())
        leaveRaid(RaidCloseReason::NothingToDo);
}

void World::leaveRaid(RaidCloseReason reason) {
    m_isTrackingRaid = false;
    if (m_owner.hasRaid())
        m_owner.leaveRaid(reason);
}

void World::handlePaymentFinished(bool success) {
    openStackedWindow(success ? UIOptions::PAYMENT_SUCCESS_WINDOW : UIOptions::PAYMENT_ERROR_WINDOW);
}

NodeAnchorsGroup* World::anchorsGroup(std::string_view name) {
    if (name == "raidfield")
        return &m_view.raidField().anchorsGroup();
    return name == "homefield" ? &m_view.homeField().anchorsGroup() : nullptr;
}

} // namespace quintfell
