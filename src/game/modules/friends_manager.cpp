#include "game/modules/friends_manager.h"

#include "core/collection/entry.h"
#include "core/logger/logger.h"
#include "core/text/concat.h"
#include "environment/social/social_request_dispatcher.h"
#include "servermodel/users/user_dispatcher.h"

#include <algorithm>

namespace quintfell {

static bool ranksBefore(const Ref<UserDescription>& one, const Ref<UserDescription>& other) {
    return one->level() != other->level() ? one->level() > other->level() : one->id() < other->id();
}

FriendsManager::FriendsManager(UserDispatcher& users, SocialRequestDispatcher& requests)
    : m_users(users), m_requests(requests) {
    m_scroll.setLength(static_cast<int>(users.friendList().size()));
    m_subscriptions.push_back(users.friendsChanged().addObserver([this] { buildList(); }));
    m_subscriptions.push_back(users.me().changed().addObserver([this] { buildList(); })); // the level gives the place
    m_subscriptions.push_back(requests.listChanged(SocialRequestType::GIFT).addObserver([this] { updateGiftees(); }));
    m_subscriptions.push_back(
        requests.pendingsChanged(SocialRequestType::GIFT).addObserver([this] { m_changed.dispatch(); }));
    buildList();
}

void FriendsManager::prepare() {
    m_requests.touchRecipients(SocialRequestType::GIFT);
}

UserDescription* FriendsManager::findFriend(int row) const {
    return entry(m_friendDescs, row).get();
}

bool FriendsManager::canSendGift(int row) const {
    const RecipientPtr giftee = findGiftee(row);
    return giftee && !m_requests.recipientIsPending(SocialRequestType::GIFT, giftee);
}

void FriendsManager::sendGift(int row) {
    if (!m_guard.check())
        return;
    if (const RecipientPtr giftee = findGiftee(row))
        m_requests.send(SocialRequestType::GIFT, {giftee});
    else
        Logger::warning(concat("[FriendsManager][sendGift] recipient not found: ", row));
}

void FriendsManager::buildList() {
    m_pendingFriends.clear();
    for (const Ref<UserDescription>& user : m_users.friendList())
        if (!user->available())
            m_pendingFriends.push_back(user->changed().addObserver([this] { onPendingFriendChanged(); }));
    m_pendingCounter = static_cast<int>(m_pendingFriends.size());
    if (m_pendingCounter > 0)
        return;

    m_friendDescs = m_users.friendList();
    m_friendDescs.emplace_back(&m_users.me());
    std::ranges::sort(m_friendDescs, ranksBefore);
    m_scroll.setLength(static_cast<int>(m_friendDescs.size()));
    m_changed.dispatch();
}

void FriendsManager::onPendingFriendChanged() {
    if (--m_pendingCounter <= 0)
        buildList();
}

void FriendsManager::updateGiftees() {
    m_guard.reset();
    m_gifteesIndex.clear();
    if (const Recipients* recipients = m_requests.findRecipients(SocialRequestType::GIFT))
        for (const RecipientPtr& recipient : *recipients)
            if (recipient->gameId)
                m_gifteesIndex[*recipient->gameId] = recipient;
    m_changed.dispatch();
}

RecipientPtr FriendsManager::findGiftee(int row) const {
    const UserDescription* user = findFriend(row);
    const auto found = user ? m_gifteesIndex.find(user->id()) : m_gifteesIndex.end();
    return found == m_gifteesIndex.end() ? nullptr : found->second;
}

} // namespace quintfell
