/*
 * Turns a SharedConfig message into tables, and answers from them what cats need, cost and become
 * when they level up or merge, and what an upgrade boost costs. applySharedConfig must run first,
 * as the queries read what it fills. Levels start at 1: m_catGradeByLevelMinusOne leads from level
 * - 1 to an index in m_catGrades, and findGrade does that step for the queries. MAX_TABLE_SIZE
 * limits the tables that are indexed by level or species.
 */
#include "servermodel/config/gamec.h"

#include "core/collection/entry.h"
#include "core/logger/logger.h"
#include "core/math/numbers.h"
#include "core/text/concat.h"
#include "protocol/MsgConfig.pb.h"

#include <algorithm>
#include <cmath>
#include <numeric>

namespace quintfell {

namespace {

constexpr double HOUR_MS = 3'600'000;

// Adds a share of the smaller value to the larger: 10 and 6 with a share of 0.5 give 13, in either
// order.
int mergedValue(int first, int second, double shareOfSmaller) {
    return wrappedSum(std::max(first, second), toInt32(shareOfSmaller * std::min(first, second)));
}

void warnIfTableIsCut(std::int64_t wanted, std::string_view table) {
    if (wanted > Gamec::MAX_TABLE_SIZE)
        Logger::warning(concat("[Gamec] too many ", table, ": only ", Gamec::MAX_TABLE_SIZE, " are kept"));
}

} // namespace

// The readers append to their tables, so without the reset a second configuration would be added
// to the first.
void Gamec::applySharedConfig(const MsgConfig::SharedConfig& config) {
    *this = {};
    m_minCatsNum = config.min_cats_num();
    m_minCatsNumToMerge = config.min_cats_num_to_merge();
    m_maxCatsNum = config.max_cats_num();
    m_catLevelupFactor = config.cat_levelup_factor();
    m_catMergeExpFactor = config.cat_merge_exp_factor();
    m_catMergeSkillFactor = config.cat_merge_skill_factor();
    m_catMergePriceFactor = config.cat_merge_price_factor();
    m_raidEnergyPrice = config.raid_energy_price();
    m_bossEnergyPrice = config.boss_energy_price();
    m_killChanceMin = config.kill_chance_min();
    m_killChanceMax = config.kill_chance_max();
    m_theftChanceMin = config.theft_chance_min();
    m_theftChanceMax = config.theft_chance_max();
    for (const auto& zone : config.upgrade_boost_price_zones())
        m_upgradeBoostPriceZones.push_back({zone.coins_per_hour(), zone.active_for_hours()});
    readSkillsAllowed(config);
    readGrades(config);
    readSpeciesNames(config);
}

int Gamec::catExpForNextLevel(int currentLevel) const {
    return wrappedProduct(m_catLevelupFactor, currentLevel);
}

// Adds up the cost of all levels below this one: with factor 100, level 3 and 50 points the result
// is 100 + 200 + 50 = 350.
int Gamec::catTotalExp(int currentLevel, int expNum) const {
    return wrappedSum(expNum, toInt32(0.5 * m_catLevelupFactor * currentLevel * (currentLevel - 1.0)));
}

// The inverse of catTotalExp: 350 points at factor 100 give 0.5 * (1 + sqrt(29)) = 3.19, so level
// 3. The cap is the number of levels that have a grade.
int Gamec::catLevelFromTotalExp(int totalExp) const {
    const int level = toInt32(0.5 * (1 + std::sqrt(1 + 8.0 * totalExp / m_catLevelupFactor)));
    return std::min(level, static_cast<int>(m_catGradeByLevelMinusOne.size()));
}

std::string Gamec::catExpStats(int currentLevel, int expNum) const {
    return concat(expNum, "/", catExpForNextLevel(currentLevel));
}

// True from one point short of the next level, and only at the last level of a grade: with factor
// 100 and maxLevel 5, from 499 points on. The 64-bit sum can't overflow.
bool Gamec::isCatExpMaxedOut(int level, int expNum) const {
    const CatGrade* grade = findGrade(level);
    return grade && grade->maxLevel == level && std::int64_t{expNum} + 1 >= catExpForNextLevel(level);
}

int Gamec::catMergeExp(int cat1Exp, int cat2Exp) const {
    return mergedValue(cat1Exp, cat2Exp, m_catMergeExpFactor);
}

int Gamec::catMergeSkill(int cat1Skill, int cat2Skill) const {
    return mergedValue(cat1Skill, cat2Skill, m_catMergeSkillFactor);
}

int Gamec::mergePriceSouls(int cat1Level, int cat2Level) const {
    return wrappedProduct(wrappedSum(cat1Level, cat2Level), m_catMergePriceFactor);
}

int Gamec::skillsNumAllowed(int catLevel) const {
    if (const int* allowed = entry(m_skillsAllowedByCatLevel, catLevel))
        return *allowed;
    return m_skillsAllowedByCatLevel.empty() ? 0 : m_skillsAllowedByCatLevel.back();
}

// Keeps the `num` highest skills in their places and sets the others to 0. Among equals the
// earlier place wins: 3, 5, 3, 1 with num 2 becomes 3, 5, 0, 0.
SkillLevels Gamec::truncateSkills(const SkillLevels& skills, int num) {
    SkillLevels kept{};
    for (int place = 0; place < SKILL_NUM; ++place) {
        int ahead = 0;
        for (int other = 0; other < SKILL_NUM; ++other)
            if (skills[other] > skills[place] || (skills[other] == skills[place] && other < place))
                ++ahead;
        if (ahead < num)
            kept[place] = skills[place];
    }
    return kept;
}

int Gamec::indexOfMergedCatSpecies(int level, const SkillLevels& skills) const {
    const CatGrade* grade = findGrade(level);
    if (!grade)
        return -1;
    const CatSpecies* best = nullptr;
    int bestScore = 0; // a whole number, so a later score of 2.3 beats an earlier one of 2.5
    for (const CatSpecies& species : grade->species) {
        const double score =
            std::inner_product(skills.begin(), skills.end(), species.selectorSkillFactors.begin(), 0.0);
        // The first species is taken whatever its score, so a grade with only negative scores
        // still yields one.
        if (!best || bestScore < score) {
            best = &species;
            bestScore = toInt32(score);
        }
    }
    return best ? best->index : -1;
}

std::string Gamec::catSpeciesName(int speciesIdx) const {
    if (const std::string* name = entry(m_catSpeciesNames, speciesIdx))
        return *name;
    return m_catSpeciesNames.empty() ? "" : m_catSpeciesNames.front();
}

// Gaps in the table hold empty names, so an empty name must give -1 and not the first gap.
int Gamec::indexOfCatSpecies(std::string_view name) const {
    const auto place = std::ranges::find(m_catSpeciesNames, name);
    return name.empty() || place == m_catSpeciesNames.end() ? -1 : static_cast<int>(place - m_catSpeciesNames.begin());
}

// Takes milliseconds and charges started hours, so 1.5 hours count as 2. activeForHours is the
// hour at which a zone ends, not its length, so the zones must come in ascending order. With 10
// coins until hour 2, 5 until hour 4 and 2 in the last zone, 6 hours cost 20 + 10 + 4 = 34.
int Gamec::constructionUpgradeBoostPrice(double timeLeft) const {
    const int hours = toInt32(std::ceil(std::max(0.0, std::trunc(timeLeft)) / HOUR_MS));
    int price = 0;
    int covered = 0;
    for (const BoostPriceZone& zone : m_upgradeBoostPriceZones) {
        if (covered >= hours)
            break;
        // The last zone covers all remaining hours, whatever its own limit says.
        const bool isLast = &zone == &m_upgradeBoostPriceZones.back();
        const int until = isLast ? hours : std::min(hours, zone.activeForHours);
        price = wrappedSum(price, wrappedProduct(zone.coinsPerHour, wrappedDifference(until, covered)));
        covered = until;
    }
    return price;
}

// Entry n of the message is the level from which n skills are allowed. The entries 0, 1, 5 give
// the table 0, 1, 1, 1, 1, 2 for the levels 0 to 5.
void Gamec::readSkillsAllowed(const MsgConfig::SharedConfig& config) {
    const auto& levelForSkillsNum = config.cat_level_for_skills_num();
    if (levelForSkillsNum.empty())
        return;
    const std::int64_t highest = std::max(0, *std::max_element(levelForSkillsNum.begin(), levelForSkillsNum.end()));
    warnIfTableIsCut(highest + 1, "skill levels");
    int allowed = 0;
    for (int level = 0; level <= highest && level < MAX_TABLE_SIZE; ++level) {
        // A loop and not a single test, since several entries may name the same level.
        while (allowed + 1 < levelForSkillsNum.size() && levelForSkillsNum[allowed + 1] <= level)
            ++allowed;
        m_skillsAllowedByCatLevel.push_back(allowed);
    }
}

// The grades follow each other from level 1 on. Each covers the number of levels that the configuration gives.
void Gamec::readGrades(const MsgConfig::SharedConfig& config) {
    std::int64_t levels = 0;
    for (const auto& message : config.cat_grade()) {
        CatGrade& grade = m_catGrades.emplace_back(CatGrade{.maxLevel = message.max_level()});
        // indexOfMergedCatSpecies pairs these factors with the skill levels by position, so their
        // order must be that of SkillLevels.
        for (const auto& species : message.species())
            grade.species.push_back({species.index(),
                                     {species.theft_factor(), species.attack_factor(), species.defense_factor(),
                                      species.intelligence_factor()}});
        levels += std::max<std::int64_t>(0, std::int64_t{message.max_level()} - message.min_level() + 1);
        // resize gives this grade's index only to the added entries. Grades for levels 1 to 5 and
        // 6 to 10 make five entries of 0 and then five of 1.
        m_catGradeByLevelMinusOne.resize(std::min<std::int64_t>(levels, MAX_TABLE_SIZE), m_catGrades.size() - 1);
    }
    warnIfTableIsCut(levels, "cat levels");
}

void Gamec::readSpeciesNames(const MsgConfig::SharedConfig& config) {
    std::int64_t wanted = 0;
    for (const auto& grade : config.cat_grade()) {
        for (const auto& species : grade.species()) {
            const int index = species.index();
            wanted = std::max(wanted, std::int64_t{index} + 1);
            // `wanted` has already counted the index, so a species that is skipped for a too large
            // index still causes the warning below.
            if (index < 0 || index >= MAX_TABLE_SIZE)
                continue;
            m_catSpeciesNames.resize(std::max<std::size_t>(m_catSpeciesNames.size(), index + 1));
            m_catSpeciesNames[index] = species.name();
        }
    }
    warnIfTableIsCut(wanted, "species");
    for (std::size_t index = 0; index < m_catSpeciesNames.size(); ++index)
        if (m_catSpeciesNames[index].empty())
            Logger::warning(concat("[Gamec] no name found for species index ", index));
}

const Gamec::CatGrade* Gamec::findGrade(int level) const {
    if (const std::size_t* grade = entry(m_catGradeByLevelMinusOne, wrappedDifference(level, 1)))
        return &m_catGrades[*grade];
    Logger::warning(concat("[Gamec] _level is out of known grades range: ", level));
    return nullptr;
}

} // namespace quintfell
