/*
 * Keeps players and bots in separate maps, so a bot may have the same id as a player. touchUser()
 * returns a description at once, still empty if it is new, and applyUserInfo() later fills the
 * same object, whose observers are then told. References stay valid while the maps grow, because a
 * std::map doesn't move its elements.
 */
#include "servermodel/users/user_dispatcher.h"

#include "core/logger/logger.h"
#include "core/random/random.h"
#include "network/network_events.h"
#include "protocol/MsgClient.pb.h"
#include "protocol/MsgFriendsShared.pb.h"
#include "protocol/message_coding.h"
#include "servermodel/config/game_options.h"

namespace quintfell {

namespace {

void requestUserInfo(UserId id) {
    // touchUser() still returns a description for id 0, but no request goes out for it.
    if (id == 0) {
        Logger::error("[UserDispatcher][requestUserInfo] zero user id");
        return;
    }
    MsgClient::RequestUserInfo request;
    request.set_whom(id);
    postEvent<EvSendNetworkMessage>(std::move(request));
}

} // namespace

UserDispatcher::UserDispatcher(UserId myId, std::vector<std::string> botAvatars, StoreMe storeMe)
    : m_myId(myId),
      m_botAvatars(std::move(botAvatars)),
      m_storeMe(std::move(storeMe)),
      m_botsConfig(GameOptions::USER_DISPATCHER_CONFIG) {
    // This entry must exist before me() is called, because at() throws for a missing key.
    m_users.try_emplace(myId, myId, UserDescription::Kind::ME);
    requestUserInfo(myId);
}

UserDescription& UserDispatcher::touchUser(UserId id) {
    const auto [place, isNew] = m_users.try_emplace(id, id, UserDescription::Kind::OTHER);
    // Only the first call for an id sends a request. Later calls return the same description,
    // whether or not the answer has come.
    if (isNew)
        requestUserInfo(id);
    return place->second;
}

UserDescription& UserDispatcher::touchBot(UserId botId, std::int32_t referenceLevel) {
    const auto [place, isNew] = m_bots.try_emplace(botId, botId, UserDescription::Kind::BOT);
    UserDescription& bot = place->second;
    // A bot is filled at once, without the server. If it was made for level 10, a later call with
    // level 30 returns it unchanged.
    if (isNew)
        bot.updateFromUserInfo(m_botsConfig->generate(bot.baseSeed(), referenceLevel, m_botAvatars));
    return bot;
}

UserId UserDispatcher::rollBotId(LCRandom& random) {
    // Two rolls can give the same id, and touchBot() then returns the same bot.
    return random.range32(1, 1000);
}

void UserDispatcher::applyUserInfo(const MsgClient::UserInfo& info) {
    const UserId id = info.user_id();
    if (id == m_myId) {
        const std::string encoded = encodeMessage(info);
        m_storeMe({encoded.begin(), encoded.end()});
    }
    // The information may be about a player whom nobody has touched, who then gets an entry
    // without a request. The player's own entry keeps the kind ME, because try_emplace() leaves
    // existing entries alone.
    m_users.try_emplace(id, id, UserDescription::Kind::OTHER).first->second.updateFromUserInfo(info);
}

void UserDispatcher::applyFriendList(const MsgFriendsShared::ProtoFriendList& list) {
    m_friendList.clear();
    for (const UserId id : list.friend_id())
        m_friendList.emplace_back(touchUser(id));
    // Dispatched once, when the list is complete. New friends in it may still lack their names.
    m_friendsChanged.dispatch();
}

} // namespace quintfell
