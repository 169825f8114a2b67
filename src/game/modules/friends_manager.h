#pragma once

#include "core/observable/action_guard.h"
#include "environment/social/social_request_recipient.h"
#include "servermodel/users/user_description.h"
#include "ui/state/list_scroll_state.h"

#include <map>
#include <vector>

namespace quintfell {

class SocialRequestDispatcher;
class UserDispatcher;

// The player and all friends who play the game, sorted by level, the highest first. It also knows which friends can get
// a gift. A new list is shown only when the server has sent the information about every friend in it.
class FriendsManager {
public:
    // The arguments must outlive the manager.
    FriendsManager(UserDispatcher& users, SocialRequestDispatcher& requests);

    ListScrollState& scroll() { return m_scroll; }
    IObservable& changed() { return m_changed; }

    // Asks which friends can get a gift, unless that has been done recently.
    void prepare();

    UserDescription* findFriend(int row) const;
    bool canSendGift(int row) const;
    void sendGift(int row);

private:
    void buildList();
    void onPendingFriendChanged();
    void updateGiftees();
    RecipientPtr findGiftee(int row) const;

    UserDispatcher& m_users;
    SocialRequestDispatcher& m_requests;
    int m_pendingCounter = 0;
    std::vector<Ref<UserDescription>> m_friendDescs;
    std::map<UserId, RecipientPtr> m_gifteesIndex;
    ListScrollState m_scroll;
    Signal m_changed;
    ActionGuard m_guard;
    std::vector<Subscription> m_pendingFriends;
    std::vector<Subscription> m_subscriptions;
};

} // namespace quintfell
