/*
 * Flattens the web service's nested user record into plain fields, converting each value with a
 * helper. The identifier stands at the top level, the other values under "profile".
 */
#include "environment/logon/environment_user_info.h"

#include "core/text/player_name.h"
#include "core/text/user_id.h"
#include "environment/web/reply_values.h"

namespace quintfell {

EnvironmentUserInfo::EnvironmentUserInfo(const Value& user)
    : id(userIdFromHex(textIn(user["idHex"]))),
      avatar(textIn(user.at("profile.avatar"))),
      name(nameWithinBounds(textIn(user.at("profile.name")))),
      level(integerIn(user.at("profile.additional.level"))),
      fish(integerIn(user.at("profile.additional.fish"))),
      coins(integerIn(user.at("profile.additional.coins"))) {}

} // namespace quintfell
