#pragma once

#include "protocol/cat_skills.h"
#include "sandbox/rules/turn.h"

namespace quintfell::rules {

// What makes one cat differ from another.
struct Cat {
    std::int32_t species = 0;
    std::int32_t level = 1;
    std::int32_t exp = 0; // within the level
    SkillLevels skills{};

    static Cat of(const Item& item);

    // The cat that the two become. The client predicts it by the same steps.
    static Cat merged(const Cat& first, const Cat& second);

    // Of any species of its grade, halfway through its level.
    static Cat hatched(std::int32_t level, const Dice& dice);

    bool operator==(const Cat&) const = default;
};

Item& addCat(Turn& turn, const Cat& cat);

HomeCatState healthOf(const Item& cat);

// The highest levels first.
std::vector<Item*> healthyCats(Turn& turn);

// Answers how much of it the cat could take: only a merge leads beyond its grade.
std::int32_t gainExp(Item& cat, std::int32_t exp);

// An injury heals by itself in time; a coma does not.
void setHealth(Turn& turn, Item& cat, HomeCatState health);

// Makes it healthy, which is a deed.
void cure(Turn& turn, Item& cat);

} // namespace quintfell::rules
