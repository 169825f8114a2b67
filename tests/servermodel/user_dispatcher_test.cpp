/*
 * Checks how UserDispatcher keeps one description per user, asks the server for unknown players
 * and makes up bots. The dispatcher is built for user 7 and asks for that user's data at once, so
 * "whom: 7" comes first among the sent messages. Replies enter through applyUserInfo and friend
 * lists through applyFriendList. Descriptions are updated in place, and a reference or a
 * subscription taken earlier stays good.
 */
#include "protocol/MsgClient.pb.h"
#include "protocol/MsgFriendsShared.pb.h"
#include "servermodel/users/user_dispatcher.h"
#include "tests/support/log.h"
#include "tests/support/test_items.h"
#include "tests/support/test_resources.h"

#include <gtest/gtest.h>

#include <set>

namespace quintfell {
namespace {

using Lines = std::vector<std::string>;

class UserDispatcherTest : public testing::Test {
protected:
    UserDispatcherTest() {
        // The blank line and the spaces around Bob do not count, so there are two names, two
        // surnames and two avatars.
        TestResources::text("bot_names", "Ann\n\n Bob \n");
        TestResources::text("bot_surnames", "Oak\nElm");
        TestResources::description(
            "conf_users", readYaml("bots: {levelMin: 0.5, levelMax: 2, names: bot_names, surnames: bot_surnames}"));
    }

    void receive(std::string_view info) { users.applyUserInfo(*testMessage<MsgClient::UserInfo>(info)); }

    Log log;
    SentMessages sent;
    Lines stored;
    UserDispatcher users{
        7, {"a.png", "b.png"}, [this](const Value::Bytes& bytes) { stored.emplace_back(bytes.begin(), bytes.end()); }};
};

TEST_F(UserDispatcherTest, KeepsANameOnItsLineAndCutsAnEndlessOneBetweenTwoCharacters) {
    // In UTF-8 the é takes bytes 200 and 201. The cut falls before it, so the name does not end in
    // half a character.
    const std::string start(199, 'W');
    receive("{userId: 8, name: " + start + "\u00E9" + start + "}");
    EXPECT_EQ(users.touchUser(8).fullName(), start);
    receive(R"({userId: 8, name: "Kim\nOak"})");
    EXPECT_EQ(users.touchUser(8).fullName(), "Kim Oak");
}

TEST_F(UserDispatcherTest, AsksOnceForEachPlayer) {
    int changes = 0;
    const Subscription subscription = users.friendsChanged().addObserver([&] { ++changes; });
    const UserDescription& known = users.touchUser(8);
    receive("{userId: 10}");
    users.touchUser(0);
    users.applyFriendList(*testMessage<MsgFriendsShared::ProtoFriendList>("{friendId: [10, 9, 8]}"));
    // 7 was asked for by the constructor, 8 by touchUser and 9 by the friend list. 10 had already
    // been received, 8 had been asked for, and 0 is refused with an error.
    EXPECT_EQ(sent.take(), (Lines{"whom: 7", "whom: 8", "whom: 9"}));
    EXPECT_EQ(log.take().back(), "E [UserDispatcher][requestUserInfo] zero user id");
    ASSERT_EQ(users.friendList().size(), 3U);
    EXPECT_EQ(users.friendList()[2].get(), &known);

    users.applyFriendList({});
    EXPECT_TRUE(users.friendList().empty());
    EXPECT_EQ(changes, 2);
}

TEST_F(UserDispatcherTest, UpdatesADescriptionInPlaceAndStoresThePlayersOwn) {
    UserDescription& me = users.me();
    int changes = 0;
    const Subscription subscription = me.changed().addObserver([&] { changes += me.available(); });
    // Level takes the first of its numbers, 4. The tournament points hold only for the index sent
    // with them, so tournament 3 has 0.
    receive(R"({userId: 7, name: Kim, joinTime: 5, additional: [{id: level, num: [4, 9]},
        {id: tournamentIndex, num: [2]}, {id: tournamentPoints, num: [30]}]})");
    EXPECT_EQ(me.fullName(), "Kim");
    EXPECT_EQ(me.joinTime(), 5U);
    EXPECT_EQ(me.currentTournamentPoints(2), 30);
    EXPECT_EQ(me.currentTournamentPoints(3), 0);

    // This message names no level, so 4 stays, but the missing join time is cleared and the empty
    // points list gives 0.
    receive("{userId: 7, additional: [{id: tournamentPoints}]}");
    receive("{userId: 8}");
    EXPECT_EQ(me.level(), 4);
    EXPECT_EQ(me.joinTime(), std::nullopt);
    EXPECT_EQ(me.currentTournamentPoints(2), 0);
    EXPECT_EQ(changes, 2);

    MsgClient::UserInfo kept;
    // Only the two messages about user 7 are stored, and each can be parsed again as a UserInfo;
    // the one about user 8 is not kept.
    ASSERT_EQ(stored.size(), 2U);
    ASSERT_TRUE(kept.ParseFromString(stored[0]));
    EXPECT_EQ(kept.name(), "Kim");
}

TEST_F(UserDispatcherTest, TheSeedIsTheChecksumOfEightBytes) {
    // The bytes of the id are taken from the highest to the lowest, 0x31 being the character 1.
    EXPECT_EQ(users.touchUser(0x3132333435363738).baseSeed(), 0x9AE0DAAFU); // "12345678"
}

TEST_F(UserDispatcherTest, MakesUpBotsNearALevel) {
    // Levels run from half the reference to twice the reference and do not fall below 1: 10 gives
    // 5 to 20, and 1 gives 1 to 2.
    const std::tuple<int, int, int> cases[] = {{10, 5, 20}, {1, 1, 2}, {0, 1, 1}};
    UserId botId = 0;
    std::set<std::string> looks;
    for (const auto& [reference, low, high] : cases) {
        std::set<int> levels;
        for (int count = 0; count < 300; ++count) {
            const UserDescription& bot = users.touchBot(++botId, reference);
            levels.insert(bot.level());
            looks.insert(concat(bot.fullName(), " ", bot.avatar()));
        }
        EXPECT_EQ(*levels.begin(), low);
        EXPECT_EQ(*levels.rbegin(), high);
    }
    // Two names, two surnames and two avatars make 2 * 2 * 2 = 8 looks.
    EXPECT_EQ(looks.size(), 8U);
    EXPECT_TRUE(looks.contains("Bob Elm b.png"));
    // Bot 7 was made in the first round with the reference 10 and keeps that level, so the new
    // reference 300 has no effect. Bots are kept apart from players: this one shares its id with
    // the user, and none of them is asked for from the server.
    EXPECT_LE(users.touchBot(7, 300).level(), 20);
    EXPECT_TRUE(users.touchBot(7, 10).isBot());
    EXPECT_EQ(sent.take(), Lines{"whom: 7"});
}

TEST_F(UserDispatcherTest, ABotWithoutNamesAndAvatarsHasTheSameLevel) {
    const int level = users.touchBot(5, 1000).level();
    TestResources::description("conf_users", readYaml("bots: {levelMin: 0.5, levelMax: 2, names: bot_names_late}"));
    TestResources::pending("bot_names_late");
    // The same bot id and reference give the same level in another dispatcher, even when there are
    // no names or avatars to choose from.
    UserDispatcher bare(7, {}, nullptr);
    const UserDescription& bot = bare.touchBot(5, 1000);
    EXPECT_EQ(bot.fullName(), "");
    EXPECT_EQ(bot.avatar(), "");
    EXPECT_EQ(bot.level(), level);
}

} // namespace
} // namespace quintfell
