#include "world/world.h"

#include "core/math/numbers.h"
#include "environment/environment.h"
#include "environment/shop/payment_product.h"
#include "environment/social/socials.h"
#include "game/game_process_list.h"
#include "game/home/home_globals.h"
#include "game/home/skill_list.h"
#include "game/intro_manager.h"
#include "game/inventory.h"
#include "game/map/boss_info.h"
#include "game/map/matching_controller.h"
#include "game/modules/bonus_boxes_manager.h"
#include "game/modules/daily_bonus_manager.h"
#include "game/modules/friends_manager.h"
#include "game/modules/gifts_manager.h"
#include "game/modules/invitation_manager.h"
#include "game/modules/lucky_box_manager.h"
#include "game/modules/purchase_offers_manager.h"
#include "game/modules/remap_manager.h"
#include "game/modules/starter_pack_manager.h"
#include "game/raid/journal.h"
#include "game/raid/raid_globals.h"
#include "game/results/mission_result_manager.h"
#include "game/tournament/tournament_manager.h"
#include "servermodel/config/game_options.h"
#include "servermodel/config/gamec.h"
#include "servermodel/model_update_info.h"
#include "ui/state/ui_options.h"
#include "ui/window/ui_dispatcher.h"
#include "ui/window/ui_window.h"
#include "world/hint/hints_manager.h"
#include "world/home/home_field.h"
#include "world/modules/lucky_box_element.h"
#include "world/raid/raid_field.h"
#include "world/tournament/tournament_screen.h"
#include "world/view.h"

namespace quintfell {

namespace {

// Opens windows for the services of the game. Between two screen states there is no window manager, and open() does
// nothing.
class WorldWindows final : public IGameWindows {
public:
    // The canvas holds everything that the player sees.
    explicit WorldWindows(DisplayNode& canvas) : m_canvas(canvas) {}

    void open(std::string_view id, std::function<void()> onClose, const Archive& context) override {
        if (UIDispatcher* windows = UIDispatcher::instance())
            windows->openWindow(id, std::move(onClose), context);
    }

