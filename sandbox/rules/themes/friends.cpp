// Some of the neighbours are every player's friends.

#include "protocol/MsgFriendsShared.pb.h"
#include "sandbox/rules/neighbours.h"
#include "sandbox/rules/rule_book.h"
#include "sandbox/rules/themes/themes.h"

namespace quintfell::rules {

void addFriends(RuleBook& book) {
    // The list comes from the neighbours and doesn't depend on the player. It is built at each
    // login, and sent even if no neighbour is a friend.
    book.logIn.emplace_back([](Turn& turn) {
        MsgFriendsShared::ProtoFriendList friends;
        for (const Neighbour& neighbour : neighbours())
            if (neighbour.isFriend)
                friends.add_friend_id(neighbour.id);
        turn.send(friends);
    });
}

} // namespace quintfell::rules
