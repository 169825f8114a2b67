// The incubator hatches a new cat for souls, or merges two of one grade into a better one.

#include "sandbox/rules/rule_book.h"
#include "sandbox/rules/themes/cats.h"
#include "sandbox/rules/themes/construction.h"
#include "sandbox/rules/themes/themes.h"

namespace quintfell::rules {

namespace {

// The cat is settled when the work starts and stays in hidden until it is collected. Assigning the
// first three values also drops older entries, which emplace wouldn't overwrite.
void putIntoIncubator(Item& incubator, const Cat& cat) {
    incubator.hidden = {{"species", cat.species}, {"level", cat.level}, {"exp", cat.exp}};
    for (std::size_t skill = 0; skill < cat.skills.size(); ++skill)
        incubator.hidden.emplace(SKILL_KEYS[skill], cat.skills[skill]);
}

Cat takeOutOfIncubator(Item& incubator) {
    // Empties the incubator while reading it, so a cat can't be taken out twice. The keys must
    // match those of putIntoIncubator.
    ByName<std::int32_t> kept = std::exchange(incubator.hidden, {});
    Cat cat{kept["species"], kept["level"], kept["exp"]};
    for (std::size_t skill = 0; skill < cat.skills.size(); ++skill)
        cat.skills[skill] = kept[std::string(SKILL_KEYS[skill])];
    return cat;
}

void refreshIncubator(Turn& turn) {
    Item& incubator = turn.home.the(Type::debug_incubator);
    const Numbers level = Construction::thisLevel(incubator);
    const Numbers next = Construction::nextLevel(incubator);
    incubator.nums["catLevel"] = level["catLevel"].integer();
    incubator.nums["nextCatLevel"] = next["catLevel"].integer();
    incubator.nums["soulsForCat"] = level["souls"].integer();
    incubator.nums["nextSoulsForCat"] = next["souls"].integer();
    incubator.longs = {{"duration", level["hatchTime"].duration()},
                       {"nextProductionTime", next["hatchTime"].duration()}};
}

void startHatching(Turn& turn, Item& incubator, const Action&) {
    const Numbers level = Construction::thisLevel(incubator);
    Construction::startProduction(turn, incubator, level["hatchTime"].duration());
    // The new cat needs a place: if cats.most is 20, hatching starts with 19 cats at home but not
    // with 20. Merging needs no such check, since it replaces two cats with one.
    require(std::ssize(turn.home.all(Type::debug_cat)) < numbers("cats.most").integer(),
            HomeNotificationType::TooManyCatsToIncubate);
    turn.pay({{"souls", level["souls"].integer()}});
    putIntoIncubator(incubator, Cat::hatched(level["catLevel"].integer(), turn.dice));
}

// The two cats are given up at the start, and the incubator keeps only the result of their merge.
void startMerging(Turn& turn, Item& incubator, const Action& action) {
    Construction::startProduction(turn, incubator, Construction::numbersOf(incubator)["mergeTime"].duration());
    const Item* first = turn.home.find(action.arg1(), Type::debug_cat);
    const Item* second = turn.home.find(action.arg2(), Type::debug_cat);
    // Both ids must belong to cats at home and differ, or one cat could be merged with itself.
    require(first && second && first != second && first->bit && second->bit);
    require(first->nums.at("grade") == second->nums.at("grade"));
    require(std::ssize(turn.home.all(Type::debug_cat)) >= numbers("cats.leastToMerge").integer(),
            HomeNotificationType::TooFewCatsToMerge);
    // The price grows with the sum of both cats' num1: 4 and 6 at 10 souls per level cost 100
    // souls.
    turn.pay({{"souls", (first->num1 + second->num1) * numbers("cats.merge.soulsPerLevel").integer()}});
    putIntoIncubator(incubator, Cat::merged(Cat::of(*first), Cat::of(*second)));
    turn.home.notify(HomeNotificationType::MergeStarted, {incubator.id, first->id, second->id});
    // The cats go last, because the price, the merged cat and the notification are all read from
    // them.
    turn.home.remove(*first);
    turn.home.remove(*second);
    turn.count("merge");
}

void collectCat(Turn& turn, Item& incubator, const Action&) {
    // Refuses unless a product is ready, so this has to come before the hidden cat is taken out.
    // It also frees the incubator for new work.
    Construction::takeProduct(incubator);
    turn.home.notify(HomeNotificationType::CatBorn, {addCat(turn, takeOutOfIncubator(incubator)).id});
    turn.count("hatch");
}

} // namespace

void addIncubator(RuleBook& book) {
    Construction::add(book, Type::debug_incubator, HomeItemClass::incubator);
    book.refresh.emplace_back(refreshIncubator);
    book.actions[{Type::debug_incubator, ActionChoice::Activate}] = startHatching;
    book.actions[{Type::debug_incubator, ActionChoice::Default}] = startMerging;
    book.actions[{Type::debug_incubator, ActionChoice::Collect}] = collectCat;
}

} // namespace quintfell::rules
