/*
 * Reads the grades and species of cats once and answers questions about levels from that list. The
 * order of the rows matters: gradeOf takes the first grade whose maxLevel is high enough, and the
 * last row gives the highest level of all. The list therefore has to rise and must not be empty.
 */
#include "sandbox/rules/themes/cat_grades.h"

#include "core/text/concat.h"

#include <algorithm>
#include <set>
#include <stdexcept>

namespace quintfell::rules {

static std::vector<Grade> readGrades() {
    std::vector<Grade> read;
    std::set<std::int32_t> taken;
    for (const Numbers& row : numbers("cats.grades").entries()) {
        // A grade's number is its place in the list, starting at 1.
        Grade grade{static_cast<std::int32_t>(read.size()) + 1, row["levels"].at(0).integer(),
                    row["levels"].at(1).integer()};
        for (const Numbers& species : row["species"].entries()) {
            const std::int32_t number = species["number"].integer();
            if (!taken.insert(number).second)
                throw std::logic_error(concat("two species have the number ", number));
            grade.species.push_back({number, species["name"].text(), skillLevelsOf(species["talents"])});
        }
        read.push_back(grade);
    }
    return read;
}

const std::vector<Grade>& grades() {
    static const std::vector<Grade> all = readGrades();
    return all;
}

const Grade& gradeOf(std::int32_t level) {
    const auto found = std::ranges::find_if(grades(), [&](const Grade& grade) { return level <= grade.maxLevel; });
    // A level above all grades falls into the last one.
    return found != grades().end() ? *found : grades().back();
}

std::int32_t highestCatLevel() {
    return grades().back().maxLevel;
}

std::int32_t speciesNamed(std::string_view name) {
    for (const Grade& grade : grades())
        for (const Species& species : grade.species)
            if (species.name == name)
                return species.index;
    throw std::logic_error(concat("there is no species ", name));
}

// The entry at place n is the level needed for n skills, starting with n = 0, hence the -1. With
// 1, 3 and 6, level 4 reaches two entries and allows one skill. A level below the first entry
// gives -1.
std::int32_t skillsAllowedAt(std::int32_t level) {
    const auto isReached = [&](const Numbers& needed) { return needed.integer() <= level; };
    return static_cast<std::int32_t>(std::ranges::count_if(numbers("cats.levelForSkills").entries(), isReached)) - 1;
}

SkillLevels skillLevelsOf(const Numbers& list) {
    return {list.at(0).integer(), list.at(1).integer(), list.at(2).integer(), list.at(3).integer()};
}

} // namespace quintfell::rules
