/*
 * Checks that decompose() writes a matrix as its shift, the lengths of its two axes and either a
 * turn in degrees or a skew in radians.
 */
#include "graphics/debug_info.h"

#include <gmock/gmock.h>

namespace quintfell {

TEST(DebugInfo, TellsPlaceScaleAndTurnOfAMatrix) {
    // The axis (1, 1) is 1.41 long and leans by a quarter of pi, 0.79.
    const std::pair<Matrix, const char*> cases[] = {
        {{}, "T(0.00, 0.00) S(1.00, 1.00) Rot = 0.00 deg"},
        {{0, 1, -1, 0, 10, -0.001}, "T(10.00, -0.00) S(1.00, 1.00) Rot = 90.00 deg"},
        {{2, 0, 1, 1, 0, 0}, "T(0.00, 0.00) S(2.00, 1.41)Skew(-0.79, 0.00)"},
        {{0, 0, 0, 0, 0, 0}, "T(0.00, 0.00) S(0.00, 0.00) Rot = 0.00 deg"},
    };
    for (const auto& [matrix, text] : cases)
        EXPECT_EQ(decompose(matrix), text);
}

} // namespace quintfell
