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

// The gifts that wait for the player, and a few friends to send some to: first those who have just sent one.
class GiftsManager {
public:
    static constexpr std::size_t GIFTEES_MAX = 8;
    static constexpr std::int64_t AUTO_OPEN_SEND_TIMEOUT = 3000;

    // Both outlive it.
    GiftsManager(SocialRequestDispatcher& requests, IGameWindows& windows);

    // Opens the inbox when gifts wait, and otherwise offers to send some.
    void start(bool isIntroActive);
    void tick();

    IObservable& changed() { return m_changed; }

    // Its change of length is all that tells of a box that came or went.
    ListScrollState& scroll() { return m_scroll; }
    const GiftBox* findGift(int row) const;
    void claimAll();

    SocialRequestSelection& giftees() { return m_giftees; }
    void sendToSelectedGiftees();

    // Opens it now, or when the friends are known if that is soon. Without anybody to send to, it stays shut.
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
    std::set<UserId> m_priorityGiftees; // the senders since the last list of friends
    SocialRequestSelection m_giftees;
    ActionGuard m_guard;
    RealTimer m_autoOpenSendTimer;
    Subscription m_listChanges;
};

} // namespace quintfell
