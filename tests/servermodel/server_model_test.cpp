/*
 * Drives a ServerModel with item lists and descriptor lists as the server would send them and
 * checks what its agents and its outgoing messages show. Items become agents through a factory
 * chosen by item class, and the agents write each call into one shared list of lines. That list
 * gives the exact order of adding, notifying, removing and updating. The last tests cover the
 * addressing of actions and the clocks, which run on between two server times.
 */
#include "servermodel/action_args.h"
#include "servermodel/server_model.h"
#include "tests/support/fake_clock.h"
#include "tests/support/log.h"
#include "tests/support/test_items.h"

#include <gtest/gtest.h>

namespace quintfell {
namespace {

using Lines = std::vector<std::string>;

constexpr std::uint64_t HOME = 7;
constexpr std::uint64_t RAID = 900;

// Records its calls with the item's id and first number: "add 1=0".
class TellingAgent final : public IAgent {
public:
    // The list belongs to the fixture and is held by reference, so it has to outlive the agent.
    TellingAgent(ItemPtr item, Lines& told) : m_item(std::move(item)), m_told(told) {}

    const Item& item() const override { return *m_item; }
    void addToWorld() override { m_told.push_back("add " + debug_report()); }
    void updateWorld() override { m_told.push_back("update " + debug_report()); }
    void removeFromWorld() override { m_told.push_back("remove " + debug_report()); }
    std::string debug_report() const override { return concat(m_item->id(), "=", m_item->num1()); }

private:
    ItemPtr m_item;
    Lines& m_told;
};

// Has a model in which items of type 0 have agents.
class ServerModelTest : public testing::Test {
protected:
    // The descriptor gives type 0 the item class 1, the one class that the factories below know.
    // Without it the items would get no TellingAgent.
    ServerModelTest() { model.updateDescriptors(testDescriptorList(HOME, {testDescriptor(0, 1)})); }

    LocationAgents agents(const std::string& name) {
        AgentsFactory factory(name);
        factory.add(1, [this](ItemPtr item) { return std::make_shared<TellingAgent>(std::move(item), told); });
        // onNotified is looked up at the moment of the call, so a test can set it after the model
        // has been built.
        return {factory, [this, name](const MsgItems::ItemNotify& notify) {
                    told.push_back(concat(name, " notified ", notify.arg1()));
                    onNotified();
                }};
    }

    // Applies a list and returns what the agents told since the last take, including calls caused
    // by steps before this one, such as opening or closing a raid.
    Lines receive(std::uint64_t who, const Lines& changed, std::string_view rest = "{}") {
        model.updateItemList(testItemList(who, changed, rest), Clock::now());
        return take();
    }

    Lines take() { return std::exchange(told, {}); }

