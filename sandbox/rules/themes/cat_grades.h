#pragma once

#include "protocol/cat_skills.h"
#include "sandbox/rules/numbers.h"

namespace quintfell::rules {

struct Species {
    std::int32_t index = 0; // through all grades, from 0
    std::string name;
    SkillLevels talents{};
};

// The cats of some levels. Only those of one grade can merge.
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

// From a list of four.
SkillLevels skillLevelsOf(const Numbers& list);

} // namespace quintfell::rules
