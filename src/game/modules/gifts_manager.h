#pragma once

#include "core/collection/quasi_singleton.h"
#include "environment/social/social_request_selection.h"
#include "game/game_services.h"
#include "servermodel/modules/gifts.h"
#include "ui/state/list_scroll_state.h"

#include <memory>
#include <set>
#include <vector>

namespace quintfell {

class SocialRequestDispatcher;

// The gifts that wait for the player, and a few friends to whom the player could send some. Friends who have just sent
// a gift come first.
class GiftsManager {
public:
    static constexpr std::size_t GIFTEES_MAX = 8;
    static constexpr std::int64_t AUTO_OPEN_SEND_TIMEOUT = 3000;

    // The arguments must outlive the manager.
    GiftsManager(SocialRequestDispatcher& requests, IGameWindows& windows);

    // Opens the inbox if there are gifts, or else the window for sending some. Does nothing during the intro.
    void start(bool isIntroActive);
    void tick();

    IObservable& changed() { return m_changed; }

    // Its length is the number of gifts. changed() doesn't fire when a gift is added or removed, so observe this.
    ListScrollState& scroll() { return m_scroll; }
    const GiftBox* findGift(int row) const;
    void claimAll();

    SocialRequestSelection& giftees() { return m_giftees; }
    void sendToSelectedGiftees();

    // Opens the window for sending gifts, now or when the list of friends has arrived. Doesn't open it if that takes
    // too long or if no friend can get a gift.
    void scheduleSendWindow();
    bool isSendWindowScheduled() const { return m_autoOpenSendTimer.busy(); }

    void addBox(GiftBox& box);
    void removeBox(GiftBox& box);
    void addController(GiftController& controller) { m_controller.updateObject(&controller); }
    void removeController(GiftController& controller) { m_controller.removeObject(&controller); }

private:
    void updateGiftees();
    void openSendWindow();
    void stopWaiting();

    SocialRequestDispatcher& m_requests;
    IGameWindows& m_windows;
    QuasiSingleton<GiftController> m_controller{"GiftsManager.controller", true};
    std::vector<std::shared_ptr<GiftBox>> m_gifts;
    Signal m_changed;
    ListScrollState m_scroll;
    std::set<UserId> m_priorityGiftees; // friends who have sent a gift since the last list of friends
    SocialRequestSelection m_giftees;
    ActionGuard m_guard;
    RealTimer m_autoOpenSendTimer;
    Subscription m_listChanges;
};

} // namespace quintfell
