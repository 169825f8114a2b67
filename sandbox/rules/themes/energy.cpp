// Energy comes back by itself, one at a time, or all at once for coins.

#include "sandbox/rules/rule_book.h"
#include "sandbox/rules/themes/themes.h"

namespace quintfell::rules {

namespace {

void refreshEnergy(Turn& turn) {
    Item& energy = turn.home.the(Type::debug_energy);
    energy.num1 = turn.player.held("energy");
    energy.num2 = numbers("energy.max").integer();
    energy.nums["refillPriceCoins"] = numbers("energy.refillPrice").integer();
    // A running timer is left alone, since restarting it at each refresh would put off the next
    // energy. At the maximum there is nothing to wait for.
    if (energy.num1 >= energy.num2)
        energy.timer.reset();
    else if (!energy.timer)
        turn.startTimer(energy, numbers("energy.restoreTime").duration());
}

// Works with the amounts and the price that refreshEnergy stored in the item. Full energy is
// refused, so no coins are spent for nothing.
void refillEnergy(Turn& turn, Item& energy, const Action&) {
    require(energy.num1 < energy.num2);
    turn.pay({{"coins", energy.nums["refillPriceCoins"]}});
    turn.set("energy", energy.num2);
    turn.count("skip");
}

} // namespace

void addEnergy(RuleBook& book) {
    book.describe(Type::debug_energy, HomeItemClass::energy);
    book.moveIn.emplace_back("energy", [](Turn& turn) { turn.home.add(Type::debug_energy); });
    book.refresh.emplace_back(refreshEnergy);
    // Gives a single energy. The wait for the next one is started by refreshEnergy if the maximum
    // isn't reached.
    book.timers[Type::debug_energy] = [](Turn& turn, Item&) { turn.give({{"energy", 1}}); };
    book.actions[{Type::debug_energy, ActionChoice::Default}] = refillEnergy;
}

} // namespace quintfell::rules
