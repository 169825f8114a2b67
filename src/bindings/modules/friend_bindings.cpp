/*
 * Feeds the scrolling list of friends and lets the player send gifts from it. Each item turns its
 * place on the screen into a row of the list through the shared scroll state, and the link and the
 * action then use that row to address the friend.
 */
#include "bindings/modules/module_bindings.h"
#include "bindings/query.h"
#include "core/events/subscription.h"
#include "game/modules/friends_manager.h"
#include "servermodel/users/user_description.h"
#include "ui/scroll/scroll_helper.h"

namespace quintfell {

namespace {

// The row depends on the scroll position, so it must be computed anew for each query and not kept.
int rowOfFriend(const Query& q) {
    return q.rowIn(q.world().friends().scroll());
}

// Scrolling can put another friend into the same item, so the index is watched as well as the
// list.
const LinkType<UserDescription*, Query> UILinkFriend{
    .name = "link/friend",
    .logName = "UILinkFriend",
    .watch = [](Query& q) { q.watch(q.world().friends().changed(), q.world().friends().scroll().indexChanged()); },
    .subject = [](const Query& q) { return q.world().friends().findFriend(rowOfFriend(q)); },
    .words{
        {"user", [](auto& user, Query& q) { q.push(Value::live(user)); }},
        {"canSendGift", [](auto&, Query& q) { q.vote(q.world().friends().canSendGift(rowOfFriend(q))); }},
    },
};

// Works on the friend in one row, while "action/friends" below concerns the list as a whole.
const ActionType<void, Query> UIActionFriend{
    .name = "action/friend",
    .logName = "UIActionFriend",
    .words{
        {"sendGift", [](const Query& q) { q.world().friends().sendGift(rowOfFriend(q)); }},
    },
};

const ActionType<void, Query> UIActionFriends{
    .name = "action/friends",
    .logName = "UIActionFriends",
    .words{
        {"prepare", [](const Query& q) { q.world().friends().prepare(); }},
    },
};

} // namespace

void registerFriendBindings(TypeFactory& factory) {
    registerTables(factory, UILinkFriend, UIActionFriend, UIActionFriends);
    // The return type is spelled out because a plain lambda would return a copy, and scrolling
    // that copy would not move the rows that rowOfFriend reads.
    const auto scroll = [](const Query& q) -> ListScrollState& { return q.world().friends().scroll(); };
    SourceListScrollState::registerType<Query>(factory, "scroll/friends", scroll);
}

} // namespace quintfell
