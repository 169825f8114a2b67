/*
 * Multiplies the factors of the target and the visiting cat, lets the inventory modify the
 * product, and limits the result last.
 */
#include "game/raid/gameplay_calculator.h"

#include "game/inventory.h"
#include "servermodel/config/gamec.h"
#include "servermodel/raid/raid_targets.h"

#include <algorithm>

namespace quintfell {

// Limits the chance to the range. Returns `least` if that is above `most`.
static double limitedChance(double chance, double least, double most) {
    // With limits of 5 and 95, 120 becomes 95 and 2 becomes 5. std::clamp would be undefined for
    // crossed limits.
    return std::max(std::min(most, chance), least);
}

double GameplayCalculator::theftChancePercent(const FishBox& target, const VisitorCat& thief,
                                              const Inventory& inventory, const Gamec& gamec) {
    // Limiting comes after the modifiers, so tools can't lift the chance above the maximum.
    return limitedChance(inventory.applyTheftModifiers(target.theftChanceFactor() * thief.theftChanceFactor()),
                         gamec.theftChanceMin(), gamec.theftChanceMax());
}

double GameplayCalculator::killChancePercent(const HostCat& victim, const VisitorCat& killer,
                                             const Inventory& inventory, const Gamec& gamec) {
    return limitedChance(inventory.applyAttackModifiers(victim.killChanceFactor() * killer.killChanceFactor()),
                         gamec.killChanceMin(), gamec.killChanceMax());
}

} // namespace quintfell
