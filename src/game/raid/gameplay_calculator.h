#pragma once

namespace quintfell {

class FishBox;
class Gamec;
class HostCat;
class Inventory;
class VisitorCat;

// Computes the chances that the server uses, in percent. They include the chosen tools and the game's limits.
namespace GameplayCalculator {

double theftChancePercent(const FishBox& target, const VisitorCat& thief, const Inventory& inventory,
                          const Gamec& gamec);
double killChancePercent(const HostCat& victim, const VisitorCat& killer, const Inventory& inventory,
                         const Gamec& gamec);

} // namespace GameplayCalculator

} // namespace quintfell