    FakeClock clock;
    Log log;
    Lines told;
    std::function<void()> onNotified = [] {};
    // Declared last because its agents write to told and its handlers call onNotified: it is
    // destroyed before both. The last argument applies each update at once instead of putting it
    // off.
    ServerModel model{HOME, agents("Home"), agents("Raid"), [](const ModelUpdateInfo& info) { info.apply(); }};
};

TEST_F(ServerModelTest, AppliesAListInItsFixedOrder) {
    receive(HOME, {"{id: 1}", "{id: 2}", "{id: 3}"});
    // An initial list is complete, so item 1, which it lacks, is removed first. New items are
    // added next, then come the notifications, then the deletions, then the updates. Item 5 is
    // both new and deleted and passes through both steps; item 3 already has its new number when
    // it goes. The unknown id 77 is ignored without a log line.
    EXPECT_EQ(receive(HOME, {"{id: 2, num1: 5}", "{id: 3, num1: 6}", "{id: 4}", "{id: 5}"},
                      "{initial: true, deleted: [3, 5, 77], notifies: [{arg1: 8}, {arg1: 9}]}"),
              (Lines{"remove 1=0", "add 4=0", "add 5=0", "Home notified 8", "Home notified 9", "remove 3=6",
                     "remove 5=0", "update 4=0", "update 2=5"}));
    // A list that is not initial removes nothing by omission, so items 2 and 4 stay beside 1.
    EXPECT_EQ(receive(HOME, {"{id: 1}"}), (Lines{"add 1=0", "update 1=0"}));
    EXPECT_EQ(model.debug_context().debug_agents().size(), 3U);
    EXPECT_EQ(log.take(), Lines{});
}

TEST_F(ServerModelTest, AnAgentThatANotificationRemovesIsNotUpdated) {
    // The model is detached in the middle of a list, after the notification and before the
    // updates. Agent 1 is gone by then, so its update is skipped.
    onNotified = [this] { model.detach(); };
    EXPECT_EQ(receive(HOME, {"{id: 1}"}, "{notifies: [{}]}"), (Lines{"add 1=0", "Home notified 0", "remove 1=0"}));
}

TEST_F(ServerModelTest, AnItemKeepsTheDescriptorThatItCameTo) {
    EXPECT_EQ(receive(HOME, {"{id: 1, type: 12}"}), Lines{});
    EXPECT_EQ(log.take(), (Lines{"E [ServerLocation][descriptorByType] unknown type: 12",
                                 "E [Home] Unexpected item class:0 (typeId=12)"}));
    receive(HOME, {"{id: 2}"});
    model.updateDescriptors(testDescriptorList(HOME, {testDescriptor(12, 1), testDescriptor(0, 1, "{size: 3}")}));
    // Item 1 came while type 12 was unknown and keeps its dummy agent and class 0, though the type
    // is known now. Item 2 came with type 0 and stays with that descriptor in spite of its new
    // type. The descriptor itself was updated in place, which is how size becomes 3.
    receive(HOME, {"{id: 1, type: 12}", "{id: 2, type: 12}"});

    const auto agents = model.debug_context().debug_agents();
    EXPECT_EQ(agents.at(1)->debug_report(), "Dummy: id=1");
    EXPECT_EQ(agents.at(1)->item().itemClass(), 0);
    EXPECT_EQ(agents.at(2)->item().descInt("size"), 3);
}

TEST_F(ServerModelTest, WhileDetachedItemsFollowAndNotificationsWait) {
    receive(HOME, {"{id: 1}", "{id: 2}"});
    // Detaching is counted: the second call removes nothing more, but it takes two reattach calls
    // to bring the agents back.
    model.detach();
    model.detach();
    EXPECT_EQ(take(), (Lines{"remove 1=0", "remove 2=0"}));
    EXPECT_EQ(receive(HOME, {"{id: 1, num1: 4}", "{id: 3}"}, "{deleted: [2], notifies: [{arg1: 1}]}"), Lines{});
    model.reattach();
    EXPECT_EQ(receive(HOME, {}, "{notifies: [{arg1: 2}]}"), Lines{});

    model.reattach();
    // The agents return with the current data: 1 has its new number, 3 appears and 2 stays away.
    // The waiting notifications follow in the order they came, before the updates.
    EXPECT_EQ(take(), (Lines{"add 1=4", "add 3=0", "Home notified 1", "Home notified 2", "update 1=4", "update 3=0"}));
    model.reattach();
    EXPECT_EQ(take(), Lines{});
    EXPECT_EQ(log.take(), Lines{"W [Lock][ServerLocation.detachment] underflow"});
}

TEST_F(ServerModelTest, ARaidHasItemsOnlyWhileItIsOpen) {
    model.openRaid(RAID);
    model.updateDescriptors(testDescriptorList(RAID, {testDescriptor(0, 1)}));
    EXPECT_EQ(receive(RAID, {"{id: -1}"}, "{notifies: [{}]}"), (Lines{"add -1=0", "Raid notified 0", "update -1=0"}));

    // Opening another raid ends the one before and removes its agents. The descriptors sent for
    // the first raid serve the second as well, so its item gets an agent without a new list.
    model.openRaid(RAID + 1);
    EXPECT_EQ(receive(RAID + 1, {"{id: -1, num1: 2}"}), (Lines{"remove -1=0", "add -1=2", "update -1=2"}));

    model.closeRaid();
    EXPECT_FALSE(model.hasRaid());
    // The one line told here comes from closeRaid; the list for the closed raid is only logged as
    // an error.
    EXPECT_EQ(receive(RAID + 1, {"{id: -2}"}), Lines{"remove -1=2"});
    model.updateDescriptors(testDescriptorList(0, {}));
    EXPECT_EQ(log.take(), (Lines{"E [Model][updateItemList] Unknown user context: 901",
                                 "E [Model][updateDescriptors] Unknown user context: 0"}));
}

TEST_F(ServerModelTest, AnActionIsAddressedToItsLocation) {
    SentMessages sent;
    const auto steal =
        ActionArgs{-2, 3}.withChoice(ActionChoice::Steal).withReceiver(4).withArg3(0).withArgsList({8, 9});
    model.openRaid(RAID);
    model.debug_raid().applyAction(steal);
    model.debug_context().applyAction({5, 12});
    model.closeRaid();
    model.debug_raid().applyAction(steal);
    // The item id is sent as an unsigned 32-bit number, so -2 becomes 4294967294. An arg3 set to 0
    // is sent, while arguments that were not set are left out. The action applied after the raid
    // was closed adds no line.
    EXPECT_EQ(sent.take(),
              (Lines{"who: 900 item: 4294967294 receiver: 4 choice: 4 arg3: 0 args: 8 args: 9 debug_value: 3",
                     "who: 7 item: 5 debug_value: 12"}));
}

TEST_F(ServerModelTest, ClocksStartWithTheFirstList) {
    // Time that passes before the first list does not count: the system time stays 0 after 500 ms.
    clock.advance(500);
    model.tick();
    EXPECT_EQ(model.systemTime(), 0);
    receive(HOME, {}, "{gameTime: 1000, systemTime: 5000}");
    clock.advance(30);
    model.tick();
    EXPECT_EQ(model.debug_context().currentTime(), 1030);
    EXPECT_EQ(model.systemTime(), 5030);
}

TEST(TimeInterpolator, CreepsTowardTheServerAndNeverRunsBackwards) {
    // Each case starts at 10000 and should show 10033 after 33 ms. A server time that is ahead or
    // behind changes this by a few milliseconds only, so 200 ahead gives 10037. The wait since a
    // server time was taken is added to it, so 10080 taken 120 ms ago equals 10200; a negative
    // wait counts as none. A server far behind makes the clock stand still at 10000.
    const struct {
        int serverTime, waited;
        double after33Ms;
    } cases[] = {{10'200, 0, 10'037},   {10'080, 120, 10'037}, {10'003, 0, 10'034}, {10'002, 0, 10'033},
                 {10'000, -70, 10'033}, {9'999, 0, 10'032},    {9'900, 0, 10'031},  {0, 0, 10'000}};
    FakeClock clock;
    for (const auto& [serverTime, waited, after33Ms] : cases) {
        TimeInterpolator time;
        time.applyServerTime(10'000, Clock::now());
        time.applyServerTime(serverTime, Clock::now() - waited);
        clock.advance(33);
        time.tick();
        EXPECT_EQ(time.currentTime(), after33Ms) << serverTime;
    }
}

} // namespace
} // namespace quintfell
