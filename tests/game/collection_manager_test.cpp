#include "tests/game/home_test.h"

namespace quintfell {
namespace {

// The second of the three recipes can't be shown, so the third is at position 1.
class CollectionsTest : public HomeTest {
protected:
    CollectionsTest() {
        configure(R"({collectionRecipe: [{price: {packedType: 1}, mainResult: [{packedType: 1}, {packedType: 2}]},
            {price: {packedType: 9}},
            {price: {packedType: 1}, mainResult: [{packedType: 2, num: 6}, {packedType: 9}],
             ingredient: [{packedType: 1, num: 1}, {packedType: 2, num: 2}, {packedType: 3, num: 3}]}]})");
        log.take();
        for (const char* name : {"piece1_0", "piece1_1", "piece1_2", "result1", "result-1", "result6"})
            subscriptions.push_back(
                signals.subscribe(name, [this, name] { heard.push_back(concat(frame, " ", name)); }));
    }

    void play(int frames) {
        while (frames-- > 0) {
            ++frame;
            juggler.tick();
        }
    }

    std::string shown() {
        const MaterialsManager& materials = home.materials();
        return concat(materials.itemLocalNum(1), " ", materials.itemLocalNum(2), " ", materials.itemLocalNum(3));
    }

    CollectionManager& collections = home.collections();
    int frame = 0;
    Lines heard;
    std::vector<Subscription> subscriptions;
};

TEST_F(CollectionsTest, BuildsTheRecipeThatTheRowShows) {
    EXPECT_EQ(collections.recipeScroll().length(), 2);
    EXPECT_EQ(collections.recipeAtRow(0)->definedResultOrNull(), nullptr);
    collections.recipeScroll().setIndex(1);
    const CollectionRecipe& recipe = *collections.recipeAtRow(0);
    EXPECT_EQ(recipe.definedResultOrNull()->num(), 6);
    EXPECT_EQ(collections.ingredientAtRow(0, 2)->num(), 3);
    EXPECT_EQ(collections.ingredientAtRow(1, 0), nullptr);

    collections.build(recipe);
    const auto builder = items.make<CollectionBuilder>("{id: 5}");
    collections.updateBuilder(*builder);
    collections.build(recipe);
    collections.build(recipe);
    EXPECT_EQ(sent.take(), Lines{"who: 7 item: 5 arg1: 2 debug_value: 0"});

    collections.playBuild(2, {});
    collections.build(recipe);
    EXPECT_EQ(sent.take().size(), 1U);
}

TEST_F(CollectionsTest, IngredientsLeaveOneByOneEvenWhenTheRecipesAreReplaced) {
    collections.playBuild(2, {ItemUnit(2, 6, EarnableDesc::EMPTY)});
    configure("{}");
    EXPECT_EQ(shown(), "1 2 0");
    play(3);
    EXPECT_EQ(shown(), "1 0 0");
    play(9);
    EXPECT_EQ(shown(), "0 0 0");
    EXPECT_EQ(heard, (Lines{"0 piece1_2", "3 piece1_1", "6 piece1_0", "11 result1"}));
    EXPECT_TRUE(collections.scrollLock().isLocked());
    EXPECT_EQ(windows, Lines{});

    play(1);
    EXPECT_TRUE(collections.scrollLock().isFree());
    EXPECT_EQ(windows, Lines{"window_result"});
    EXPECT_EQ(collections.lastBuildResult().at(0).num(), 6);
}

TEST_F(CollectionsTest, BuildsQueueAndAnUnknownOneStillShowsItsResult) {
    collections.recipeScroll().setIndex(1);
    collections.playBuild(0, {});
    collections.playBuild(7, {});
    EXPECT_EQ(log.take(), Lines{"W [CollectionManager] built recipe not found: 7"});
    play(13);
    EXPECT_EQ(heard, (Lines{"5 result-1", "12 result6"}));
    EXPECT_TRUE(collections.scrollLock().isLocked());
    play(1);
    EXPECT_TRUE(collections.scrollLock().isFree());
    EXPECT_EQ(windows.size(), 2U);
}

} // namespace
} // namespace quintfell
