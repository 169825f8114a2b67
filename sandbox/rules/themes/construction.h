#pragma once

#include "sandbox/rules/turn.h"

namespace quintfell::rules {

struct RuleBook;

// The common rules of incubator, factory and soul storage. They are locked below a player level, work on one product or
// upgrade at a time, and keep a product until it is collected. Every wait can be skipped for coins.
namespace Construction {

void add(RuleBook& book, Type type, HomeItemClass itemClass);

// Returns the construction's part of numbers.yaml.
Numbers numbersOf(const Item& item);

// Returns the row of the construction's level in numbers.yaml.
Numbers thisLevel(const Item& item);

// Returns the row of the next level, or that of the current one if it is the highest.
Numbers nextLevel(const Item& item);

// Starts the timer of a product. Refuses if the construction is locked or busy, or if a product waits to be collected.
// The caller stores in the item what is being made.
void startProduction(Turn& turn, Item& item, std::int64_t duration);

// Removes the finished product. Refuses if there is none.
void takeProduct(Item& item);

} // namespace Construction

} // namespace quintfell::rules
