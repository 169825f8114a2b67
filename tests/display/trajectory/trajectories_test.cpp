#include "display/trajectory/trajectories.h"
#include "graphics/display_node.h"

#include <gtest/gtest.h>

namespace quintfell {

TEST(LinearTrajectory, CountsItsFramesAfterTheDelay) {
    DisplayNode node;
    LinearTrajectory trajectory({0, 0}, {8, 4}, 4, {.start = {1, 1}, .finish = {2, -1}}, 2);
    for (const double phase : {0.0, 0.0, 0.25, 0.5, 0.75, 1.0, 1.0}) {
        EXPECT_EQ(trajectory.complete(), node.x() == 8);
        trajectory.tick();
        trajectory.safeApply(node);
        EXPECT_EQ(node.matrix(), (Matrix{1 + phase, 0, 0, 1 - 2 * phase, 8 * phase, 4 * phase}));
    }
}

TEST(LinearTrajectory, WithoutFramesItIsAtItsEndAtOnce) {
    LinearTrajectory trajectory({0, 0}, {8, 4}, 0);
    EXPECT_TRUE(trajectory.complete());
    EXPECT_EQ(trajectory.getPosition(), (Point{8, 4}));
    trajectory.updatePoints({}, Point{1, 2});
    EXPECT_EQ(trajectory.getPosition(), (Point{1, 2}));
}

TEST(TrajectoryBase, MayScaleAndFadeInAWayOfItsOwn) {
    class Rising final : public TrajectoryBase {
    public:
        Rising() : TrajectoryBase(4) {}

    private:
        Point calcPosition(double phase) const override { return {0, -phase}; }
        double calcScaleX(double phase) const override { return 1 + phase; }
        double calcAlpha(double phase) const override { return 1 - phase; }
    };
    Rising trajectory;
    trajectory.tick();
    EXPECT_EQ(trajectory.transform(), Transform({1.25, 0, 0, 1, 0, -0.25}, 0.75));
}

TEST(EasingTrajectory, FollowsItsEquation) {
    EasingTrajectory trajectory({10, 0}, {20, 0}, 2, getEasingOrElse("easeInQuad", {}));
    trajectory.tick();
    EXPECT_EQ(trajectory.getPosition().x, 12.5);
}

} // namespace quintfell
