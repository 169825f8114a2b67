#include "core/serialization/yaml.h"
#include "display/content_readers.h"
#include "graphics/display_node_touch.h"
#include "graphics/tree_painter.h"
#include "tests/support/allocations.h"
#include "tests/support/fake_clock.h"
#include "tests/support/fake_random.h"
#include "tests/support/letter_cat.h"
#include "tests/support/log.h"
#include "tests/support/test_resources.h"
#include "tests/support/test_sounds.h"
#include "world/cat/cat_player.h"

#include <gtest/gtest.h>

namespace quintfell {

namespace {

using CatLines = std::vector<std::string>;

class CatTest : public testing::Test {
protected:
    static void SetUpTestSuite() {
        registerDisplayReaders();
        loadLetterCat();
    }

    CatTest() { CatAnimationLib::debug_resetCache(); }

    static AnimVariatorDesc restless() {
        return AnimVariatorDesc::create(
            Archive(readYaml("{default: i, variations: [x, y], minIntervalMs: 200, maxIntervalMs: 500}")));
    }

    std::string seen() { return catMovesSeen(canvas); }

    // Plays frames of 100 ms, and adds what is seen after each frame to the story.
    void play(int frames) {
        for (int i = 0; i < frames; ++i) {
            clock.nextFrame(100);
            player->tick();
            story += seen();
        }
    }

    void tell(const char* mark) {
        player->addNotification([this, mark] { story += mark; });
    }

