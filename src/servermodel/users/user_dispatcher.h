#pragma once

#include "core/events/signal.h"
#include "resources/loaded_config.h"
#include "servermodel/users/bots_config.h"
#include "servermodel/users/user_description.h"

#include <functional>
#include <map>
#include <string>
#include <vector>

namespace quintfell {

class LCRandom;

// The players that the client has heard of. Each has one description, which lives as long as the directory and is asked
// for when it is first needed. Bots are made up here and have ids of their own.
class UserDispatcher {
public:
    // Takes the player's own description as it came over the wire, each time it comes.
    using StoreMe = std::function<void(Value::Bytes encodedUserInfo)>;

    // The avatars are web addresses from the log-on.
    UserDispatcher(UserId myId, std::vector<std::string> botAvatars, StoreMe storeMe);

    UserDescription& me() { return m_users.at(m_myId); }
    UserDescription& touchUser(UserId id);

    // The level counts only the first time.
    UserDescription& touchBot(UserId botId, std::int32_t referenceLevel);

    // From 1 to 999.
    static UserId rollBotId(LCRandom& random);

    void applyUserInfo(const MsgClient::UserInfo& info);
    void applyFriendList(const MsgFriendsShared::ProtoFriendList& list);

    // In the server's order.
    const std::vector<Ref<UserDescription>>& friendList() const { return m_friendList; }
    IObservable& friendsChanged() { return m_friendsChanged; }

private:
    UserId m_myId;
    std::vector<std::string> m_botAvatars;
    StoreMe m_storeMe;
    std::map<UserId, UserDescription> m_users;
    std::map<UserId, UserDescription> m_bots;
    std::vector<Ref<UserDescription>> m_friendList;
    Signal m_friendsChanged;
    LoadedConfig<BotsConfig> m_botsConfig;
};

} // namespace quintfell
