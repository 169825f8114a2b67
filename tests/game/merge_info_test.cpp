#include "tests/game/home_test.h"

namespace quintfell {
namespace {

class MergeTest : public HomeTest {
protected:
    MergeTest() {
        configure(R"({catLevelupFactor: 10, catMergeExpFactor: 0.5, catMergeSkillFactor: 0.5, catMergePriceFactor: 3,
            catLevelForSkillsNum: [0, 5, 10], catGrade: [{minLevel: 1, maxLevel: 12, species: [
            {name: thief, index: 0, theftFactor: 1, defenseFactor: 1}, {name: fighter, index: 1, attackFactor: 1}]}]})");
    }

    // Returns the ids of both cats, and the position of the second cat among its candidates: "1+2 1/3".
    std::string choice() const {
        const auto id = [](const HomeCat* cat) { return cat ? cat->id() : 0; };
        return concat(id(merge.firstCatOrNull()), "+", id(merge.secondCatOrNull()), " ", merge.indexOfSecondCat() + 1,
                      "/", merge.secondCandidatesNum());
    }

    MergeInfo& merge = home.merge();
};

TEST_F(MergeTest, ForetellsTheMergedCat) {
    const auto first = addCat("{id: 1, bit: true, num1: 3, expNum: 5, skillTheft: 3, skillDefense: 2}");
    const auto second =
        addCat("{id: 2, bit: true, num1: 5, expNum: 12, skillTheft: 1, skillAttack: 4, skillDefense: 2}");
    merge.selectFirstCat(*first);
    EXPECT_EQ(merge.result().level, 5);
    EXPECT_EQ(merge.result().expNum, 29);
    EXPECT_EQ(merge.result().skills, (SkillLevels{0, 4, 0, 0}));
    EXPECT_EQ(merge.result().skillLevel(4), 0);
    EXPECT_EQ(merge.result().speciesIdx, 1);
    EXPECT_EQ(merge.result().priceSouls, 24);

    items.change("{id: 2, bit: true, num1: 12, expNum: 323}");
    home.updateCat(*second);
    EXPECT_EQ(merge.result().level, 12);
    EXPECT_EQ(merge.result().expNum, 340);

    home.removeCat(*second);
    EXPECT_EQ(merge.result().level, 0);
    EXPECT_EQ(merge.result().speciesIdx, -1);
}

TEST_F(MergeTest, OffersTheOtherCatsOfTheSameGrade) {
    const std::vector cats{addCat("{id: 1, bit: true, grade: -5}"), addCat("{id: 2, bit: true, grade: -5}"),
                           addCat("{id: 3, bit: true, grade: -5}"), addCat("{id: 4, grade: -5}"),
                           addCat("{id: 5, bit: true, grade: 2147483647}")};
    Changes changes(merge.changed());
    merge.selectNextSecondCat();
    merge.selectFirstCat(*cats[3]);
    EXPECT_EQ(log.take(), Lines{"W [MergeInfo][selectFirstCat] cat can't merge"});
    EXPECT_EQ(choice(), "0+0 0/0");

    merge.selectFirstCat(*cats[0]);
    merge.selectFirstCat(*cats[0]);
    EXPECT_EQ(changes.take(), 1);
    home.updateCat(*cats[0]);
    EXPECT_EQ(choice(), "1+2 1/2");
    merge.selectPrevSecondCat();
    EXPECT_EQ(choice(), "1+3 2/2");
    EXPECT_EQ(merge.secondCatLastSwitchDir(), SwitchDirection::PREV);
    merge.selectFirstCat(*cats[2]);
    EXPECT_EQ(choice(), "3+1 2/2");
    merge.selectNextSecondCat();
    EXPECT_EQ(choice(), "3+2 1/2");

    items.change("{id: 3, grade: -5}");
    home.updateCat(*cats[2]);
    EXPECT_EQ(choice(), "0+0 0/0");
    merge.selectFirstCat(*cats[0]);
    EXPECT_EQ(choice(), "1+2 1/1");
    merge.selectFirstCat(*cats[4]);
    EXPECT_EQ(choice(), "5+0 0/0");
}

TEST_F(MergeTest, StartsOnceInFiveSecondsEvenWhenAnswered) {
    const auto first = addCat("{id: 1, bit: true, num1: 1}");
    const auto second = addCat("{id: 2, bit: true, num1: 1}");
    merge.selectFirstCat(*second);
    merge.startMerge();

    const auto incubator = items.make<Incubator>("{id: 5}");
    Changes changes(merge.changed());
    home.incubator().updateAgent(*incubator);
    EXPECT_EQ(changes.take(), 1);
    merge.startMerge();
    incubator->acknowledgeUpdate();
    merge.startMerge();
    EXPECT_EQ(sent.take(), Lines{"who: 7 item: 5 choice: 0 arg1: 2 arg2: 1 debug_value: 0"});

    clock.nextFrame(5001);
    merge.startMerge();
    EXPECT_EQ(sent.take().size(), 1U);
}

TEST_F(MergeTest, NamesTheFirstObstacle) {
    using enum MergeInfo::Obstacle;
    const auto lonely = addCat("{id: 1, bit: true}");
    merge.selectFirstCat(*lonely);
    const struct {
        const char *item, *descriptor;
        MergeInfo::Obstacle obstacle;
    } cases[] = {{"{timeTo: 0}", "{disabled: true, active: true}", LOCKED},
                 {"{timeTo: 0}", "{active: true}", PRODUCT_READY},
                 {"{timeTo: 0}", "{}", IN_PRODUCTION},
                 {"{}", "{}", NO_OTHER_CAT}};
    for (const auto& [item, descriptor, obstacle] : cases) {
        const auto incubator = items.make<Incubator>(item, descriptor);
        home.incubator().updateAgent(*incubator);
        home.incubator().updateAgent(*incubator);
        EXPECT_EQ(merge.obstacle(), obstacle) << descriptor;
        home.incubator().removeAgent(*incubator);
    }
    EXPECT_EQ(merge.obstacle(), NO_MERGER);

    home.incubator().updateAgent(*items.make<Incubator>("{}"));
    const auto other = addCat("{id: 2, bit: true}");
    EXPECT_EQ(merge.obstacle(), NONE);
}

} // namespace
} // namespace quintfell