    FakeClock clock;
    FakeRandom random;
    Log log;
    DisplayNode canvas;
    std::string story;
    std::unique_ptr<CatPlayer> player =
        std::make_unique<CatPlayer>(canvas, AnimVariatorDesc::createByDefault("i"), 1, "");
};

class CatAnimationTest : public CatTest {
protected:
    CatAnimationTest() { player.reset(); }
};

} // namespace

TEST_F(CatAnimationTest, ShowsTheAnimationOfItsSpeciesAndLastsAsLongAsItsEffect) {
    CatAnimation cat(canvas, "fancy", 1, "");
    for (const auto& [species, expected] : {std::pair("tabby", "ae"), {"bald", "ae"}, {"siamese", "se"}}) {
        cat.setSpecies(species);
        EXPECT_EQ(seen(), expected) << species;
    }
    for (int i = 0; i < 4; ++i) {
        EXPECT_FALSE(cat.complete());
        cat.tick();
        cat.setSpecies("siamese");
        cat.update("fancy");
    }
    EXPECT_TRUE(cat.complete());
    EXPECT_EQ(CatAnimation::vecFramesNum(CatLines{"fancy", "i"}), 4 + 3);

    cat.setVisible(false);
    EXPECT_EQ(seen(), "e");
    EXPECT_EQ(log.take(), CatLines{});
}

TEST_F(CatAnimationTest, KeepsItsScaleAndWhatItWearsThroughOtherAnimations) {
    CatAnimation cat(canvas, "i", 3, "");
    cat.setSkeletonScale(2);
    cat.customize(ValueMap{{"body", "hat"}});
    EXPECT_EQ(canvas.getBounds().height, 60);
    cat.update("a");
    EXPECT_EQ(canvas.getBounds().height, 60);

    DisplayNodeTouch area;
    cat.addHitAreaTo(area);
    EXPECT_EQ(area.getBounds(), (Rectangle{-2, -4, 8, 8}));

    cat.update("fancy");
    cat.customize(ValueMap{{"body", "fur"}});
    EXPECT_EQ(canvas.getBounds().height, 20) << "the effect wears no hat";
}

TEST_F(CatAnimationTest, IsHeardWhenItBeginsAndOnlyWhereItIsSeen) {
    TestSounds sounds;
    TestResources::description("mewing", readYaml("{animation: {default: move_a}, sound: sound_tone}"));
    CatAnimation cat(canvas, "i", 1, "");
    const auto isHeard = [&] {
        return sounds.areHeardInASecond([&] {
            clock.nextFrame();
            cat.tick();
        });
    };
    EXPECT_FALSE(isHeard());
    cat.update("mewing");
    EXPECT_TRUE(isHeard());
    cat.setSpecies("tabby");
    EXPECT_FALSE(isHeard());
    cat.restart();
    EXPECT_TRUE(isHeard());
    canvas.setVisible(false);
    cat.restart();
    EXPECT_FALSE(isHeard());
}

TEST_F(CatTest, PlaysAVariationAfterARandomWaitButNotBeforeARoundIsOver) {
    for (const auto& [draw, expected] : {std::pair(0.2, "iixxiiixxi"), {0.999, "iiiiyyiiiy"}}) {
        random.next = draw;
        player = std::make_unique<CatPlayer>(canvas, restless(), 1, "");
        story.clear();
        for (int i = 0; i < 10; ++i) {
            play(1);
            player->setDefaultVariator(restless());
        }
        EXPECT_EQ(story, expected) << draw;
    }
}

TEST_F(CatTest, AQueueCutsIdlingShortAndPlaysInOrder) {
    tell("(at once)");
    player->queueVec(CatLines{"a", "", "a"});
    player->addNotification([&] { player->queue("c"); });
    tell("!");
    player->queue("b");
    player->setDefaultVariator(AnimVariatorDesc::createByDefault("s"));
    story += seen();
    play(9);
    EXPECT_EQ(story, "(at once)aaaa!bbccss");
    EXPECT_EQ(log.take(), CatLines{"W [CatPlayer][queue] empty animation -> ignore"});
}

TEST_F(CatTest, RepeatsItsLastAnimationWhileItIsLocked) {
    player->lock();
    player->lock();
    player->queueVec(CatLines{"a", "b"});
    player->unlock();
    play(9);
    tell("!");
    player->queue("c");
    player->unlock();
    play(5);
    EXPECT_EQ(story, "iiaabbbbbb!ccii");

    player->unlock();
    EXPECT_EQ(log.take(), CatLines{"W [CatPlayer] lock underflow"});
    player->lock();
    EXPECT_TRUE(player->isLocked());
}

TEST_F(CatTest, DisappearsForGoodOnceItsQueueHasPlayedOut) {
    player->setDefaultVariator(restless());
    player->queue("a");
    player->disappear();
    play(9);
    EXPECT_EQ(story, "a--------");

    player = std::make_unique<CatPlayer>(canvas, restless(), 1, "");
    const Subscription told = player->hitAreaChanged().addObserver([&] { story = seen(); });
    player->disappear();
    EXPECT_EQ(story, "-");
}

TEST_F(CatTest, ClosingRunsTheNotificationsThatWaitAndDestroyingRunsNone) {
    const auto queueTwo = [&] {
        player->queue("a");
        tell("1");
        player->queue("b");
        tell("2");
    };
    queueTwo();
    player->close();
    tell("3");
    player->queue("c");
    play(1);
    EXPECT_EQ(story, "123-");

    player = std::make_unique<CatPlayer>(canvas, restless(), 1, "");
    queueTwo();
    player.reset();
    EXPECT_EQ(story, "123-");
}

TEST_F(CatTest, ANotificationMayEndItsPlayer) {
    for (const bool destroys : {false, true}) {
        player = std::make_unique<CatPlayer>(canvas, restless(), 1, "");
        player->queue("a");
        player->addNotification([&] {
            player->close();
            if (destroys)
                player.reset();
        });
        player->queue("b");
        tell("!");
        const Subscription told = player->hitAreaChanged().addObserver([&] { story += "promoted"; });
        player->tick();
        player->tick();
        story += seen();
    }
    EXPECT_EQ(story, "!-!-");
}

TEST_F(CatTest, AMissingAnimationIsLoggedOnceHoldsNothingUpAndShowsWhenItComes) {
    TestResources::pending("late");
    TestResources::fail("broken");
    player->setDefaultVariator(AnimVariatorDesc::createByDefault("late"));
    player->queueVec(CatLines{"broken", "broken", "a"});
    play(6);
    TestResources::description("late", readYaml("animation: {default: move_b}"));
    play(1);
    EXPECT_EQ(story, "-aa---b");
    EXPECT_EQ(log.take(), (CatLines{"W [CatAnimationLib] valid but unavailable resource: late",
                                    "W [CatAnimationLib] invalid resource: broken"}));
}

TEST_F(CatTest, AnIdleFrameAllocatesNothing) {
    TestResources::description("an_idle_cat_with_a_long_name",
                               readYaml("{animation: {default: move_i}, cyclic: true}"));
    player->setDefaultVariator(AnimVariatorDesc::createByDefault("an_idle_cat_with_a_long_name"));
    DisplayNodeTouch area;
    int changes = 0;
    const Subscription told = player->hitAreaChanged().addObserver([&] {
        area.clearHitArea();
        player->addHitAreaTo(area);
        ++changes;
    });
    play(3);
    EXPECT_EQ(countAllocations([&] {
                  for (int i = 0; i < 10; ++i)
                      player->tick();
              }),
              0u);
    EXPECT_EQ(changes, 11);
}

} // namespace quintfell
