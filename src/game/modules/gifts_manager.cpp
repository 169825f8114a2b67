/*
 * Keeps the boxes of gifts that wait for the player, and a short list of recipients to whom gifts
 * can be sent. Boxes come and go through addBox and removeBox, and their senders are remembered
 * until the next list of recipients, which puts them first. start leads either to the inbox or to
 * the window for sending. The latter may have to wait for a refresh of the recipients, and tick
 * ends that wait when the time is up.
 */
#include "game/modules/gifts_manager.h"

#include "core/collection/entry.h"
#include "core/logger/logger.h"
#include "environment/social/social_request_dispatcher.h"
#include "ui/state/ui_options.h"

#include <algorithm>

namespace quintfell {

GiftsManager::GiftsManager(SocialRequestDispatcher& requests, IGameWindows& windows)
    : m_requests(requests),
      m_windows(windows),
      m_listChanges(requests.listChanged(SocialRequestType::GIFT).addObserver([this] { updateGiftees(); })) {}

void GiftsManager::start(bool isIntroActive) {
    if (isIntroActive)
        return;
    // Must come before scheduleSendWindow, which asks whether a refresh is under way.
    if (m_requests.isAvailable())
        m_requests.touchRecipients(SocialRequestType::GIFT);
    if (m_gifts.empty())
        scheduleSendWindow();
    else
        m_windows.open(UIOptions::GIFTS_INBOX_WINDOW);
}

void GiftsManager::tick() {
    if (m_autoOpenSendTimer.finished())
        stopWaiting();
}

const GiftBox* GiftsManager::findGift(int row) const {
    return entry(m_gifts, row).get();
}

void GiftsManager::claimAll() {
    if (!m_guard.check())
        return;
    if (GiftController* controller = m_controller.objectOrNull())
        controller->claimAll();
    else
        Logger::warning("[GiftsManager][claimAll] no controller");
}

void GiftsManager::sendToSelectedGiftees() {
    if (m_guard.check())
        m_requests.send(SocialRequestType::GIFT, m_giftees.buildSelectedList());
}

void GiftsManager::scheduleSendWindow() {
    if (!m_requests.isAvailable())
        return;
    // Without a refresh the present list is used at once. Otherwise updateGiftees opens the
    // window, provided that the timer still runs when the list comes.
    if (!m_requests.isRefreshingRecipients(SocialRequestType::GIFT))
        return openSendWindow();
    m_autoOpenSendTimer.start(AUTO_OPEN_SEND_TIMEOUT);
    m_changed.dispatch();
}

void GiftsManager::addBox(GiftBox& box) {
    m_guard.reset();
    m_priorityGiftees.insert(box.sender());
    m_gifts.push_back(share(box));
    m_scroll.setLength(static_cast<int>(m_gifts.size()));
}

void GiftsManager::removeBox(GiftBox& box) {
    m_guard.reset();
    if (std::erase(m_gifts, share(box)) == 0)
        return Logger::warning("[GiftsManager][removeBox] unknown box");
    m_scroll.setLength(static_cast<int>(m_gifts.size()));
}

void GiftsManager::updateGiftees() {
    const Recipients* known = m_requests.findRecipients(SocialRequestType::GIFT);
    Recipients giftees = known ? *known : Recipients();
    // The senders must be moved to the front before the list is cut, or those far down would be
    // lost. Of 20 recipients with senders at 3 and 15, these two come first and the first six
    // others follow.
    std::stable_partition(giftees.begin(), giftees.end(), [this](const RecipientPtr& recipient) {
        return recipient->gameId && m_priorityGiftees.contains(*recipient->gameId);
    });
    giftees.resize(std::min(giftees.size(), GIFTEES_MAX));
    m_priorityGiftees.clear();
    m_giftees.updateAndSelectAll(std::move(giftees));
    // m_giftees must be up to date by now, because openSendWindow does nothing if it is empty. The
    // wait ends in either case.
    if (isSendWindowScheduled()) {
        openSendWindow();
        stopWaiting();
    }
}

void GiftsManager::openSendWindow() {
    if (m_giftees.nonEmpty())
        m_windows.open(UIOptions::GIFTS_SEND_WINDOW);
}

void GiftsManager::stopWaiting() {
    m_autoOpenSendTimer.stop();
    m_changed.dispatch();
}

} // namespace quintfell
