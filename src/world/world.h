#pragma once

#include "core/events/flags.h"
#include "core/scripts/juggler.h"
#include "core/stats/game_stats.h"
#include "game/game_services.h"
#include "graphics/node_anchors.h"
#include "protocol/messages.h"
#include "protocol/raid_numbers.h"
#include "ui/ui_context.h"

#include <memory>
#include <string_view>

namespace quintfell {

class BonusBoxesManager;
class BossInfo;
class DailyBonusManager;
class Environment;
class FriendsManager;
class GameProcessList;
class Gamec;
class GiftsManager;
class HintsManager;
class HomeGlobals;
class IntroManager;
class Inventory;
class InvitationManager;
class Journal;
class LuckyBoxManager;
class MatchingController;
class MissionResultManager;
class PurchaseOffersManager;
class RaidGlobals;
class RemapManager;
class SkillList;
class StarterPackManager;
class TournamentManager;
class UserDispatcher;
class View;
struct ModelUpdateInfo;
struct PaymentProduct;

// What the world needs from the screen state that made it.
class IWorldOwner {
public:
    virtual ~IWorldOwner() = default;

    virtual Environment& environment() = 0;
    virtual bool cheatsAllowed() const = 0;

    // True while a raid is open or being opened.
    virtual bool hasRaid() const = 0;
    // Asks the server to close the raid.
    virtual void leaveRaid(RaidCloseReason reason) = 0;
};

// The game of one log-in: its state, which agents fill and windows read, and the view that shows it. The server's items
// belong to the ServerModel. The services are made in the order of the members, and each may use those before it. Each
// is allocated on its own, so that a change to one recompiles only the files that use it.
class World final : public UIContext {
public:
    // The canvas, the users and the owner must outlive the world.
    World(DisplayNode& canvas, Size stage, UserDispatcher& users, IWorldOwner& owner);
    ~World() override;

    // Returns the window manager's world, or null on a screen without a game.
    static World* current();

    // Prepares the parts that need the window manager, which must exist by now.
    void init();

    // Shows the first screen and starts the services. Call this after the first list of items.
    void start(bool isIntroActive);

    // Ends the hints, and those of the world's scripts that may wait for a window. The owner must then close the window
    // manager before it destroys the world.
    void close();

    void tick();
    void applySharedConfig(const MsgConfig::SharedConfig& config);
    void applyModelUpdate(const ModelUpdateInfo& update);
    void handlePaymentInitiated() {} // the store itself shows that a payment is running
    void handlePaymentFinished(bool success, const PaymentProduct& product);

    // While the raid is tracked, it is left as soon as an update leaves nothing to do in it.
    void startTrackingRaid() { m_isTrackingRaid = true; }
    void stopTrackingRaid() { m_isTrackingRaid = false; }
    void leaveRaid(RaidCloseReason reason);

    // Returns whether the player has this much energy. If not, a window says so.
    bool checkEnergy(int amount) const;

    Environment& environment() { return m_owner.environment(); }
    UserDispatcher& users() { return m_users; }
    Gamec& gamec() { return *m_gamec; }
    HomeGlobals& homeGlobals() { return *m_homeGlobals; }
    RaidGlobals& raidGlobals() { return *m_raidGlobals; }
    SkillList& skills() { return *m_skills; }
    Journal& journal() { return *m_journal; }
    Inventory& inventory() { return *m_inventory; }
    GameProcessList& gameProcesses() { return *m_gameProcesses; }
    BossInfo& boss() { return *m_boss; }
    MissionResultManager& missionResult() { return *m_missionResult; }
    TournamentManager& tournament() { return *m_tournament; }
    MatchingController& matching() { return *m_matching; }
    IntroManager& intro() { return *m_intro; }
    HintsManager& hints() { return *m_hints; }
    DailyBonusManager& dailyBonus() { return *m_dailyBonus; }
    LuckyBoxManager& luckyBox() { return *m_luckyBox; }
    InvitationManager& invitation() { return *m_invitation; }
    GiftsManager& gifts() { return *m_gifts; }
    FriendsManager& friends() { return *m_friends; }
    BonusBoxesManager& bonusBoxes() { return *m_bonusBoxes; }
    RemapManager& remap() { return *m_remap; }
    StarterPackManager& starterPack() { return *m_starterPack; }
    PurchaseOffersManager& purchaseOffers() { return *m_purchaseOffers; }
    View& view() { return *m_view; }

    Juggler& juggler() override { return m_juggler; }
    GameStatsList& statsList() override { return m_statsList; }
    NodeAnchors& anchors() override { return m_anchors; }
    NamedSignals& signals() override { return m_signals; }
    Flags& flags() override { return m_flags; }
    NodeAnchorsGroup* anchorsGroup(std::string_view name) override;
    std::string_view currentScreen() const override;
    IObservable& screenChanged() override;
    IntLock& screenTransitionLock() override;
    bool fullScreen() const override;
    void toggleFullScreen() override {} // the device can't switch it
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
    const std::unique_ptr<Gamec> m_gamec;
    const std::unique_ptr<IGameWindows> m_windows;
    GameServices m_services;
    const std::unique_ptr<HomeGlobals> m_homeGlobals;
    const std::unique_ptr<RaidGlobals> m_raidGlobals;
    const std::unique_ptr<SkillList> m_skills;
    const std::unique_ptr<Journal> m_journal;
    const std::unique_ptr<Inventory> m_inventory;
    const std::unique_ptr<GameProcessList> m_gameProcesses;
    const std::unique_ptr<BossInfo> m_boss;
    const std::unique_ptr<MissionResultManager> m_missionResult;
    const std::unique_ptr<TournamentManager> m_tournament;
    const std::unique_ptr<MatchingController> m_matching;
    const std::unique_ptr<IntroManager> m_intro;
    const std::unique_ptr<HintsManager> m_hints;
    const std::unique_ptr<DailyBonusManager> m_dailyBonus;
    const std::unique_ptr<LuckyBoxManager> m_luckyBox;
    const std::unique_ptr<InvitationManager> m_invitation;
    const std::unique_ptr<GiftsManager> m_gifts;
    const std::unique_ptr<FriendsManager> m_friends;
    const std::unique_ptr<BonusBoxesManager> m_bonusBoxes;
    const std::unique_ptr<RemapManager> m_remap;
    const std::unique_ptr<StarterPackManager> m_starterPack;
    const std::unique_ptr<PurchaseOffersManager> m_purchaseOffers;
    const std::unique_ptr<View> m_view;
};

} // namespace quintfell
