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

// The directory of all players that the client knows. Each has one description, which lives as long as the directory.
// The server is asked for it when it is first needed. The directory also makes up bots, which have their own ids.
class UserDispatcher {
public:
    // Stores the player's own description. Called with the encoded message each time it arrives.
    using StoreMe = std::function<void(Value::Bytes encodedUserInfo)>;

    // The avatars are web addresses, which come from the log-on.
    UserDispatcher(UserId myId, std::vector<std::string> botAvatars, StoreMe storeMe);

    UserDescription& me() { return m_users.at(m_myId); }
    UserDescription& touchUser(UserId id);

    // Returns the bot with this id. The level is only used when the bot is made.
    UserDescription& touchBot(UserId botId, std::int32_t referenceLevel);

    // Returns an id from 1 to 999.
    static UserId rollBotId(LCRandom& random);

    void applyUserInfo(const MsgClient::UserInfo& info);
    void applyFriendList(const MsgFriendsShared::ProtoFriendList& list);

    // The friends in the order of the server.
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
