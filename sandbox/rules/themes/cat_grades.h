#pragma once

#include "protocol/cat_skills.h"
#include "sandbox/rules/numbers.h"

namespace quintfell::rules {

struct Species {
    std::int32_t index = 0; // the species' number in numbers.yaml, unique in all grades
    std::string name;
    SkillLevels talents{};
};

// A range of cat levels, with the species that occur there. Only cats of the same grade can merge.
struct Grade {
    std::int32_t number = 1;
    std::int32_t minLevel = 1;
    std::int32_t maxLevel = 1;
    std::vector<Species> species;
};

const std::vector<Grade>& grades();
const Grade& gradeOf(std::int32_t level);
std::int32_t highestCatLevel();
std::int32_t speciesNamed(std::string_view name);
std::int32_t skillsAllowedAt(std::int32_t level);

// Reads a list of four levels: theft, attack, defense and intelligence.
SkillLevels skillLevelsOf(const Numbers& list);

} // namespace quintfell::rules
