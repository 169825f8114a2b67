/*
 * Pins down the arithmetic that Gamec does with the shared config: experience, skills, species and
 * prices. Each test builds a Gamec from a small YAML config through gamecOf and compares its
 * answers with numbers worked out by hand. Log catches the warnings that Gamec writes while it
 * takes in a config or answers a question.
 */
#include "protocol/MsgConfig.pb.h"
#include "servermodel/config/gamec.h"
#include "tests/support/log.h"
#include "tests/support/test_items.h"

#include <gtest/gtest.h>

namespace quintfell {
namespace {

using Lines = std::vector<std::string>;

Gamec gamecOf(std::string_view yaml) {
    Gamec gamec;
    gamec.applySharedConfig(*testMessage<MsgConfig::SharedConfig>(yaml));
    return gamec;
}

TEST(Gamec, CountsExperience) {
    Log log;
    const Gamec gamec = gamecOf(R"({catLevelupFactor: 10, catMergeExpFactor: 0.5, catMergeSkillFactor: 0.25,
        catGrade: [{minLevel: 1, maxLevel: 10}, {minLevel: 5, maxLevel: 3}, {minLevel: 11, maxLevel: 12}]})");
    EXPECT_EQ(gamec.catExpStats(3, 5), "5/30");
    // Level n takes 10 * n to complete, so level 5 starts at 10 + 20 + 30 + 40 = 100, and 12 more
    // make 112. The reverse search stops at 12, the highest level of any grade, and gives 0 for a
    // negative total.
    EXPECT_EQ(gamec.catTotalExp(5, 12), 112);
    for (const auto& [total, level] : {std::pair{35, 3}, {30, 3}, {29, 2}, {0, 1}, {-1, 0}, {-100, 0}, {1000, 12}})
        EXPECT_EQ(gamec.catLevelFromTotalExp(total), level) << total;
    // The larger amount counts in full and the smaller by its factor, with the fraction dropped:
    // 112 + 35 * 0.5 = 129.5 gives 129, and 8 + 5 * 0.25 = 9.25 gives 9.
    EXPECT_EQ(gamec.catMergeExp(35, 112), 129);
    EXPECT_EQ(gamec.catMergeSkill(8, 5), 9);

    // A cat is maxed out at the last level of its grade, one point short of the next level: level
    // 10 takes 100, so 99 is enough and 98 is not. At level 9 even 89 of 90 does not count, as the
    // grade goes on.
    EXPECT_TRUE(gamec.isCatExpMaxedOut(10, 99));
    EXPECT_TRUE(gamec.isCatExpMaxedOut(12, 119));
    EXPECT_FALSE(gamec.isCatExpMaxedOut(10, 98));
    EXPECT_FALSE(gamec.isCatExpMaxedOut(9, 89));
    EXPECT_FALSE(gamec.isCatExpMaxedOut(13, 999));
    EXPECT_EQ(log.take(), Lines{"W [Gamec] _level is out of known grades range: 13"});
}

TEST(Gamec, KeepsTheSkillsThatALevelAllows) {
    const Gamec gamec = gamecOf("{catLevelForSkillsNum: [0, 5, 10, 20]}");
    for (const auto& [level, allowed] : {std::pair{4, 0}, {5, 1}, {19, 2}, {20, 3}, {21, 3}, {-1, 3}})
        EXPECT_EQ(gamec.skillsNumAllowed(level), allowed) << level;
    EXPECT_EQ(Gamec::truncateSkills({3, 5, 5, 1}, 2), (SkillLevels{0, 5, 5, 0}));
    // Of equal skills the earlier one stays. Dropped skills become 0 and keep their places.
    EXPECT_EQ(Gamec::truncateSkills({3, 5, 5, 1}, 1), (SkillLevels{0, 5, 0, 0}));
    EXPECT_EQ(Gamec::truncateSkills({2, 2, 2, 2}, 3), (SkillLevels{2, 2, 2, 0}));
}

TEST(Gamec, ChoosesAndNamesSpecies) {
    Log log;
    const Gamec gamec = gamecOf(R"({catGrade: [
        {minLevel: 1, maxLevel: 1, species: [{name: old, index: 0, theftFactor: 2.5, attackFactor: 1, intelligenceFactor: 1},
                                             {name: tabby, index: 2, theftFactor: 2.3, attackFactor: 1, defenseFactor: 1}]},
        {minLevel: 2, maxLevel: 2},
        {minLevel: 3, maxLevel: 3, species: [{name: ginger, index: 0}]}]})");
    EXPECT_EQ(log.take(), Lines{"W [Gamec] no name found for species index 1"});
    // At level 1 a single attack point scores the same for both species, and the later one, tabby,
    // wins. In the last two cases defense speaks for tabby and intelligence for old, so the larger
    // skill decides.
    const std::pair<SkillLevels, int> cases[] = {
        {{1, 0, 0, 0}, 2}, {{0, 3, 0, 0}, 0}, {{0, 0, 2, 1}, 2}, {{0, 0, 1, 2}, 0}};
    for (const auto& [skills, species] : cases)
        EXPECT_EQ(gamec.indexOfMergedCatSpecies(1, skills), species);
    EXPECT_EQ(gamec.indexOfMergedCatSpecies(2, {}), -1);

    // Names are shared by all grades: ginger comes later with index 0 and replaces old. An index
    // outside the list falls back to the name at 0, while the gap at 1 stays empty.
    for (const auto& [index, name] : {std::pair{2, "tabby"}, {1, ""}, {-1, "ginger"}, {3, "ginger"}})
        EXPECT_EQ(gamec.catSpeciesName(index), name);
    EXPECT_EQ(gamec.indexOfCatSpecies("tabby"), 2);
    EXPECT_EQ(gamec.indexOfCatSpecies("old"), -1);
    EXPECT_EQ(gamec.indexOfCatSpecies(""), -1);
}

