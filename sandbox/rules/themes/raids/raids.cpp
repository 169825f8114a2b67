// A raid ends with its result, but what is won on the way is the player's at once.

#include "sandbox/rules/themes/raids/raids.h"

#include "protocol/MsgRaidShared.pb.h"
#include "protocol/item_id.h"
#include "sandbox/rules/neighbours.h"
#include "sandbox/rules/rule_book.h"
#include "sandbox/rules/themes/cats.h"
#include "sandbox/rules/themes/themes.h"

#include <algorithm>

namespace quintfell::rules {

namespace {

constexpr std::uint64_t FIRST_RAID_ID = 1'000'000'000'000; // far above the ids of players
constexpr std::uint32_t LAST_BOT_ID = 999;

// Returns the level of a neighbour. Strangers and bots have the player's level.
std::int32_t levelOfHost(const Turn& turn, std::uint64_t hostId) {
    // The result is compared with the end of a second call below, so both calls must refer to the
    // same list.
    const auto known = std::ranges::find(neighbours(), hostId, &Neighbour::id);
    return known != neighbours().end() ? known->level : turn.player.level();
}

// The descriptors are addressed to the raid's id, which keeps the small type numbers of its items
// apart from the home.
MsgItemsDesc::ClientItemDescriptorList raidDescriptors(std::uint64_t raidId) {
    MsgItemsDesc::ClientItemDescriptorList list;
    list.set_who(raidId);
    Descriptor(list, HOST_CAT, RaidItemClass::hostCat).resource("style", "conf_raid_host_cat");
    Descriptor(list, FISH_BOX, RaidItemClass::fishBox)
        .resource("style", "conf_raid_fish_box")
        .flag("active", {ACTIVE})
        .flag("disabled", {SPENT});
    Descriptor(list, VISITOR_CAT, RaidItemClass::visitorCat).flag("active", {ACTIVE});
    Descriptor(list, MISSION, RaidItemClass::raidMission);
    describeRaidTools(list);
    return list;
}

// The first argument names a bot if it is between 1 and 999. Otherwise the third one is taken as a
// player's id, which has to lie above the bots and must not be the player's own.
void raidFromGate(Turn& turn, Item&, const Action& action) {
    const bool isBot = action.arg1() >= 1 && action.arg1() <= LAST_BOT_ID;
    require(isBot || (action.arg3() > LAST_BOT_ID && action.arg3() != turn.player.id));
    startRaid(turn, isBot ? action.arg1() : action.arg3());
}

void listGoods(const ByName<std::int32_t>& goods, auto& units) {
    for (const auto& [name, num] : goods)
        if (num != 0)
            Amount{name, num}.describe(*units.Add());
}

// Hands the experience that each visitor gathered to its cat at home and lists it in the result. A
// cat that is no longer at home is skipped and gets no line.
void rewardRaiders(Turn& turn, Raid& raid, MsgRaidShared::ProtoRaidResult& result) {
    for (Item* visitor : raid.place.all(VISITOR_CAT)) {
        Item* cat = turn.home.find(visitor->hidden["homeId"], Type::debug_cat);
        if (!cat)
            continue;
        MsgRaidShared::ProtoCatResult& line = *result.add_cat_result();
        line.set_original_id(cat->id);
        line.set_exp(gainExp(*cat, visitor->hidden["exp"]));
    }
}

// Adds a hint that says why the raid is over: all cats are hurt, or everything is taken. The client itself sees the
// other reasons: the house has woken up, or the player has had enough.
void tellOutcome(Turn& turn, Raid& raid) {
    // The values are also the states for which addRaids registers the hint's two styles, so both
    // places must change together.
    enum Outcome { ALL_HURT = 1, ALL_TAKEN };
    const auto isAnyLeft = [&](Type type, auto field, std::int32_t value) {
        return std::ranges::count(raid.place.all(type), value, field) > 0;
    };
    // This is checked first, so it wins if the last cat is hurt when nothing is left to take.
    if (!isAnyLeft(VISITOR_CAT, &Item::state, ACTIVE))
        turn.home.add(RAID_OUTCOME).state = ALL_HURT;
    else if (raid.place.the(MISSION).nums["keysRequired"] == 0 && !isAnyLeft(FISH_BOX, &Item::state, ACTIVE) &&
             !isAnyLeft(HOST_CAT, &Item::num2, static_cast<std::int32_t>(HostCatState::Normal)))
        turn.home.add(RAID_OUTCOME).state = ALL_TAKEN;
}

// Takes the raid away from the player, pays what is still due and returns the summary. It sends no
// closing message itself, which lets the log-in use it as well. A raid must be running.
MsgRaidShared::ProtoRaidResult settleRaid(Turn& turn) {
    // The raid is moved out first, so the player has none from here on, and all that follows works
    // on the local copy.
    Raid raid = *std::exchange(turn.player.raid, {});
    if (raid.hasWonInLastRoom) {
        for (const Amount& amount : goodsOf(numbers("raids.lastRoom.reward"))) {
            turn.give({amount});
            raid.extras[amount.name] += amount.num;
        }
        // Must be added before the experience is given below, so that the player and the result
        // get the same sum.
        raid.exp += numbers("raids.lastRoom.exp").integer();
    }
    tellOutcome(turn, raid);
    turn.give({{"exp", raid.exp}});
    // A raid that brought no experience isn't counted.
    if (raid.exp > 0)
        turn.count("raid");
    letRest(turn, raid.hostId);
    spreadWord(turn);
    turn.home.notify(HomeNotificationType::RaidSpent, {.arg5 = raid.hostId});

    MsgRaidShared::ProtoRaidResult result;
    result.set_player_exp(raid.exp);
    result.set_tournament_points(raid.points);
    // The loot is only listed here, since the player received it during the raid. The extras
    // include the reward for the last room, which was given above.
    listGoods(raid.loot, *result.mutable_main_reward());
    listGoods(raid.extras, *result.mutable_extra_reward());
    rewardRaiders(turn, raid, result);
    return result;
}

// The id has to match, so a late request for an earlier raid can't end the current one. A client
// may give just these two reasons; others are refused.
void answerCloseRequest(Turn& turn, const MsgRaidShared::RaidCloseRequest& request) {
    const auto reason = static_cast<RaidCloseReason>(request.reason());
    require(turn.player.raid && turn.player.raid->id == request.raid_id());
    require(reason == RaidCloseReason::ByUI || reason == RaidCloseReason::NothingToDo);
    closeRaid(turn, reason);
}

} // namespace

void startRaid(Turn& turn, std::uint64_t hostId) {
    // Both conditions are checked before the energy is paid, so a refusal because of them costs
    // nothing.
    require(!turn.player.raid);
    require(!healthyCats(turn).empty(), HomeNotificationType::NoArmyForRaid);
    turn.pay({{"energy", numbers("raids.energy").integer()}});
    // The hint of the last raid is shown for as long as its item exists, so it has to go before a
    // new raid begins.
    for (const Item* outcome : turn.home.all(RAID_OUTCOME))
        turn.home.remove(*outcome);

    // The counter is kept on the gate and is raised before use, so the first raid has the id
    // 1000000000001 and no id comes twice.
    const std::int32_t count = ++turn.home.the(Type::debug_devGate).hidden["raids"];
    Raid& raid = turn.player.raid.emplace(Raid{.id = FIRST_RAID_ID + count, .hostId = hostId});
    raid.place.lastId = ItemId::RAID_BIT;
    furnishRaid(turn, levelOfHost(turn, hostId));
    turn.tellHome();

    // The client first learns of the raid, then how its items are described, and only then gets
    // the items from tellRaid.
    MsgRaidShared::NotificationRaidOpened opened;
    opened.set_raid_id(raid.id);
    opened.set_host_data(hostId);
    turn.send(opened);
    turn.send(raidDescriptors(raid.id));
    tellRaid(turn);
}

void closeRaid(Turn& turn, RaidCloseReason reason) {
    MsgRaidShared::NotificationRaidClosed closed;
    // The id must be read before settleRaid, which leaves the player without a raid. value()
    // throws if none is running.
    closed.set_raid_id(turn.player.raid.value().id);
    closed.set_reason(static_cast<std::int32_t>(reason));
    *closed.mutable_result() = settleRaid(turn);
    turn.tellHome();
    turn.send(closed);
}

void tellRaid(Turn& turn) {
    turn.tellHome();
    // The counts of the tools are updated before the news is collected, so a bought or used tool
    // shows up in the same message.
    stockRaidTools(turn);
    MsgItems::ItemList list;
    turn.address(list, turn.player.raid->id);
    if (turn.player.raid->place.tellNews(list))
        turn.send(std::move(list));
}

void addRaids(RuleBook& book) {
    book.config.set_raid_energy_price(numbers("raids.energy").integer());
    book.describe(Type::debug_devGate, HomeItemClass::devGate);
    book.describe(RAID_OUTCOME, HomeItemClass::hint)
        .resource("style", "conf_hint_script_raid_all_hurt", 1)
        .resource("style", "conf_hint_script_raid_all_taken", 2);
    book.moveIn.emplace_back("raids", [](Turn& turn) { turn.home.add(Type::debug_devGate); });
    book.actions[{Type::debug_devGate, ActionChoice::Activate}] = raidFromGate;
    // The cheat raids the player's own id, which the normal way through the gate refuses.
    book.actions[{Type::debug_devGate, ActionChoice::Cheat}] = [](Turn& turn, Item&, const Action&) {
        require(turn.player.mayCheat);
        startRaid(turn, turn.player.id);
    };
    book.onMessage<MsgRaidShared::RaidCloseRequest>(answerCloseRequest);

    // A client that logs in knows of no raid, so a running one is settled.
    book.logIn.emplace_back([](Turn& turn) {
        // Unlike closeRaid, this sends no closing message, but the final rewards are given all the
        // same.
        if (turn.player.raid)
            settleRaid(turn);
    });
}

} // namespace quintfell::rules
