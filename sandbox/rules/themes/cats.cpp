// The cats of a home: their health and their skills.

#include "sandbox/rules/themes/cats.h"

#include "sandbox/rules/rule_book.h"
#include "sandbox/rules/themes/cat_grades.h"
#include "sandbox/rules/themes/themes.h"

#include <algorithm>
#include <numeric>

namespace quintfell::rules {

namespace {

// A skill at level 0 counts as unknown.
std::int32_t skillsKnownBy(const Cat& cat) {
    return SKILL_NUM - static_cast<std::int32_t>(std::ranges::count(cat.skills, 0));
}

// The price grows with the sum of all skills, whichever is raised next: with a base of 10 and 5
// per level, skills of 2, 1, 0 and 0 cost 10 + 5 * 3 = 25.
std::int32_t skillPriceFor(const Cat& cat) {
    return numbers("cats.skillPrice.base").integer() + numbers("cats.skillPrice.perSkillLevel").integer() *
                                                           std::accumulate(cat.skills.begin(), cat.skills.end(), 0);
}

void refreshCats(Turn& turn) {
    for (Item* item : turn.home.all(Type::debug_cat)) {
        const Cat cat = Cat::of(*item);
        const bool isSkillable = skillsAllowedAt(cat.level) > 0;
        // The bit is set for a healthy cat below the highest level of all grades, so it stays set
        // at the top of a lower grade.
        item->bit = healthOf(*item) == HomeCatState::Normal && cat.level < highestCatLevel();
        item->flags = {{"isSkillable", isSkillable}, {"isReadyToLearnFirstSkill", isSkillable && !skillsKnownBy(cat)}};
        // raiseSkill computes its price with the same function, so both must keep using it for the
        // shown and the paid price to agree. The price is shown even while the first skill is
        // free.
        item->nums["skillUpgradePriceStars"] = skillPriceFor(cat);
    }
}

// Raises the skill and returns its new level. The cat's very first skill is free. A new skill is refused if the cat
// can't have more at its level.
std::int32_t raiseSkill(Turn& turn, Item& item, std::uint32_t skill) {
    // This copy keeps the skills as they were, so the checks, the price and the count below all
    // refer to the time before the raise.
    const Cat cat = Cat::of(item);
    // Must come before the index is used. The number is unsigned, so one comparison covers the
    // whole range.
    require(skill < cat.skills.size());
    require(cat.skills[skill] > 0 || skillsKnownBy(cat) < skillsAllowedAt(cat.level));
    if (skillsKnownBy(cat) > 0)
        turn.pay({{"stars", skillPriceFor(cat)}});
    // Only the very first skill counts as "learn". A second new skill counts as "train", just like
    // a higher level of a known one.
    turn.count(skillsKnownBy(cat) > 0 ? "train" : "learn");
    return ++item.nums[std::string(SKILL_KEYS[skill])];
}

void moveCatsIn(Turn& turn) {
    for (const Numbers& row : turn.beginnings()["cats"].entries()) {
        // A row without "exp" starts at 0, and one without "skills" knows none.
        Item& cat = addCat(turn, {speciesNamed(row["species"].text()), row["level"].integer(), row.integerOr("exp", 0),
                                  row.has("skills") ? skillLevelsOf(row["skills"]) : SkillLevels{}});
        if (row.has("health"))
            setHealth(turn, cat, HOME_CAT_STATE_NAMES.fromStr(row["health"].text()));
    }
}

void describeGrade(const Grade& grade, MsgConfig::ProtoCatGrade& described) {
    described.set_min_level(grade.minLevel);
    described.set_max_level(grade.maxLevel);
    for (const Species& species : grade.species) {
        MsgConfig::ProtoCatSpecies& entry = *described.add_species();
        entry.set_name(species.name);
        entry.set_index(species.index);
        entry.set_theft_factor(species.talents[0]);
        entry.set_attack_factor(species.talents[1]);
        entry.set_defense_factor(species.talents[2]);
        entry.set_intelligence_factor(species.talents[3]);
    }
}

// Takes these values from the same entries of numbers.yaml that the rules read, such as the factor
// in gainExp, so the client and the server reckon alike.
void configureCats(MsgConfig::SharedConfig& config) {
    const Numbers cats = numbers("cats");
    config.set_min_cats_num(cats["least"].integer());
    config.set_min_cats_num_to_merge(cats["leastToMerge"].integer());
    config.set_max_cats_num(cats["most"].integer());
    config.set_cat_levelup_factor(cats["levelupFactor"].integer());
    config.set_cat_merge_exp_factor(cats["merge.expFactor"].real());
    config.set_cat_merge_skill_factor(cats["merge.skillFactor"].real());
    config.set_cat_merge_price_factor(cats["merge.soulsPerLevel"].integer());
    for (const Numbers& level : cats["levelForSkills"].entries())
        config.add_cat_level_for_skills_num(level.integer());
    for (const Grade& grade : grades())
        describeGrade(grade, *config.add_cat_grade());
}

void spawnCats(Turn& turn, std::int32_t num) {
    // The cats are counted anew in each round, so spawning stops at the limit however large the
    // number is. Zero or less adds none.
    for (; num > 0 && std::ssize(turn.home.all(Type::debug_cat)) < numbers("cats.most").integer(); --num)
        addCat(turn, Cat::hatched(1 + turn.dice(highestCatLevel()), turn.dice));
}

// 0 makes all cats well; 1 injures a healthy one, and 2 puts it into a coma.
void cheatHealth(Turn& turn, std::int32_t health) {
    require(health >= 0 && health <= static_cast<std::int32_t>(HomeCatState::InComa));
    for (Item* cat : turn.home.all(Type::debug_cat)) {
        if (health == 0)
            setHealth(turn, *cat, HomeCatState::Normal);
        else if (healthOf(*cat) == HomeCatState::Normal)
            return setHealth(turn, *cat, static_cast<HomeCatState>(health));
    }
}

} // namespace

// Reads the numbers with at(), which throws if a key is absent. The item must therefore come from
// addCat, which writes them all.
Cat Cat::of(const Item& item) {
    Cat cat{item.nums.at("species"), item.num1, item.nums.at("expNum")};
    for (std::size_t skill = 0; skill < cat.skills.size(); ++skill)
        cat.skills[skill] = item.nums.at(std::string(SKILL_KEYS[skill]));
    return cat;
}

Item& addCat(Turn& turn, const Cat& cat) {
    Item& item = turn.home.add(Type::debug_cat);
    item.num1 = cat.level;
    // The grade is stored just once. It stays right because gainExp doesn't raise a cat beyond its
    // grade.
    item.nums = {{"species", cat.species}, {"grade", gradeOf(cat.level).number}, {"expNum", cat.exp}};
    for (std::size_t skill = 0; skill < cat.skills.size(); ++skill)
        item.nums.emplace(SKILL_KEYS[skill], cat.skills[skill]);
    return item;
}

HomeCatState healthOf(const Item& cat) {
    return static_cast<HomeCatState>(cat.num2);
}

std::vector<Item*> healthyCats(Turn& turn) {
    std::vector<Item*> cats = turn.home.all(Type::debug_cat);
    std::erase_if(cats, [](const Item* cat) { return healthOf(*cat) != HomeCatState::Normal; });
    // The highest level comes first, and equal cats keep their order. attackBoss relies on this:
    // it takes cats from the front up to its limit, and a defeat injures the last one taken.
    std::ranges::stable_sort(cats, std::greater(), &Item::num1);
    return cats;
}

// Adds the points one by one and returns how many the cat could take. With a factor of 100, a cat
// of level 2 needs 200 points: from 198, a gain of 3 leads to 199, then to level 3 with 0, then to
// 1. At the top of its grade the cat would stop at one point below the next level, and the rest is
// lost.
std::int32_t gainExp(Item& cat, std::int32_t exp) {
    std::int32_t& held = cat.nums["expNum"];
    for (std::int32_t gained = 0; gained < exp; ++gained) {
        if (held + 1 < numbers("cats.levelupFactor").integer() * cat.num1) {
            ++held;
        } else if (cat.num1 < gradeOf(cat.num1).maxLevel) {
            ++cat.num1;
            held = 0;
        } else {
            return gained;
        }
    }
    return exp;
}

void setHealth(Turn& turn, Item& cat, HomeCatState health) {
    cat.num2 = static_cast<std::int32_t>(health);
    // Drops the timer of the former state, so that a cat that is cured or falls into a coma isn't
    // cured by it later. Only an injury starts a new one.
    cat.timer.reset();
    if (health == HomeCatState::Injured)
        turn.startTimer(cat, numbers("cats.injuryTime").duration());
}

// Also serves as the timer's rule, so an injury that heals by itself counts as a "cure".
// cheatHealth calls setHealth directly and counts nothing.
void cure(Turn& turn, Item& cat) {
    setHealth(turn, cat, HomeCatState::Normal);
    turn.count("cure");
}

void addCats(RuleBook& book) {
    configureCats(book.config);
    book.describe(Type::debug_cat, HomeItemClass::cat).resource("style", "conf_home_cat");
    book.moveIn.emplace_back("cats", moveCatsIn);
    book.refresh.emplace_back(refreshCats);
    book.timers[Type::debug_cat] = cure;
    book.actions[{Type::debug_cat, ActionChoice::LearnSkill}] = [](Turn& turn, Item& cat, const Action& action) {
        // The new level is 1 only if the skill was unknown: a skill at 2 would give 3 and is
        // refused here.
        require(raiseSkill(turn, cat, action.arg1()) == 1);
    };
    book.actions[{Type::debug_cat, ActionChoice::UpgradeSkill}] = [](Turn& turn, Item& cat, const Action& action) {
        // Any new level will do, so this action can also bring a new skill if the cat may have one
        // more.
        raiseSkill(turn, cat, action.arg1());
    };
    book.spawns[Type::debug_cat] = spawnCats;
    book.cheats[Type::debug_cat] = cheatHealth;
}

} // namespace quintfell::rules
