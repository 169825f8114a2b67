// At home, the item of a tool is a pack for sale. In a raid, it counts how many the player holds. A tool that is bought
// during a raid is selected at once.

#include "sandbox/rules/rule_book.h"
#include "sandbox/rules/themes/raids/raids.h"
#include "sandbox/rules/themes/themes.h"

namespace quintfell::rules {

namespace {

// The type is derived from the name of the goods, so a tool has the same type at home and in the
// raid. buyPack relies on this to find the raid's item by the type of the pack.
Type typeOfTool(const Numbers& tool) {
    return static_cast<Type>(packedTypeOf(tool.key()));
}

RaidItemClass classOfTool(const Numbers& tool) {
    return RAID_ITEM_CLASS_NAMES.fromStr(tool["helps"].text());
}

void buyPack(const Numbers& tool, Turn& turn, Item& pack, const Action&) {
    // The number of tools in the pack was put into num1 by the refresh rule in addRaidTools.
    turn.pay(goodsOf(tool["price"]));
    turn.give({{tool.key(), pack.num1}});
    if (!turn.player.raid)
        return;
    Location& place = turn.player.raid->place;
    // The id must be that of the raid's item, not of the pack at home that was bought. tellRaid
    // then updates the count and sends the news.
    place.notify(RaidNotificationType::ActivationRequested, {.arg1 = place.the(pack.type).id});
    tellRaid(turn);
}

} // namespace

void describeRaidTools(MsgItemsDesc::ClientItemDescriptorList& descriptors) {
    for (const Numbers& tool : numbers("raids.tools").entries())
        Descriptor(descriptors, typeOfTool(tool), classOfTool(tool));
}

// Runs before each list of raid news. The first call adds the items and later ones update them, so
// a tool that is used up stays in the raid with a count of 0.
void stockRaidTools(Turn& turn) {
    Location& place = turn.player.raid->place;
    for (const Numbers& tool : numbers("raids.tools").entries()) {
        const Type type = typeOfTool(tool);
        Item& item = place.all(type).empty() ? place.add(type) : place.the(type);
        item.num1 = tool["power"].integer();
        item.num2 = turn.player.held(tool.key());
        item.nums["originalId"] = turn.home.the(type).id;
        item.hidden["helps"] = static_cast<std::int32_t>(classOfTool(tool));
    }
}

void addRaidTools(RuleBook& book) {
    for (const Numbers& tool : numbers("raids.tools").entries()) {
        const Type type = typeOfTool(tool);
        // The pack shows a single price, so only the first entry is taken, whereas buyPack charges
        // the whole list.
        const Amount price = goodsOf(tool["price"]).at(0);
        const std::int32_t size = tool["pack"].integer();
        book.describe(type, HomeItemClass::raidTool).resource("style", styleOfGoods(tool.key()));
        book.moveIn.emplace_back(tool.key(), [=](Turn& turn) { turn.home.add(type); });
        // The rules run long after this loop, so they capture copies of its variables.
        book.refresh.emplace_back([=](Turn& turn) {
            Item& pack = turn.home.the(type);
            pack.num1 = size;
            pack.nums = {{"priceType", price.packedType()}, {"priceNum", price.num}};
        });
        book.actions[{type, ActionChoice::BuyAndActivate}] = std::bind_front(buyPack, tool);
    }
}

} // namespace quintfell::rules
