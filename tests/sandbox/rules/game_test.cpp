// Tests logging in, how homes are saved, and the cheats of the console.

#include "protocol/MsgCheats.pb.h"
#include "protocol/MsgFriendsShared.pb.h"
#include "protocol/MsgNetwork.pb.h"
#include "protocol/item_type.h"
#include "sandbox/rules/themes/cats.h"
#include "tests/sandbox/rules/rules_fixture.h"
#include "tests/support/log.h"

#include <fstream>

namespace quintfell::rules {

// Serves both console messages, since each has a type and a number. The type may be an enumerator
// or a plain number such as 999, so unknown types can be sent too.
template <class Wish>
static Wish wishFor(auto type, std::int32_t num) {
    Wish wish;
    wish.set_type_id(static_cast<std::uint32_t>(type));
    wish.set_num(num);
    return wish;
}

TEST_F(RulesTest, ALogInBringsConfigurationAndDescriptorsBeforeTheHome) {
    std::vector<std::string> names;
    for (const MessagePtr& message : heard)
        names.push_back(message->GetDescriptor()->name());
    // Only the first five messages are compared. A shorter list would be padded with empty names
    // and so fail as well.
    names.resize(5);
    EXPECT_EQ(names, (std::vector<std::string>{"LoginReply", "PeerPermissions", "SharedConfig",
                                               "ClientItemDescriptorList", "Initial"}));
    EXPECT_EQ(heardOne<MsgItems::Initial>()->items().who(), heardOne<MsgClient::LoginReply>()->id());

    const std::uint64_t friendId = heardOne<MsgFriendsShared::ProtoFriendList>()->friend_id(0);
    for (const std::uint64_t id : {playerId, friendId, std::uint64_t{77'777}}) {
        MsgClient::RequestUserInfo request;
        request.set_whom(id);
        say(request);
        const MsgClient::UserInfo& info = *heardOne<MsgClient::UserInfo>();
        EXPECT_EQ(info.user_id(), id);
        // The made-up id 77'777 gets an answer too, and it alone has a name that begins with
        // Traveller.
        EXPECT_EQ(info.name().starts_with("Traveller"), id == 77'777);
        EXPECT_GE(info.additional(0).num(0), 1);
    }
}

TEST_F(RulesTest, ASecondLogInEndsTheFirstSessionWhichThenOnlyEchoes) {
    logIn();
    EXPECT_EQ(endedSessions, std::vector{session - 1});
    // Stepping back makes `say` speak for the ended session again.
    --session;
    Log log;
    say(wishFor<MsgCheats::Spawn>(debug_coins, 5));
    EXPECT_TRUE(heard.empty());
    say(MsgNetwork::PeerPing());
    EXPECT_TRUE(heardOne<MsgNetwork::PeerPong>());
}

TEST_F(RulesTest, ANameIsRegisteredOnceAndOpensWithItsPassword) {
    // Returns the id from the reply, where 0 stands for a refusal.
    const auto tryAs = [&](auto message, const char* password) {
        message.set_login("tom");
        message.set_pass(password);
        say(message);
        return heardOne<MsgClient::LoginReply>()->id();
    };
    EXPECT_EQ(tryAs(MsgClient::Login(), "secret"), 0);
    const std::uint64_t id = tryAs(MsgClient::Register(), "secret");
    EXPECT_GT(id, playerId);
    // After the restart, the refusals and the log-in below have to rest on what was saved of the
    // name and password.
    startServer();
    EXPECT_EQ(tryAs(MsgClient::Register(), "other"), 0);
    EXPECT_EQ(tryAs(MsgClient::Login(), "other"), 0);
    EXPECT_EQ(tryAs(MsgClient::Login(), "secret"), id);
    EXPECT_EQ(game->player(id).toJson().find("secret"), std::string::npos);
}

TEST_F(RulesTest, AHomeIsTheSameAfterARestartAndHasGoneOnMeanwhile) {
    arrange([](Turn& turn) { turn.set("energy", 0); });
    act(debug_incubator, Default, {cat(0).id(), cat(1).id()});
    const std::string before = home();
    startServer();
    logIn();
    EXPECT_EQ(home(), before);

    startServer();
    // The 100 seconds are three energy points at 30 seconds each plus 10 seconds of the fourth,
    // which leaves 20. The merge is over by then too. It took two of the four cats, so the newborn
    // is at index 2.
    now += 100'000;
    logIn();
    EXPECT_EQ(shown(debug_energy), 3);
    EXPECT_EQ(secondsLeft(the(debug_energy)), 20);
    EXPECT_EQ(act(debug_incubator, Collect), Notices{CatBorn});
    EXPECT_EQ(cat(2).num1(), 4);
}

TEST_F(RulesTest, AClockThatIsPutBackProlongsNoWait) {
    act(debug_incubator, Default, {cat(0).id(), cat(1).id()});
    putBackBy = 1'000'000;
    wait(0);
    wait(10);
    startServer();
    logIn();
    // The merge takes 15 seconds. Ten have been waited, so 5 remain, although the clock was put
    // back by far more and the server was restarted in between.
    EXPECT_EQ(secondsLeft(the(debug_incubator)), 5);
    wait(5);
    EXPECT_EQ(act(debug_incubator, Collect), Notices{CatBorn});
}

TEST_F(RulesTest, NoAnswerLeavesUnsavedAndABrokenFileIsLeftAlone) {
    const std::filesystem::path file = folder.path() / concat(playerId, ".json");
    std::filesystem::remove(file);
    // A directory in place of the player's file makes saving fail. The action must then throw,
    // send no answer and leave the incubator in memory without a timer, or memory and disk would
    // differ.
    std::filesystem::create_directory(file);
    EXPECT_THROW(act(debug_incubator, Activate), std::system_error);
    EXPECT_TRUE(heard.empty());
    EXPECT_FALSE(game->player(playerId).home.the(debug_incubator).timer);

    std::filesystem::remove(file);
    // The temporary stream closes at the end of the statement, so the cut-off JSON is on disk
    // before the server starts. A newcomer must not get the id of the unreadable file, hence the
    // larger one below.
    std::ofstream(file) << "{\"id\": 1";
    Log log;
    startServer();
    EXPECT_EQ(log.take().size(), 1);
    EXPECT_GT(game->addPlayer([](Player&) {}), playerId);
}

TEST_F(RulesTest, CheatsNeedTheRight) {
    using MsgCheats::Cheat, MsgCheats::Spawn;
    MsgCheats::ChangeGameTimeFactor faster;
    faster.set_factor(60);
    faster.set_id(playerId);
    const std::string before = home();
    arrange([](Turn& turn) { turn.player.mayCheat = false; });
    logIn();
    EXPECT_FALSE(heardOne<MsgClient::PeerPermissions>()->cheats());
    Log log;
    say(wishFor<Spawn>(debug_coins, 5));
    say(wishFor<Cheat>(debug_coins, 5));
    say(faster);
    // With the right restored, two wishes still have no effect: one names an id that is not the
    // player's own, the other an unknown type.
    arrange([](Turn& turn) { turn.player.mayCheat = true; });
    faster.set_id(playerId + 1);
    say(faster);
    say(wishFor<Spawn>(999, 5));
    // At factor 60 these ten seconds would be ten minutes, enough to heal the injured cat and so
    // change the home.
    wait(10);
    EXPECT_EQ(home(), before);

    faster.set_id(playerId);
    say(faster);
    wait(4);
    EXPECT_EQ(cat(2).num2(), 0) << "four minutes have passed for the injured cat";
}

TEST_F(RulesTest, TheConsoleGivesAndSetsThings) {
    using MsgCheats::Cheat, MsgCheats::Spawn;
    // `Cheat` sets the amount to 5 whatever it was, and `Spawn` adds 2, which makes 7.
    say(wishFor<Cheat>(debug_coins, 5));
    say(wishFor<Spawn>(debug_coins, 2));
    EXPECT_EQ(shown(debug_coins), 7);
    // Added to 7, this exceeds 32 bits. The amount has to stay large instead of turning negative.
    say(wishFor<Spawn>(debug_coins, std::numeric_limits<std::int32_t>::max()));
    EXPECT_GT(shown(debug_coins), 1'000'000);
    say(wishFor<Spawn>(ItemType::packType(static_cast<std::int32_t>(debug_collectionLuck), 3), 4));
    EXPECT_EQ(named(the(debug_collectionLuck).num(), "num3"), 4);
    say(wishFor<Spawn>(debug_cat, 1000));
    EXPECT_EQ(idsOf(debug_cat).size(), gamec.maxCatsNum());
    say(wishFor<Cheat>(debug_cat, 2));
    EXPECT_EQ(cat(0).num2(), 2);
    say(wishFor<Cheat>(debug_questLine, 0));
    EXPECT_EQ(named(the(debug_questCollectFish).flag(), "isCompleted"), true);
    say(wishFor<Cheat>(debug_playerLevel, 3));
    act(debug_toolFactory, Activate);
    say(wishFor<Cheat>(debug_toolFactory, 0));
    EXPECT_TRUE(is(debug_toolFactory, "active"));
}

} // namespace quintfell::rules
