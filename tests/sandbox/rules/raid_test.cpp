/*
 * Plays raids against the game's rules in memory and checks what the client is told, what the
 * player pays and what is kept. begin() sets the luck and opens a raid, tryOn() sends one attempt
 * with the best cat, raidOn() repeats attempts room by room, and finish() fetches the result. The
 * helpers read the raid from the server's own player, while notifications and results come from
 * the messages that the base fixture collects. Sending a message forgets the earlier ones, so an
 * answer must be checked before the next attempt.
 */
#include "core/random/random.h"
#include "game/inventory.h"
#include "game/raid/gameplay_calculator.h"
#include "protocol/MsgMatchingShared.pb.h"
#include "protocol/MsgRaidShared.pb.h"
#include "sandbox/rules/themes/cats.h"
#include "sandbox/rules/themes/raids/raids.h"
#include "servermodel/raid/raid_targets.h"
#include "tests/sandbox/rules/rules_fixture.h"
#include "tests/support/test_items.h"

namespace quintfell::rules {

class RaidRules : public RulesTest {
protected:
    using Ids = std::vector<std::int32_t>;

    // The base constructor has already added a player, but before the flag was set. Another one is
    // added here, so playerId names a player who joined with the flag on.
    RaidRules() {
        game->newcomersAreGrown = true;
        comeAsNewPlayer();
    }

    const Player& player() const { return game->player(playerId); }
    const Item& mission() const { return player().raid->place.the(MISSION); }

    // arrange() leaves older messages in heard, but act() clears them first, so afterwards heard
    // holds just the answers to the activation.
    void begin(Luck luck) {
        arrange([=](Turn& turn) { turn.player.luck = luck; });
        act(debug_devGate, Activate, {.arg1 = 7});
    }

    // Returns the boxes or the host's cats that can be tried now, or the player's cats that can act.
    std::vector<Item> ready(Type type) const {
        std::vector<Item> found;
        // A host's cat counts as ready while its num2 is 0, whatever its state. The result holds
        // copies, which keep their old values when an attempt changes the place.
        for (const auto& [id, item] : player().raid->place.items)
            if (item.type == type && (type == HOST_CAT ? item.num2 == 0 : item.state == ACTIVE))
                found.push_back(item);
        return found;
    }

    // Returns the player's cat with the best chance, which depends on its skills and on how tired it is.
    Item raiderFor(const Item& target) const {
        const char* factor = target.type == HOST_CAT ? "killChanceFactorPromille" : "theftChanceFactorPromille";
        // At least one cat must be able to act, because the maximum of an empty range is
        // undefined. Among equals the first one is taken.
        return std::ranges::max(ready(VISITOR_CAT), {}, [=](const Item& cat) { return cat.nums.at(factor); });
    }

    // Tries the target with the best cat, and returns the raid's notifications.
    std::vector<RaidNotificationType> tryOn(const Item& target, const Ids& tools = {}) {
        Action action;
        action.set_who(player().raid->id);
        action.set_item(target.id);
        action.set_choice(static_cast<std::uint32_t>(target.type == FISH_BOX   ? Steal
                                                     : target.type == HOST_CAT ? Kill
                                                                               : Activate));
        action.set_receiver(raiderFor(target).id);
        action.mutable_args()->Add(tools.begin(), tools.end());
        say(action);
        // The attempt may have ended the raid, so its id comes from the action and not from
        // player().raid. An empty answer is how the tests recognize a refused attempt.
        return raidNotices(action.who());
    }

    // The fixture's notices hold what is addressed to the player, so those of a raid have to be
    // picked from heard by the raid's id.
    std::vector<RaidNotificationType> raidNotices(std::uint64_t raidId) const {
        std::vector<RaidNotificationType> types;
        for (const MessagePtr& message : heard)
            if (const auto* list = dynamic_cast<const MsgItems::ItemList*>(message.get());
                list && list->who() == raidId)
                for (const MsgItems::ItemNotify& notice : list->notifies())
                    types.push_back(RaidNotificationType{notice.notification_type()});
        return types;
    }

