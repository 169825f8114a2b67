// There is always one quest. Its state is its place in the chain, counted from 1, and chooses its style. A hint of the
// same state leads to what the quest asks for.

#include "sandbox/rules/rule_book.h"
#include "sandbox/rules/themes/themes.h"

#include <algorithm>

namespace quintfell::rules {

namespace {

constexpr Type QUEST = Type::debug_questCollectFish;
constexpr Type WAY = Type::debug_questLine;

Numbers rowOfQuest(const Item& quest) {
    // States count from 1, rows from 0.
    return numbers("quests.chain").at(quest.state - 1);
}

// The place counts from 0. After the end of the chain, the quests go on from the place in
// quests.again: in a chain of 10 with 4 there, the quest after state 10 has state 5.
void offerQuest(Turn& turn, std::int32_t place) {
    Item& quest = turn.home.add(QUEST);
    quest.state = 1 + (place < numbers("quests.chain").size() ? place : numbers("quests.again").integer());
    // Marks the quest as new until the player has read it.
    quest.bit = true;
}

void refreshQuest(Turn& turn) {
    Item& quest = turn.home.the(QUEST);
    const Numbers row = rowOfQuest(quest);
    quest.num2 = row["times"].integer();
    // Progress stops at what the quest asks for, so equality is enough to tell that it is
    // completed. Deeds beyond that stay in the player's count.
    quest.num1 = std::min(turn.player.deeds[row["deed"].text()], quest.num2);
    quest.flags["isCompleted"] = quest.num1 == quest.num2;
    // Replaces all numbers, so that none of an earlier reward remain. The reward's goods follow as
    // rewardType0, rewardNum0 and so on.
    quest.nums = {{"rewardExp", row["exp"].integer()}};
    const Goods reward = goodsOf(row["reward"]);
    for (std::size_t at = 0; at < reward.size(); ++at) {
        quest.nums[concat("rewardType", at)] = reward[at].packedType();
        quest.nums[concat("rewardNum", at)] = reward[at].num;
    }
}

// Updates the hint to the current quest. Adds a new hint if the player has followed the last one.
void refreshWay(Turn& turn) {
    const std::vector<Item*> ways = turn.home.all(WAY);
    (ways.empty() ? turn.home.add(WAY) : *ways.front()).state = turn.home.the(QUEST).state;
}

void claimQuest(Turn& turn, Item& quest, const Action&) {
    // The flag and num2 come from the last refreshQuest, not from a fresh look at the deeds.
    require(quest.flags["isCompleted"]);
    const Numbers row = rowOfQuest(quest);
    // Takes away only what this quest needed. If 7 deeds were done for a quest of 5, the other 2
    // count for the next quest with the same deed.
    turn.player.deeds[row["deed"].text()] -= quest.num2;
    turn.give(goodsOf(row["reward"]));
    turn.give({{"exp", row["exp"].integer()}});
    // A state counted from 1 is also the next quest's place counted from 0. The old quest is
    // removed last because its state is still needed here.
    offerQuest(turn, quest.state);
    turn.home.remove(quest);
}

void completeQuest(Turn& turn, std::int32_t) {
    const Item& quest = turn.home.the(QUEST);
    // Adds just the missing deeds, such as 3 if 2 of 5 are done. The quest still has to be
    // claimed.
    turn.player.deeds[rowOfQuest(quest)["deed"].text()] += quest.num2 - quest.num1;
}

} // namespace

void addQuests(RuleBook& book) {
    Descriptor quests = book.describe(QUEST, HomeItemClass::quest);
    Descriptor ways = book.describe(WAY, HomeItemClass::hint);
    std::int32_t state = 0;
    for (const Numbers& row : numbers("quests.chain").entries()) {
        // Counts up before the style is set, so the first row belongs to state 1, and the hint
        // below gets the same state as its quest.
        quests.resource("style", "conf_quest_" + row["deed"].text(), ++state);
        ways.resource("style", "conf_quest_way_" + row["deed"].text(), state);
    }
    book.moveIn.emplace_back("quests", [](Turn& turn) { offerQuest(turn, turn.beginnings()["quest"].integer()); });
    book.refresh.emplace_back(refreshQuest);
    book.refresh.emplace_back(refreshWay);
    book.actions[{QUEST, ActionChoice::MarkRead}] = [](Turn&, Item& quest, const Action&) { quest.bit = false; };
    book.actions[{QUEST, ActionChoice::Collect}] = claimQuest;
    book.actions[{WAY, ActionChoice::Default}] = [](Turn& turn, Item& way, const Action&) { turn.home.remove(way); };
    book.cheats[WAY] = completeQuest;
}

} // namespace quintfell::rules
