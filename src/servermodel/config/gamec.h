#pragma once

#include "protocol/cat_skills.h"
#include "protocol/messages.h"

#include <array>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace quintfell {

// The constants of the game as the server sent them last, and the formulas by which the client foretells what the
// server will do. Before the first configuration all is 0 or empty. Results wrap to 32 bits.
class Gamec {
public:
    // The server's numbers size three tables, so these end here.
    static constexpr int MAX_TABLE_SIZE = 10'000;

    void applySharedConfig(const MsgConfig::SharedConfig& config);

    int minCatsNum() const { return m_minCatsNum; }
    int minCatsNumToMerge() const { return m_minCatsNumToMerge; }
    int maxCatsNum() const { return m_maxCatsNum; }
    int raidEnergyPrice() const { return m_raidEnergyPrice; }
    int bossEnergyPrice() const { return m_bossEnergyPrice; }

    // In percent.
    int killChanceMin() const { return m_killChanceMin; }
    int killChanceMax() const { return m_killChanceMax; }
    int theftChanceMin() const { return m_theftChanceMin; }
    int theftChanceMax() const { return m_theftChanceMax; }

    int catExpForNextLevel(int currentLevel) const;
    int catTotalExp(int currentLevel, int expNum) const;
    int catLevelFromTotalExp(int totalExp) const;

    // What a cat has gathered within its level and what it needs to pass it: "5/30".
    std::string catExpStats(int currentLevel, int expNum) const;

    // The cat is at the top of its grade, and only a merge takes it further.
    bool isCatExpMaxedOut(int level, int expNum) const;

    // The larger value counts whole, the smaller one by a share.
    int catMergeExp(int cat1Exp, int cat2Exp) const;
    int catMergeSkill(int cat1Skill, int cat2Skill) const;
    int mergePriceSouls(int cat1Level, int cat2Level) const;

    int skillsNumAllowed(int catLevel) const;
    const std::vector<int>& debug_skillsAllowedByCatLevel() const { return m_skillsAllowedByCatLevel; }

    // Keeps so many of the highest skills; among equals, the first.
    static SkillLevels truncateSkills(const SkillLevels& skills, int num);

    // -1 when the level has no grade, or its grade no species.
    int indexOfMergedCatSpecies(int level, const SkillLevels& skills) const;

    // An unknown index gives the name of the first species; an unknown name gives -1.
    std::string catSpeciesName(int speciesIdx) const;
    int indexOfCatSpecies(std::string_view name) const;

    // In coins, for every hour begun of the milliseconds that are left.
    int constructionUpgradeBoostPrice(double timeLeft) const;

private:
    struct CatSpecies {
        int index;
        std::array<double, SKILL_NUM> selectorSkillFactors;
    };

    struct CatGrade {
        int maxLevel;
        std::vector<CatSpecies> species;
    };

    struct BoostPriceZone {
        int coinsPerHour;
        int activeForHours; // where it ends, counted from the first hour of all
    };

    void readSkillsAllowed(const MsgConfig::SharedConfig& config);
    void readGrades(const MsgConfig::SharedConfig& config);
    void readSpeciesNames(const MsgConfig::SharedConfig& config);
    const CatGrade* findGrade(int level) const;

    int m_minCatsNum = 0;
    int m_minCatsNumToMerge = 0;
    int m_maxCatsNum = 0;
    int m_catLevelupFactor = 0;
    double m_catMergeExpFactor = 0;
    double m_catMergeSkillFactor = 0;
    int m_catMergePriceFactor = 0;
    int m_raidEnergyPrice = 0;
    int m_bossEnergyPrice = 0;
    int m_killChanceMin = 0;
    int m_killChanceMax = 0;
    int m_theftChanceMin = 0;
    int m_theftChanceMax = 0;
    std::vector<BoostPriceZone> m_upgradeBoostPriceZones;
    std::vector<int> m_skillsAllowedByCatLevel;
    std::vector<std::string> m_catSpeciesNames;
    std::vector<CatGrade> m_catGrades;
    std::vector<std::size_t> m_catGradeByLevelMinusOne;
};

} // namespace quintfell