    // Raids like a player: tries everything in a room, then goes on. Returns the number of the last room.
    std::int32_t raidOn() {
        std::int32_t room = 0;
        // The loop ends when the raid is over, no cat can act, or an emptied room requires no
        // keys. The room is noted before the attempt, because afterwards the raid may be gone. An
        // attempt that changed nothing would be repeated forever.
        while (player().raid && !ready(VISITOR_CAT).empty()) {
            room = mission().nums.at("roomIdx");
            if (!ready(FISH_BOX).empty() || !ready(HOST_CAT).empty())
                tryOn(ready(ready(FISH_BOX).empty() ? HOST_CAT : FISH_BOX).at(0));
            else if (mission().nums.at("keysRequired") > 0)
                tryOn(mission());
            else
                break;
        }
        return room;
    }

    // If the raid has ended by itself, nothing may have been sent since, as the closing
    // notification must still be in heard. The reference must not be used after the next message
    // or wait.
    const MsgRaidShared::ProtoRaidResult& finish() {
        if (player().raid) {
            MsgRaidShared::RaidCloseRequest request;
            request.set_raid_id(player().raid->id);
            request.set_reason(static_cast<std::uint32_t>(RaidCloseReason::ByUI));
            say(request);
        }
        return heardOne<MsgRaidShared::NotificationRaidClosed>()->result();
    }

