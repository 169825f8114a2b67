#pragma once

#include "core/events/flags.h"
#include "core/scripts/juggler.h"
#include "core/stats/game_stats.h"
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
#include "graphics/node_anchors.h"
#include "servermodel/config/gamec.h"
#include "ui/ui_context.h"
#include "world/hint/hints_manager.h"
#include "world/view.h"

namespace quintfell {

class Environment;
class UserDispatcher;
struct ModelUpdateInfo;

// What the world needs of the screen state that has made it.
class IWorldOwner {
public:
    virtual ~IWorldOwner() = default;

    virtual Environment& environment() = 0;
    virtual bool cheatsAllowed() const = 0;

    // One that is open, or is being opened; the server is asked to close it.
    virtual bool hasRaid() const = 0;
    virtual void leaveRaid(RaidCloseReason reason) = 0;
};

// All that belongs to one log-in: the state of the game, which agents fill and windows read, and the view that shows
// it. The services are members in the order in which they are made; each may use those before it.
class World final : public UIContext {
public:
    // The users and the owner outlive it.
    World(DisplayNode& canvas, Size stage, UserDispatcher& users, IWorldOwner& owner);
    ~World() override;

    // The world of the window manager; none on a screen without a game.
    static World* current();

    // Once there is a window manager.
    void init();

    // After the first list of items.
    void start(bool isIntroActive);

    // Ends all scripts. The owner then closes the window manager, and only then lets the world go.
    void close();

    void tick();
    void applySharedConfig(const MsgConfig::SharedConfig& config);
    void applyModelUpdate(const ModelUpdateInfo& update);
    void handlePaymentFinished(bool success);

    // A raid that is tracked is left as soon as an update leaves nothing to do in it.
    void startTrackingRaid() { m_isTrackingRaid = true; }
    void stopTrackingRaid() { m_isTrackingRaid = false; }
    void leaveRaid(RaidCloseReason reason);

    // When the player has less, a window says so.
    bool checkEnergy(int amount) const { return m_homeGlobals.checkEnergy(amount); }

    Environment& environment() { return m_owner.environment(); }
    UserDispatcher& users() { return m_users; }
    Gamec& gamec() { return m_gamec; }
    HomeGlobals& homeGlobals() { return m_homeGlobals; }
    RaidGlobals& raidGlobals() { return m_raidGlobals; }
    SkillList& skills() { return m_skills; }
    Journal& journal() { return m_journal; }
    Inventory& inventory() { return m_inventory; }
    GameProcessList& gameProcesses() { return m_gameProcesses; }
    BossInfo& boss() { return m_boss; }
    MissionResultManager& missionResult() { return m_missionResult; }
    TournamentManager& tournament() { return m_tournament; }
    MatchingController& matching() { return m_matching; }
    IntroManager& intro() { return m_intro; }
    HintsManager& hints() { return m_hints; }
    DailyBonusManager& dailyBonus() { return m_dailyBonus; }
    LuckyBoxManager& luckyBox() { return m_luckyBox; }
    InvitationManager& invitation() { return m_invitation; }
    GiftsManager& gifts() { return m_gifts; }
    FriendsManager& friends() { return m_friends; }
    BonusBoxesManager& bonusBoxes() { return m_bonusBoxes; }
    RemapManager& remap() { return m_remap; }
    StarterPackManager& starterPack() { return m_starterPack; }
    PurchaseOffersManager& purchaseOffers() { return m_purchaseOffers; }
    View& view() { return m_view; }

    Juggler& juggler() override { return m_juggler; }
    GameStatsList& statsList() override { return m_statsList; }
    NodeAnchors& anchors() override { return m_anchors; }
    NamedSignals& signals() override { return m_signals; }
    Flags& flags() override { return m_flags; }
    NodeAnchorsGroup* anchorsGroup(std::string_view name) override;
    std::string_view currentScreen() const override { return m_view.currentScreen(); }
    IObservable& screenChanged() override { return m_view.screenChanged(); }
    IntLock& screenTransitionLock() override { return m_view.screenTransitionLock(); }
    bool fullScreen() const override { return m_view.fullScreen(); }
    void toggleFullScreen() override {} // the device has no such switch
    bool cheatsAllowed() const override { return m_owner.cheatsAllowed(); }

private:
    UserDispatcher& m_users;
    IWorldOwner& m_owner;
    bool m_isTrackingRaid = false;

    Juggler m_juggler;
    GameStatsList m_statsList;
    NodeAnchors m_anchors;
    NamedSignals m_signals;
    Flags m_flags{m_signals};
    Gamec m_gamec;
    GameServices m_services;
    HomeGlobals m_homeGlobals{m_services};
    RaidGlobals m_raidGlobals{m_services};
    SkillList m_skills;
    Journal m_journal;
    Inventory m_inventory;
    GameProcessList m_gameProcesses;
    BossInfo m_boss{m_gameProcesses};
    MissionResultManager m_missionResult;
    TournamentManager m_tournament;
    MatchingController m_matching;
    IntroManager m_intro;
    HintsManager m_hints;
    DailyBonusManager m_dailyBonus;
    LuckyBoxManager m_luckyBox{m_homeGlobals, m_gameProcesses};
    InvitationManager m_invitation;
    GiftsManager m_gifts;
    FriendsManager m_friends;
    BonusBoxesManager m_bonusBoxes;
    RemapManager m_remap;
    StarterPackManager m_starterPack;
    PurchaseOffersManager m_purchaseOffers;
    View m_view;
};

} // namespace quintfell
