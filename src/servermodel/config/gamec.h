#pragma once

#include "protocol/cat_skills.h"
#include "protocol/messages.h"

#include <array>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace quintfell {

// The game's constants from the server, and the formulas with which the client predicts the server's results. Before
// the first configuration the constants are 0 or empty. Results wrap to 32 bits.
class Gamec {
public:
    // The largest size of the three tables whose size the server decides.
    static constexpr int MAX_TABLE_SIZE = 10'000;

    void applySharedConfig(const MsgConfig::SharedConfig& config);

    int minCatsNum() const { return m_minCatsNum; }
    int minCatsNumToMerge() const { return m_minCatsNumToMerge; }
    int maxCatsNum() const { return m_maxCatsNum; }
    int raidEnergyPrice() const { return m_raidEnergyPrice; }
    int bossEnergyPrice() const { return m_bossEnergyPrice; }

    // All chances are in percent.
    int killChanceMin() const { return m_killChanceMin; }
    int killChanceMax() const { return m_killChanceMax; }
    int theftChanceMin() const { return m_theftChanceMin; }
    int theftChanceMax() const { return m_theftChanceMax; }

    int catExpForNextLevel(int currentLevel) const;
    int catTotalExp(int currentLevel, int expNum) const;
    int catLevelFromTotalExp(int totalExp) const;

    // Returns the experience within the level and the amount that the level needs, such as "5/30".
    std::string catExpStats(int currentLevel, int expNum) const;

    // True if the cat has reached the end of its grade, so that only a merge takes it further.
    bool isCatExpMaxedOut(int level, int expNum) const;

    // Returns the larger value plus a part of the smaller one.
    int catMergeExp(int cat1Exp, int cat2Exp) const;
    int catMergeSkill(int cat1Skill, int cat2Skill) const;

    int mergePriceSouls(int cat1Level, int cat2Level) const;

    int skillsNumAllowed(int catLevel) const;
    const std::vector<int>& debug_skillsAllowedByCatLevel() const { return m_skillsAllowedByCatLevel; }

    // Keeps the `num` highest skills and sets the others to 0. Of equal skills the first ones are kept.
    static SkillLevels truncateSkills(const SkillLevels& skills, int num);

    // Returns -1 if there is no grade for the level, or if the grade has no species.
    int indexOfMergedCatSpecies(int level, const SkillLevels& skills) const;

    // The name of an unknown index is that of the first species. The index of an unknown name is -1.
    std::string catSpeciesName(int speciesIdx) const;
    int indexOfCatSpecies(std::string_view name) const;

    // Returns the price in coins, which counts each started hour. The remaining time is in milliseconds.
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
        int activeForHours; // the last hour with this price, counted from now; ignored in the last zone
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
