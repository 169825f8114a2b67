// Decides which cat comes from a merge or an egg.

#include "sandbox/rules/themes/cat_grades.h"
#include "sandbox/rules/themes/cats.h"

#include <algorithm>
#include <numeric>

namespace quintfell::rules {

namespace {

std::int32_t expAtStartOf(std::int32_t level) {
    return numbers("cats.levelupFactor").integer() * level * (level - 1) / 2;
}

// Returns the larger value plus a share of the smaller one.
std::int32_t mergedValue(std::int32_t first, std::int32_t second, const Numbers& share) {
    return std::max(first, second) + static_cast<std::int32_t>(share.real() * std::min(first, second));
}

// Keeps the best skills and sets the others to 0. Of equal skills, the first ones are kept.
void keepBestSkills(SkillLevels& skills, std::int32_t count) {
    std::array<std::size_t, SKILL_NUM> order{0, 1, 2, 3};
    std::ranges::stable_sort(order, std::greater(), [&](std::size_t skill) { return skills[skill]; });
    for (const std::size_t skill : std::span(order).subspan(static_cast<std::size_t>(count)))
        skills[skill] = 0;
}

// Returns the species whose talents fit the cat's skills best, or the first of several equal ones.
std::int32_t fittestSpecies(const Cat& cat) {
    const auto fitness = [&](const Species& species) {
        return std::inner_product(cat.skills.begin(), cat.skills.end(), species.talents.begin(), 0);
    };
    return std::ranges::max_element(gradeOf(cat.level).species, {}, fitness)->index;
}

} // namespace

Cat Cat::merged(const Cat& first, const Cat& second) {
    const std::int32_t totalExp = mergedValue(expAtStartOf(first.level) + first.exp,
                                              expAtStartOf(second.level) + second.exp, numbers("cats.merge.expFactor"));
    Cat cat;
    while (cat.level < highestCatLevel() && expAtStartOf(cat.level + 1) <= totalExp)
        ++cat.level;
    cat.exp = totalExp - expAtStartOf(cat.level);
    for (std::size_t skill = 0; skill < cat.skills.size(); ++skill)
        cat.skills[skill] = mergedValue(first.skills[skill], second.skills[skill], numbers("cats.merge.skillFactor"));
    keepBestSkills(cat.skills, skillsAllowedAt(cat.level));
    cat.species = fittestSpecies(cat);
    return cat;
}

Cat Cat::hatched(std::int32_t level, const Dice& dice) {
    const std::vector<Species>& species = gradeOf(level).species;
    return {.species = species.at(static_cast<std::size_t>(dice(static_cast<std::int32_t>(species.size())))).index,
            .level = level,
            .exp = (expAtStartOf(level + 1) - expAtStartOf(level)) / 2};
}

} // namespace quintfell::rules
