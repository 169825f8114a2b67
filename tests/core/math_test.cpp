/*
 * Holds the number, geometry, easing and random functions to exact results, mostly through tables
 * of inputs and expected values. Edge cases such as reversed bounds, zero divisors, zero durations
 * and unknown names are included, since most of them have a fixed answer instead of an error.
 * Tests that expect warnings hold a Log, whose take returns the lines since the last take, so an
 * empty result also proves that nothing was logged in between.
 */
#include "core/math/math_utils.h"
#include "core/math/numbers.h"
#include "core/math/side.h"
#include "core/random/random.h"
#include "core/serialization/archive.h"
#include "tests/support/fake_clock.h"
#include "tests/support/log.h"

#include <gmock/gmock.h>

#include <cmath>
#include <numbers>

namespace quintfell {

using namespace MathUtils;
using testing::ElementsAre;
using testing::IsEmpty;

TEST(Math, RealsBecomeIntegersInOneWay) {
    // The fraction is cut off towards zero and the low 32 bits are kept: 4294967295.5 becomes
    // 4294967295 and so -1. NaN and infinity give 0, and so does 1e300, a multiple of 2^32.
    const std::pair<double, std::int32_t> cases[] = {
        {2.9, 2},
        {-2.9, -2},
        {2147483648.0, -2147483648},
        {4294967295.5, -1},
        {-2147483649.0, 2147483647},
        {std::nan(""), 0},
        {HUGE_VAL, 0},
        {1e300, 0},
        {-4294967296.0, 0},
    };
    for (const auto& [real, integer] : cases)
        EXPECT_EQ(toInt32(real), integer) << real;
}

TEST(Math, IntegersWrapInsteadOfOverflowing) {
    EXPECT_EQ(wrappedSum(INT32_MAX, 2), INT32_MIN + 1);
    EXPECT_EQ(wrappedDifference(INT32_MIN, 1), INT32_MAX);
    // The full product is -4295032832; adding 2^32 brings it into range as -65536.
    EXPECT_EQ(wrappedProduct(65537, -65536), -65536);
}

TEST(Math, ValuesAreKeptInRanges) {
    // With the bounds reversed, trimNumber gives the first one, while trimNumberEx returns the 5
    // that lies between them.
    EXPECT_EQ(trimNumber(5, 10, 0), 10);
    EXPECT_EQ(trimNumberEx(5, 10, 0), 5);
    EXPECT_EQ(trimAbs(-7, 5), -5);
    EXPECT_EQ(trimAbs(3, -1), 0);
    EXPECT_EQ(trimInterpolate(1.5, 10, 20), 20);
    // Maps 0..10 onto 100..200. Values outside stop at the ends, and a source range without width
    // gives the far end.
    EXPECT_EQ(numberEx(5, 0, 10, 100, 200), 150);
    EXPECT_EQ(numberEx(-1, 0, 10, 100, 200), 100);
    EXPECT_EQ(numberEx(3, 3, 3, 100, 200), 200);
    EXPECT_EQ(sew(0.25, 10, 20), 12.5);
    EXPECT_EQ(safePhase(3, 4, 7), 0.75);
    // A zero divisor gives the third argument.
    EXPECT_EQ(safePhase(3, 0, 7), 7);
    EXPECT_FALSE(eqWithEps(0, 1e-7));
    EXPECT_TRUE(eqWithEps(0, 5e-8));

    // Past the range 0..100 a value still moves, but less and less: an overshoot of 25 becomes 18,
    // one of 50 becomes 32, and one of 200 gives the full 50.
    const std::pair<double, double> elastic[] = {{-25, -18}, {-200, -50}, {150, 132}, {50, 50}, {100, 100}};
    for (const auto& [value, trimmed] : elastic)
        EXPECT_DOUBLE_EQ(elasticTrimNumber(value, 0, 100, 50), trimmed);
    EXPECT_EQ(elasticTrimNumber(5, 10, 0, 20), 5);
    // Without elasticity the bound is a hard one.
    EXPECT_EQ(elasticTrimNumber(-5, 0, 10, 0), 0);
    EXPECT_EQ(elasticTrimNumber(-5, 0, 10, 20, 0), 0);
}

TEST(Math, Rounds) {
    struct {
        // Only a remainder raises the quotient: 7 by 3 gives 3, but 6 by 3 stays 2. A zero
        // denominator gives 0 instead of dividing.
        int numerator, denominator, quotient;
    } const quotients[] = {{7, 3, 3}, {6, 3, 2}, {-4, 2, -1}, {5, 0, 0}};
    for (const auto& [numerator, denominator, quotient] : quotients)
        EXPECT_EQ(divCeil(numerator, denominator), quotient);
    // Halves go up, towards positive infinity, so -2.5 becomes -2. A step of 0 leaves the value as
    // it is.
    EXPECT_EQ(roundBy(2.5, 1), 3);
    EXPECT_EQ(roundBy(-2.5, 1), -2);
    EXPECT_EQ(roundBy(7, 0), 7);
    EXPECT_EQ(roundBy(14, 5), 15);
}

TEST(Math, SidesHaveMiddles) {
    Log log;
    const Rectangle rectangle{10, 20, 100, 40};
    const std::pair<const char*, Point> cases[] = {
        {"left", {10, 40}}, {"right", {110, 40}}, {"top", {60, 20}}, {"bottom", {60, 60}}};
    for (const auto& [name, middle] : cases) {
        EXPECT_EQ(Side::getCenter(rectangle, name), middle) << name;
        EXPECT_EQ(Side::normalizeName(name), name);
    }
    EXPECT_THAT(log.take(), IsEmpty());
    // Names are case-sensitive. An unknown one gives the top left corner and an error in the log,
    // while normalizeName answers NONE without logging.
    EXPECT_EQ(Side::getCenter(rectangle, "Left"), (Point{10, 20}));
    EXPECT_EQ(Side::normalizeName("Left"), Side::NONE);
    EXPECT_THAT(log.take(), ElementsAre("E [Side][getCenter] unknown side:Left"));
}

TEST(Math, AnEasingFollowsATimer) {
    FakeClock clock;
    FramePhaseTimer timer;
    timer.start(4);
    clock.nextFrame();
    clock.nextFrame();
    // Two of four frames give phase 0.5, which squared is 0.25 of the way from 10 to 30. The last
    // argument is the end value here, while an Easing called directly takes the change.
    EXPECT_EQ(easing(getEasingOrElse("easeInQuad", {}), timer, 10, 30), 15);
}

TEST(Transform, KnowsWhetherItIsNeutral) {
    // What counts is the steps taken, not their sum: a neutral step is ignored, but one with an
    // effect isn't taken back by its opposite.
    const std::pair<Transform, bool> cases[] = {
        {Transform(), true},
        {Transform::compose(0, 0, 0, 1, 1, 1), true},
        {Transform::moving(0, 0), true},
        {Transform::moving(10, 0), false},
        {Transform().translate(0, 0).scale(1, 1).rotate(0).disalpha(1), true},
        {Transform().translate(1, 0).translate(-1, 0), false}, // has no effect, but isn't recognised
        {Transform().setAlpha(0.5).setAlpha(1), false},
        {Transform().concat(Transform::EMPTY), true},
    };
    for (const auto& [transform, isIdentity] : cases)
        EXPECT_EQ(transform.identity(), isIdentity);
}

TEST(Transform, AppliesItsStepsInOrder) {
    // The receiver's step comes first: the origin moves to 10 and is then doubled to 20. The other
    // way round, scaling leaves the origin in place and only the move counts.
    EXPECT_EQ(Transform::moving(10, 0).combine(Transform::scaling(2, 2)).transformPoint({}), (Point{20, 0}));
    EXPECT_EQ(Transform::scaling(2, 2).combine(Transform::moving(10, 0)).transformPoint({}), (Point{10, 0}));
    EXPECT_EQ(Transform().setAlpha(0.5).concat(Transform().setAlpha(0.5)).alpha(), 0.25);
    // The alpha comes first, then the matrix by columns: x = 1*1 + 3*10 + 5 = 36 and y = 2*1 +
    // 4*10 + 6 = 48.
    const double raw[] = {0.5, 1, 2, 3, 4, 5, 6};
    EXPECT_EQ(Transform::fromRaw(raw).transformPoint({1, 10}), (Point{36, 48}));

    // A quarter turn takes (x, y) to (-y, x), so the height of 20 becomes the width and lies left
    // of the origin.
    const Rectangle turned = Transform::rotating(std::numbers::pi / 2).calculateBound({0, 0, 10, 20});
    EXPECT_NEAR(turned.x, -20, 1e-9);
    EXPECT_NEAR(turned.y, 0, 1e-9);
    EXPECT_NEAR(turned.width, 20, 1e-9);
    EXPECT_NEAR(turned.height, 10, 1e-9);

    // The same transform in single steps, and its inverse
    const Transform composed = Transform::compose(5, 6, 0.7, 2, 3, 1);
    const Point there = composed.transformPoint({1, 2});
    // Shows the order that compose stands for: scale, then rotate, then translate.
    const Point stepwise = Transform().scale(2, 3).rotate(0.7).translate(5, 6).transformPoint({1, 2});
    const Point back = composed.matrix().inverted().apply(there);
    for (const auto& [point, expected] : {std::pair(stepwise, there), std::pair(back, Point{1, 2})}) {
        EXPECT_NEAR(point.x, expected.x, 1e-9);
        EXPECT_NEAR(point.y, expected.y, 1e-9);
    }
}

TEST(Easing, AllEquationsLeadFromStartToEnd) {
    Log log;
    const char* curves[] = {"Sine", "Quad", "Cubic", "Quart", "Quint", "Expo", "Circ", "Back", "Elastic", "Bounce"};
    for (const std::string curve : curves)
        for (const std::string form : {"easeIn", "easeOut", "easeInOut", "easeOutIn"}) {
            const Easing easing = getEasingOrElse(form + curve, nullptr);
            ASSERT_TRUE(easing) << form + curve;
            // The arguments are time, start, change and duration, so each curve has to end at 10 +
            // 20 = 30.
            EXPECT_NEAR(easing(0, 10, 20, 500), 10, 1e-9) << form + curve;
            EXPECT_NEAR(easing(500, 10, 20, 500), 30, 1e-9) << form + curve;
            // Without a duration the end value is given at once, where a division by the duration
            // would fail.
            EXPECT_NEAR(easing(0, 10, 20, 0), 30, 1e-9) << form + curve;
            // The curve never jumps.
            for (int time = 1; time <= 500; ++time)
                EXPECT_NEAR(easing(time, 0, 1, 500), easing(time - 1, 0, 1, 500), 0.07) << form + curve << time;
        }
    // Start 0, change 1 and duration 1 make the time equal to the phase. easeOutInQuad at 0.25 is
    // halfway through its first half: 0.75 of 0.5 is 0.375.
    const std::tuple<const char*, double, double> points[] = {
        {"easeNone", 0.25, 0.25},
        {"easeInQuad", 0.5, 0.25},
        {"easeOutQuint", 0.5, 0.96875},
        {"easeInOutQuint", 0.25, 0.015625},
        {"easeOutIn"
         "Quad",
         0.25, 0.375},
        {"easeInBack", 0.5, -0.0876975},
        {"easeOutBounce", 0.5, 0.765625},
        {"easeOutExpo", 0.1, 0.5},
        {"easeInElastic", 0.5, -0.015625},
    };
    for (const auto& [name, phase, value] : points)
        EXPECT_NEAR(getEasingOrElse(name, nullptr)(phase, 0, 1, 1), value, 1e-9) << name;
    EXPECT_THAT(log.take(), IsEmpty());

    const Archive archive(ValueMap{{"easing", "easeSideways"}});
    const Easing otherwise = [](double, double, double, double) { return 7; };
    EXPECT_EQ(readEasing(archive, "easing", otherwise)(0, 0, 0, 0), 7);
    EXPECT_THAT(log.take(), ElementsAre("W [Utils] failed to load easing function: easeSideways"));
    // A missing key takes the fallback silently; only a name that is present but unknown is
    // logged.
    EXPECT_EQ(readEasing(archive, "none", otherwise)(0, 0, 0, 0), 7);
    EXPECT_THAT(log.take(), IsEmpty());
}

TEST(Random, SequencesFollowFromTheirSeed) {
    EXPECT_EQ(LCRandom(1).random(), 698486246);
    EXPECT_EQ(LCRandom(0x80000000).random(), 698486246);
    EXPECT_EQ(LCRandom(0xFFFFFFFF).random(), 698486246);
    EXPECT_EQ(LCRandom(0).random(), 8421504);
    EXPECT_EQ(LCRandom::hashByte(1), 230);
    EXPECT_EQ(LCRandom::hashByte(100), 128);

    // With the same seed, the first 624 numbers of both generators are equal, and only the next
    // one is MTRandom's own.
    LCRandom small(1);
    MTRandom large(1);
    for (int i = 0; i < 624; ++i)
        ASSERT_EQ(large.random(), small.random());
    EXPECT_EQ(large.random(), 2103825125);

    MTRandom bytes(1);
    for (const int expected : {230, 64, 201, 169})
        EXPECT_EQ(bytes.range32(0, 256), expected);
}

TEST(Random, RangesHoldAtTheirEdges) {
    LCRandom drawn(5);
    LCRandom skipped(5);
    // The two empty ranges together use up three numbers, so what is drawn later doesn't depend on
    // whether a range was empty.
    EXPECT_EQ(drawn.range32(3, 3), 3);
    EXPECT_EQ(drawn.range64(-9, -9), -9);
    for (int i = 0; i < 3; ++i)
        skipped.random();
    EXPECT_EQ(drawn.seed(), skipped.seed()) << "an empty range takes its share of the sequence";

    constexpr std::int32_t LOWEST = std::numeric_limits<std::int32_t>::min();
    constexpr std::int32_t HIGHEST = std::numeric_limits<std::int32_t>::max();
    MTRandom random(5);
    for (int i = 0; i < 100; ++i) {
        // The upper bound is excluded, and the width of this range doesn't fit into 32 signed
        // bits.
        EXPECT_LT(random.range32(LOWEST, HIGHEST), HIGHEST);
        const std::int64_t wide = random.range64(-1'000'000'000'000, 1'000'000'000'000);
        EXPECT_TRUE(wide >= -1'000'000'000'000 && wide < 1'000'000'000'000);
        drawn.range32(LOWEST, HIGHEST);
    }
    EXPECT_THROW(random.range32(1, 0), std::invalid_argument);
    EXPECT_THROW(random.range64(1, 0), std::invalid_argument);
    EXPECT_EQ(MTRandom(5, false).random(), 0);
    // This is the first number for seed 1, 698486246, modulo 1000.
    EXPECT_EQ(RandomUtils::rangeBySeed(1, 0, 1000), 246);
    // Chances of 0 and 100 are certain, so no seed is needed here.
    EXPECT_FALSE(RandomUtils::roll(0));
    EXPECT_TRUE(RandomUtils::roll(100));

    Log log;
    EXPECT_EQ(RandomUtils::chooseString({}), "<error>");
    EXPECT_THAT(log.take(), ElementsAre("E [RandomUtils] can't choose string from empty vector"));
}

} // namespace quintfell
