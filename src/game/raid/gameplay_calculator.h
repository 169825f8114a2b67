#pragma once

namespace quintfell {

class FishBox;
class Gamec;
class HostCat;
class Inventory;
class VisitorCat;

// The chances with which the server rolls, in percent: with the tools that are chosen, and within the game's limits.
namespace GameplayCalculator {

double theftChancePercent(const FishBox& target, const VisitorCat& thief, const Inventory& inventory,
                          const Gamec& gamec);
double killChancePercent(const HostCat& victim, const VisitorCat& killer, const Inventory& inventory,
                         const Gamec& gamec);

} // namespace GameplayCalculator

} // namespace quintfell
