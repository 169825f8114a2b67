// Now and then a friend sends a gift, until the inbox is full. The controller's timer runs until the next gift.

#include "core/text/concat.h"
#include "sandbox/rules/neighbours.h"
#include "sandbox/rules/rule_book.h"
#include "sandbox/rules/themes/themes.h"

#include <algorithm>

namespace quintfell::rules {

namespace {

// Picks one of the kinds at random and stores its first amount in a new box, to be paid out by
// claimGifts. It doesn't check for room, so callers that care must do so.
void receiveGift(Turn& turn, std::int64_t senderId) {
    const Numbers kinds = numbers("gifts.kinds");
    const Amount gift = goodsOf(kinds.at(turn.dice(kinds.size()))).front();
    Item& box = turn.home.add(Type::debug_giftBox);
    box.num1 = gift.packedType();
    box.num2 = gift.num;
    box.num3 = senderId;
    turn.player.gifted.erase(concat(senderId));
}

// Does nothing while a gift is already on its way, so it can run at each refresh without moving
// the timer.
void awaitGift(Turn& turn) {
    Item& controller = turn.home.the(Type::debug_giftController);
    const bool hasRoom = std::ssize(turn.home.all(Type::debug_giftBox)) < numbers("gifts.most").integer();
    if (controller.timer || !hasRoom || !turn.brings(Surprise::GIFTS))
        return;
    const std::int32_t least = numbers("gifts.interval.least").integer();
    // Both limits can occur: with 60 and 90 the dice adds 0 to 30 to the 60 seconds, and the
    // factor turns them into milliseconds.
    turn.startTimer(controller, 1000 * (least + turn.dice(numbers("gifts.interval.most").integer() - least + 1)));
}

void letAFriendGive(Turn& turn, Item&) {
    std::vector<Neighbour> friends;
    std::ranges::copy_if(neighbours(), std::back_inserter(friends), &Neighbour::isFriend);
    // Needs at least one neighbour who is a friend, since the dice picks from this list.
    if (turn.brings(Surprise::GIFTS))
        receiveGift(turn, static_cast<std::int64_t>(friends.at(turn.dice(static_cast<int>(friends.size()))).id));
    // Counts the box just added. If the inbox is now full, no timer starts until a refresh finds
    // room again.
    awaitGift(turn);
}

void claimGifts(Turn& turn, Item&, const Action&) {
    for (const Item* box : turn.home.all(Type::debug_giftBox)) {
        // The box holds the packed type of its goods, which has to be turned back into a name
        // before they can be given.
        turn.give({{nameOfGoods(box->num1).value(), box->num2}});
        turn.home.remove(*box);
    }
}

} // namespace

void addGifts(RuleBook& book) {
    book.describe(Type::debug_giftController, HomeItemClass::giftController);
    book.describe(Type::debug_giftBox, HomeItemClass::giftBox);
    book.moveIn.emplace_back("gifts", [](Turn& turn) { turn.home.add(Type::debug_giftController); });
    book.refresh.emplace_back(awaitGift);
    book.timers[Type::debug_giftController] = letAFriendGive;
    book.actions[{Type::debug_giftController, ActionChoice::Collect}] = claimGifts;
    // The cheat's number is the sender's id. The gift arrives at once, even if the inbox is full
    // or gifts are not due.
    book.cheats[Type::debug_giftController] = [](Turn& turn, std::int32_t senderId) {
        require(senderId > 0);
        receiveGift(turn, senderId);
    };
}

} // namespace quintfell::rules