    std::function<void()> openOverAll(std::string_view id) override {
        const Ref<UIWindow> window = UIDispatcher::instance()->createWindow(id, {.node = m_canvas});
        return [window] {
            if (window)
                window->requestClose();
        };
    }

private:
    DisplayNode& m_canvas;
};

} // namespace

World::World(DisplayNode& canvas, Size stage, UserDispatcher& users, IWorldOwner& owner)
    : m_users(users),
      m_owner(owner),
      m_gamec(std::make_unique<Gamec>()),
      m_windows(std::make_unique<WorldWindows>(canvas)),
      m_services{.gamec = *m_gamec,
                 .stats = m_statsList,
                 .signals = m_signals,
                 .juggler = m_juggler,
                 .windows = *m_windows,
                 .leaveRaid = [this](RaidCloseReason reason) { leaveRaid(reason); }},
      m_homeGlobals(std::make_unique<HomeGlobals>(m_services)),
      m_raidGlobals(std::make_unique<RaidGlobals>(m_services)),
      m_skills(std::make_unique<SkillList>(UIOptions::SKILLS_CONFIG)),
      m_journal(std::make_unique<Journal>()),
      m_inventory(std::make_unique<Inventory>()),
      m_gameProcesses(std::make_unique<GameProcessList>()),
      m_boss(std::make_unique<BossInfo>(*m_gameProcesses)),
      m_missionResult(std::make_unique<MissionResultManager>()),
      m_tournament(std::make_unique<TournamentManager>()),
      m_matching(std::make_unique<MatchingController>(
          users, m_statsList.accessStats(GameOptions::STATS_ID_PLAYER_LEVEL), *m_homeGlobals)),
      m_intro(std::make_unique<IntroManager>()),
      m_hints(std::make_unique<HintsManager>(*this, stage)),
      m_dailyBonus(std::make_unique<DailyBonusManager>()),
      m_luckyBox(std::make_unique<LuckyBoxManager>(*m_homeGlobals, *m_gameProcesses)),
      m_invitation(std::make_unique<InvitationManager>(environment().socials().requests())),
      m_gifts(std::make_unique<GiftsManager>(environment().socials().requests(), *m_windows)),
      m_friends(std::make_unique<FriendsManager>(users, environment().socials().requests())),
      m_bonusBoxes(std::make_unique<BonusBoxesManager>(*m_windows)),
      m_remap(std::make_unique<RemapManager>(environment().remapper(), *m_windows)),
      m_starterPack(std::make_unique<StarterPackManager>(environment().payments())),
      m_purchaseOffers(
          std::make_unique<PurchaseOffersManager>(environment().payments(), environment().localData(), *m_windows)),
      m_view(std::make_unique<View>(*this, canvas, stage)) {
    environment().socials().requests().forgetAccount();
}

World::~World() {
    releaseRefs();
}

World* World::current() {
    return dynamic_cast<World*>(UIDispatcher::currentContext());
}

void World::init() {
    m_view->tournamentScreen().initUIElements();
    const auto luckyBoxElement = std::make_shared<LuckyBoxElement>();
    UIDispatcher::instance()->visualElements().attachElement(luckyBoxElement);
    m_luckyBox->setView(luckyBoxElement);
    m_matching->update();
}

void World::start(bool isIntroActive) {
    m_view->start();
    m_gifts->start(isIntroActive);
    m_remap->start();
    m_starterPack->start(isIntroActive);
    m_purchaseOffers->start();
}

void World::close() {
    m_hints->close();
    m_missionResult->close();
    m_view->close();
}

void World::tick() {
    m_juggler.tick();
    m_matching->tick();
    m_tournament->tick();
    m_luckyBox->tick();
    m_gifts->tick();
    m_view->tick();
}

// The home's state is updated before the services that show goods, because it holds the styles of the goods.
void World::applySharedConfig(const MsgConfig::SharedConfig& config) {
    m_gamec->applySharedConfig(config);
    m_homeGlobals->applySharedConfig(config);
    m_dailyBonus->applySharedConfig(config, m_homeGlobals->stylesLib());
    m_luckyBox->applySharedConfig(config);
    m_starterPack->applySharedConfig(config, m_homeGlobals->stylesLib());
    m_purchaseOffers->applySharedConfig(config, m_homeGlobals->stylesLib());
}

void World::applyModelUpdate(const ModelUpdateInfo& update) {
    update.apply();
    if (m_isTrackingRaid && m_raidGlobals->hasNothingToDo())
        leaveRaid(RaidCloseReason::NothingToDo);
}

void World::leaveRaid(RaidCloseReason reason) {
    m_isTrackingRaid = false;
    if (m_owner.hasRaid())
        m_owner.leaveRaid(reason);
}

bool World::checkEnergy(int amount) const {
    return m_homeGlobals->checkEnergy(amount);
}

// Opens the window for the result of a payment. The window gets the number of coins that a plain pack has brought, and
// 0 for other packs: they hold more than coins, or have a bonus that comes later.
void World::handlePaymentFinished(bool success, const PaymentProduct& product) {
    const PaymentProductContent* coins =
        product.group == PaymentProduct::GROUP_COINS ? product.firstContentOrNull() : nullptr;
    m_windows->open(success ? UIOptions::PAYMENT_SUCCESS_WINDOW : UIOptions::PAYMENT_ERROR_WINDOW, {},
                    Archive().with("^coins", coins ? wrappedSum(coins->baseNum, coins->extraNum) : 0));
}

NodeAnchorsGroup* World::anchorsGroup(std::string_view name) {
    if (name == "raidfield")
        return &m_view->raidField().anchorsGroup();
    return name == "homefield" ? &m_view->homeField().anchorsGroup() : nullptr;
}

std::string_view World::currentScreen() const {
    return m_view->currentScreen();
}

IObservable& World::screenChanged() {
    return m_view->screenChanged();
}

IntLock& World::screenTransitionLock() {
    return m_view->screenTransitionLock();
}

bool World::fullScreen() const {
    return m_view->fullScreen();
}

} // namespace quintfell
