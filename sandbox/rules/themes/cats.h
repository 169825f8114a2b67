#pragma once

#include "protocol/cat_skills.h"
#include "sandbox/rules/turn.h"

namespace quintfell::rules {

// What makes one cat differ from another.
struct Cat {
    std::int32_t species = 0;
    std::int32_t level = 1;
    std::int32_t exp = 0; // since the cat reached its level
    SkillLevels skills{};

    static Cat of(const Item& item);

    // Returns the cat that the two become in a merge. The client predicts it with the same calculation.
    static Cat merged(const Cat& first, const Cat& second);

    // Returns a cat of this level and a random species of its grade, halfway to the next level.
    static Cat hatched(std::int32_t level, const Dice& dice);

    bool operator==(const Cat&) const = default;
};

Item& addCat(Turn& turn, const Cat& cat);

HomeCatState healthOf(const Item& cat);

// Returns the healthy cats, highest levels first.
std::vector<Item*> healthyCats(Turn& turn);

// Adds experience, and returns how much of it the cat could take: only a merge leads beyond its grade.
std::int32_t gainExp(Item& cat, std::int32_t exp);

// Changes the cat's health. An injury heals by itself after a while; a coma doesn't.
void setHealth(Turn& turn, Item& cat, HomeCatState health);

// Makes the cat healthy, and counts this as a deed for quests.
void cure(Turn& turn, Item& cat);

} // namespace quintfell::rules
