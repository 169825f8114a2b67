/*
 * Puts sample data into the running world. runDebugMock() looks up its argument in a table of
 * functions, and the chosen one passes its data to the world's own managers or, for gifts, posts
 * console commands. The mocks for the journal, friends and gifts share one set of made-up players,
 * which ensureMockUsers() enters under the same ids on each run.
 */
#include "app/tools/debug_mocks.h"

#include "core/console/console_events.h"
#include "core/math/numbers.h"
#include "core/random/random.h"
#include "core/text/concat.h"
#include "core/text/joined.h"
#include "environment/environment.h"
#include "game/home/home_globals.h"
#include "game/home/merge_info.h"
#include "game/raid/journal.h"
#include "game/tournament/tournament_manager.h"
#include "protocol/MsgClient.pb.h"
#include "protocol/MsgFriendsShared.pb.h"
#include "servermodel/home/home_cat.h"
#include "servermodel/users/user_dispatcher.h"
#include "world/world.h"

namespace quintfell {

// This is both the size of PLAYERS and the last id in the loops below, so it has to grow with the
// table.
static constexpr UserId MOCK_USERS_NUM = 7;

// Makes up the players 1 to 7, with the avatars of bots.
static void ensureMockUsers(World& world) {
    static constexpr std::pair<const char*, int> PLAYERS[MOCK_USERS_NUM]{
        {"Abby Thornfield", 3}, {"Ben Appleyard", 4},  {"Cora Whitlow", 1},    {"Dan Fairweather", 3},
        {"Elsie Brook", 3},     {"Finn Hollowell", 3}, {"Greta Lindqvist", 3},
    };
    const std::vector<std::string>& avatars = world.environment().botAvatars();
    UserId id = 0;
    for (const auto& [name, level] : PLAYERS) {
        MsgClient::UserInfo info;
        // The id is raised before its first use, so the players get 1 to 7 and none gets 0.
        info.set_user_id(++id);
        info.set_name(name);
        // The remainder deals the avatars out in turn: with 3 avatars, player 4 gets index 1. The
        // empty list has to be caught first, because a remainder by 0 is undefined.
        info.set_avatar(avatars.empty() ? "" : avatars[id % avatars.size()]);
        const auto add = [&info](const char* key, std::int32_t num) {
            MsgShared::Variant& entry = *info.add_additional();
            entry.set_id(key);
            entry.add_num(num);
        };
        add("level", level);
        add("tournamentIndex", world.tournament().lastKnownIndex());
        add("tournamentPoints", toInt32(RandomUtils::numberRange(0, 100'000)));
        world.users().applyUserInfo(info);
    }
}

static void addJournalMocks(World& world) {
    const auto bang = [] { Logger::warning("BANG!"); };
    // The first value of the entries runs from 1 to 7, like the ids of the players made up below.
    world.journal().debug_addEntries({
        {1, 14472336e5, true, true, bang},
        {2, 14470608e5, true, false, bang},
        {3, 14461104e5, false, true, bang},
        {4, 14445552e5, true, true, bang},
        {5, 14472336e5, true, false, bang},
        {6, 14470608e5, true, true, bang},
        {7, 14461104e5, false, true, bang},
    });
    ensureMockUsers(world);
}

static void mockMerge(World& world) {
    MergeInfo& merge = world.homeGlobals().merge();
    // Makes the second cat the first choice. Without a second cat, nothing changes.
    if (HomeCat* second = merge.secondCatOrNull())
        merge.selectFirstCat(*second);
}

static void mockFriends(World& world) {
    ensureMockUsers(world);
    MsgFriendsShared::ProtoFriendList list;
    for (UserId id = 1; id <= MOCK_USERS_NUM; ++id)
        list.add_friend_id(id);
    world.users().applyFriendList(list);
}

static void mockGifts(World& world) {
    ensureMockUsers(world);
    // Takes the same way as a typed command: for "cheat giftController 3", sendCheat() in the
    // gameplay commands sends this item type with 3 as its number. So those commands must be
    // listening.
    for (UserId id = 1; id <= MOCK_USERS_NUM; ++id)
        EvConsoleCommand::post(concat("cheat giftController ", id));
}

static constexpr std::pair<std::string_view, void (*)(World&)> DEBUG_MOCKS[]{
    {"journal", addJournalMocks},
    {"merge", mockMerge},
    {"friends", mockFriends},
    {"gifts", mockGifts},
};

void runDebugMock(World& world, CommandArguments args) {
    std::vector<std::string> names;
    for (const auto& [name, mock] : DEBUG_MOCKS) {
        // Exactly one argument is accepted. Otherwise the loop runs to its end and has then
        // gathered all names for the usage line: "journal|merge|friends|gifts".
        if (args.size() == 1 && args.text(0) == name)
            return mock(world);
        names.emplace_back(name);
    }
    args.usage(joined(names, "|"));
}

} // namespace quintfell