    std::int32_t toolId(Type type) const { return player().raid->place.the(type).id; }
};

TEST_F(RaidRules, TheResultOfAWholeRaidIsWhatThePlayerHasGained) {
    dice = [](std::int32_t) { return 0; };
    const Player before = player();
    begin(Luck::WINS);
    std::vector<std::string> order;
    for (const MessagePtr& message : heard)
        order.emplace_back(message->GetDescriptor()->name());
    EXPECT_EQ(order,
              (std::vector<std::string>{"ItemList", "NotificationRaidOpened", "ClientItemDescriptorList", "ItemList"}));
    EXPECT_EQ(shown(debug_energy), 10 - gamec.raidEnergyPrice());

    EXPECT_EQ(raidOn(), 2);
    const MsgRaidShared::ProtoRaidResult& result = finish();
    EXPECT_EQ(noticed(), Notices{RaidSpent});
    EXPECT_EQ(notices.at(0).arg5(), 7);
    EXPECT_EQ(result.main_reward_size(), 2);
    EXPECT_EQ(result.extra_reward_size(), 2);
    // Each unit is compared with the whole gain of its goods, so the same goods must not be split
    // over two units.
    for (const auto* rewards : {&result.main_reward(), &result.extra_reward()})
        for (const MsgConfig::ProtoItemUnit& unit : *rewards) {
            const std::string name = nameOfGoods(unit.packed_type()).value();
            EXPECT_EQ(player().held(name) - before.held(name), unit.num()) << name;
        }
    EXPECT_EQ(player().held("exp"), result.player_exp());
    const auto totalExp = [&](const Player& of, std::int32_t id) {
        return gamec.catTotalExp(of.home.items.at(id).num1, of.home.items.at(id).nums.at("expNum"));
    };
    EXPECT_GT(result.cat_result(0).exp(), 0);
    for (const MsgRaidShared::ProtoCatResult& line : result.cat_result())
        EXPECT_EQ(totalExp(player(), line.original_id()) - totalExp(before, line.original_id()), line.exp());
}

TEST_F(RaidRules, TheChanceAndThePriceAreThoseThatTheClientShows) {
    for (const bool justWins : {true, false}) {
        begin(Luck::DICE);
        TestHome client;
        const auto asClientSees = [&](const Item& item) {
            auto message = std::make_shared<MsgItems::Item>();
            item.describe(*message);
            auto descriptor = std::make_shared<MsgItemsDesc::ClientItemDescriptor>(testDescriptor(0, 0, "{style: s}"));
            return std::make_shared<quintfell::Item>(client.location, message,
                                                     std::make_shared<ItemDescriptor>(descriptor));
        };
        const Item target = ready(HOST_CAT).at(0);
        const HostCat host(asClientSees(target), gamec);
        const VisitorCat visitor(asClientSees(raiderFor(target)), gamec);
        const double percent = GameplayCalculator::killChancePercent(host, visitor, Inventory(), gamec);
        // For a chance of 62.5 percent the roll of 10,000 sides gives 6250 in the first pass,
        // which must still win, and 6251 in the second, which must fail. Other rolls give 0.
        dice = [=](std::int32_t sides) { return sides == 10'000 ? static_cast<int>(percent * 100) + !justWins : 0; };

        const std::int32_t fish = shown(debug_fish);
        EXPECT_EQ(tryOn(target).at(0),
                  justWins ? RaidNotificationType::AttackSuccess : RaidNotificationType::AttackFail);
        EXPECT_EQ(fish - shown(debug_fish), host.fishForAttack(visitor));
        finish();
    }
}

TEST_F(RaidRules, ALostFightInjuresTheCatAndStillYieldsTheKey) {
    begin(Luck::LOSES);
    const Item host = ready(HOST_CAT).at(0);
    ASSERT_TRUE(host.bit);
    tryOn(host);
    EXPECT_EQ(cat(0).num2(), static_cast<int>(HomeCatState::Injured));
    EXPECT_EQ(ready(VISITOR_CAT).size(), 4);
    EXPECT_EQ(mission().nums.at("keysFound"), 1);
    EXPECT_TRUE(tryOn(host).empty());

    tryOn(mission());
    EXPECT_EQ(mission().nums.at("roomIdx"), 0);
}

TEST_F(RaidRules, EveryAttemptTiresACatButNoneIsOutUnlessItIsHurt) {
    begin(Luck::WINS);
    const Item box = ready(FISH_BOX).at(0);
    // This copy keeps the factors from before the attempt, while tired refers to the same cat in
    // the live raid. A theft must lower both factors.
    const Item fresh = raiderFor(box);
    tryOn(box);
    const Item& tired = player().raid->place.items.at(fresh.id);
    for (const char* factor : {"theftChanceFactorPromille", "killChanceFactorPromille"})
        EXPECT_LT(tired.nums.at(factor), fresh.nums.at(factor));
    raidOn();
    EXPECT_EQ(ready(VISITOR_CAT).size(), 5);
}

TEST_F(RaidRules, TheThirdFailedTheftEndsTheRaid) {
    begin(Luck::LOSES);
    // Two failures leave the raid open, as the next box is tried in it. The third one closes it in
    // the same answer.
    for (int fails = 0; fails < 3; ++fails)
        EXPECT_EQ(tryOn(ready(FISH_BOX).at(0)), std::vector{RaidNotificationType::TheftFail});
    EXPECT_EQ(heardOne<MsgRaidShared::NotificationRaidClosed>()->reason(), static_cast<int>(RaidCloseReason::Finished));
    EXPECT_LT(finish().main_reward(0).num(), 0);
}

TEST_F(RaidRules, ToolsAreBoughtOnTheWayAndUsedOnceWhereTheyHelp) {
    arrange([](Turn& turn) { turn.set("net", 0); });
    begin(Luck::WINS);
    const Item box = ready(FISH_BOX).at(0);
    const std::int32_t net = toolId(debug_hoopNet);
    EXPECT_TRUE(tryOn(box, {net}).empty());

    act(debug_hoopNet, BuyAndActivate);
    EXPECT_EQ(raidNotices(player().raid->id), std::vector{RaidNotificationType::ActivationRequested});
    // Refused are one tool twice, the claws on a box, the box in place of a tool, and the id 5.
    // These attempts must use up neither the box nor the net, since both serve in the next
    // attempt.
    for (const Ids& tools : {Ids{net, net}, Ids{toolId(debug_claws)}, Ids{box.id}, Ids{5}})
        EXPECT_TRUE(tryOn(box, tools).empty());
    EXPECT_EQ(tryOn(box, {net, toolId(debug_pepper)}).size(), 1);
    EXPECT_EQ(player().raid->place.the(debug_hoopNet).num2, 2);
    EXPECT_EQ(player().held("pepper"), 0);
}

TEST_F(RaidRules, WhatIsMissingIsNamed) {
    begin(Luck::WINS);
    arrange([](Turn& turn) { turn.set("fish", 0); });
    EXPECT_TRUE(tryOn(ready(HOST_CAT).at(0)).empty());
    // The refusal goes to the player, so it is in noticed() and not among the raid's
    // notifications.
    EXPECT_EQ(noticed(), Notices{NotEnoughFishForAttack});

    logIn();
    EXPECT_FALSE(player().raid);
    arrange([](Turn& turn) { turn.set("energy", 1); });
    EXPECT_EQ(act(debug_devGate, Activate, {.arg1 = 7}), Notices{NotEnoughEnergy});
    arrange([](Turn& turn) {
        for (Item* cat : healthyCats(turn))
            setHealth(turn, *cat, HomeCatState::Injured);
    });
    // The energy is still 1, yet the lack of cats is the one thing named.
    EXPECT_EQ(act(debug_journalEntry, Activate), Notices{NoArmyForRaid});
    EXPECT_EQ(idsOf(debug_journalEntry).size(), 3);
}

TEST_F(RaidRules, ARaidThatTheServersEndCutOffPaysAtTheNextLogIn) {
    begin(Luck::WINS);
    const Item host = ready(HOST_CAT).at(0);
    // The cat in the raid has its own id, and homeId leads to the cat at home that gets the
    // experience.
    const std::int32_t raider = raiderFor(host).hidden.at("homeId");
    tryOn(host);
    // Copied while the raid is open, so before.raid still knows the experience that must be paid
    // after the restart.
    const Player before = player();
    startServer();
    logIn();
    EXPECT_FALSE(player().raid);
    EXPECT_GT(before.raid->exp, 0);
    EXPECT_EQ(player().held("exp"), before.held("exp") + before.raid->exp);
    EXPECT_GT(player().home.items.at(raider).nums.at("expNum"), before.home.items.at(raider).nums.at("expNum"));
}

TEST_F(RaidRules, AfterARaidOthersComeButOnlyOnceWhileThePlayerIsAway) {
    const auto offered = [&] {
        MsgMatchingShared::MatchingRequest request;
        request.set_limit(3);
        say(request);
        const auto& ids = heardOne<MsgMatchingShared::MatchingResult>()->entries();
        return std::vector(ids.begin(), ids.end());
    };
    wait(10'000);
    EXPECT_EQ(offered(), (std::vector<std::uint64_t>{1003, 1006, 1002}));
    act(idsOf(debug_journalEntry).at(1), Activate, {});
    EXPECT_EQ(heardOne<MsgRaidShared::NotificationRaidOpened>()->host_data(), 1003);
    finish();
    EXPECT_EQ(offered(), (std::vector<std::uint64_t>{1006, 1002, 1005}));
    // One of three entries was used, and the wait before the raid has added none.
    EXPECT_EQ(idsOf(debug_journalEntry).size(), 2);

    dice = [](std::int32_t) { return 0; };
    const std::int32_t fish = shown(debug_fish);
    wait(10'000);
    ASSERT_EQ(idsOf(debug_journalEntry).size(), 3);
    // The ids are sorted, so back() is the entry with the highest id. The loss it names must match
    // the counter.
    EXPECT_EQ(named(items.at(idsOf(debug_journalEntry).back()).num(), "stolenFishBoxSize0"), fish - shown(debug_fish));
}

TEST_F(RaidRules, WhoeverComesWhileThePlayerIsOnARaidGetsNothing) {
    arrange(spreadWord);
    begin(Luck::WINS);
    const std::int32_t fish = shown(debug_fish);
    dice = [](std::int32_t) { return 0; };
    wait(10'000);
    ASSERT_EQ(idsOf(debug_journalEntry).size(), 4);
    EXPECT_EQ(items.at(idsOf(debug_journalEntry).back()).num_size(), 0);
    EXPECT_EQ(shown(debug_fish), fish);
}

TEST_F(RaidRules, ANewPlayerWithoutToolsMostlyComesThroughAndGains) {
    constexpr int RAIDS = 30;
    // The generator keeps its state across the raids, and its fixed seed makes the runs
    // repeatable.
    dice = [random = LCRandom(1)](std::int32_t sides) mutable { return random.range32(0, sides); };
    game->newcomersAreGrown = false;
    int through = 0;
    int fish = 0;
    for (int raid = 0; raid < RAIDS; ++raid) {
        comeAsNewPlayer();
        begin(Luck::DICE);
        through += raidOn();
        fish += shown(debug_fish) - 250;
    }
    RecordProperty("through", through);
    RecordProperty("fish", fish / RAIDS);
    // raidOn() returns the number of the last room, counted from 0, so 30 raids need a sum above
    // 20.
    EXPECT_GT(through, RAIDS * 2 / 3);
    // The division drops the remainder, so the total must be at least 1230 fish.
    EXPECT_GT(fish / RAIDS, 40);
}

} // namespace quintfell::rules
