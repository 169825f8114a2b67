#pragma once

#include "sandbox/rules/turn.h"

namespace quintfell::rules {

struct RuleBook;

// What incubator, factory and soul storage have in common: they are locked below a player level, work on one thing at
// a time, keep the product until it is collected, and grow by upgrades. Every wait can be skipped for coins.
namespace Construction {

void add(RuleBook& book, Type type, HomeItemClass itemClass);

// Its part of numbers.yaml, the row of its level, and that of the next one; at the top, the same again.
Numbers numbersOf(const Item& item);
Numbers thisLevel(const Item& item);
Numbers nextLevel(const Item& item);

// Refuses unless it is open and has nothing to do. What is being made is for the caller to note in the item.
void startProduction(Turn& turn, Item& item, std::int64_t duration);

// Refuses unless a product is ready.
void takeProduct(Item& item);

} // namespace Construction

} // namespace quintfell::rules
