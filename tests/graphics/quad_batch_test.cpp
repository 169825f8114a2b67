#include "graphics/quad_batch.h"

#include <gtest/gtest.h>

namespace quintfell {

TEST(QuadBatch, OutlinesARectangleAlsoWhereItIsALine) {
    const std::pair<Rectangle, Rectangle> cases[] = {
        {{0, 0, 2, 5}, {0, 0, 2, 5}},
        {{3, 4, 20, 10}, {3, 4, 20, 10}},
        {{0, 0, 10, 0}, {1, 0, 8, 1}},
        {{0, 0, 0, 10}, {0, 0, 1, 10}},
    };
    for (const auto& [rectangle, covered] : cases) {
        QuadBatch outline;
        outline.addOutline(rectangle, WHITE);
        EXPECT_EQ(outline.getBounds(), covered) << rectangle.width << " x " << rectangle.height;
    }
}

} // namespace quintfell