TEST(Gamec, PricesEveryHourBegunByItsZone) {
    // The hours of a zone count from the start, not from the end of the zone before, and the last
    // zone has no end. 30 hours cost 2 * 10 + 4 * 5 + 24 * 2 = 88. One millisecond past a full
    // hour is charged as another hour.
    const Gamec gamec = gamecOf(R"({upgradeBoostPriceZones: [{coinsPerHour: 10, activeForHours: 2},
        {coinsPerHour: 5, activeForHours: 6}, {coinsPerHour: 2, activeForHours: 7}]})");
    constexpr double HOUR = 3'600'000;
    const std::pair<double, int> cases[] = {{-5 * HOUR, 0}, {0.5, 0},           {1, 10},         {HOUR + 1, 20},
                                            {2 * HOUR, 20}, {2 * HOUR + 1, 25}, {30 * HOUR, 88}, {600 * HOUR, 1228}};
    for (const auto& [timeLeft, price] : cases)
        EXPECT_EQ(gamec.constructionUpgradeBoostPrice(timeLeft), price) << timeLeft;
}

TEST(Gamec, BearsHugeNumbersAndNoneAtAll) {
    Log log;
    Gamec gamec = gamecOf(R"({catLevelupFactor: 2147483647, catMergePriceFactor: 2, catMergeExpFactor: 1,
        catLevelForSkillsNum: [0, 5, 2147483647],
        catGrade: [{minLevel: -2147483648, maxLevel: 2147483647, species: [{name: a}, {name: b, index: 2147483647}]}]})");
    EXPECT_EQ(log.take().size(), 3U);
    EXPECT_EQ(gamec.skillsNumAllowed(INT32_MAX), 1);
    EXPECT_EQ(gamec.indexOfMergedCatSpecies(10'000, {}), 0);
    EXPECT_EQ(gamec.indexOfMergedCatSpecies(10'001, {}), -1);
    EXPECT_EQ(gamec.indexOfMergedCatSpecies(INT32_MIN, {}), -1);
    // Results wrap around in 32 bits: 2147483647 * 2 becomes -2, and 2147483647 + 1 becomes the
    // smallest int.
    EXPECT_EQ(gamec.catExpForNextLevel(2), -2);
    EXPECT_EQ(gamec.catTotalExp(2, 1), INT32_MIN);
    EXPECT_EQ(gamec.catMergeExp(INT32_MAX, 1), INT32_MIN);
    EXPECT_EQ(gamec.mergePriceSouls(INT32_MAX, 2), 2);

    // An empty config wipes the earlier one, and each question then gets 0 or an empty name.
    gamec.applySharedConfig({});
    EXPECT_EQ(gamec.catLevelFromTotalExp(35), 0);
    EXPECT_EQ(gamec.skillsNumAllowed(5), 0);
    EXPECT_EQ(gamec.catSpeciesName(0), "");
    EXPECT_EQ(gamec.constructionUpgradeBoostPrice(1e7), 0);
}

} // namespace
} // namespace quintfell
