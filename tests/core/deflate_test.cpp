/*
 * Checks that inflate restores what deflate packed, and refuses oversized or broken data.
 */
#include "core/serialization/byte_reader.h"
#include "core/serialization/deflate.h"

#include <gtest/gtest.h>

namespace quintfell {

TEST(Deflate, PacksAndUnpacksWithinBounds) {
    const Value::Bytes data(100'000, 7);
    const Value::Bytes packed = deflate(data);
    EXPECT_LT(packed.size(), 1000u);
    EXPECT_EQ(inflate(packed), data);
    EXPECT_EQ(inflate(deflate({})), Value::Bytes());
    // The limit is one byte short of the result.
    EXPECT_THROW(inflate(packed, 99'999), DataError);

    // Cut at any length, even to nothing, the data must fail instead of giving part of the result.
    for (std::size_t length = 0; length < packed.size(); ++length)
        EXPECT_THROW(inflate(std::span(packed).first(length)), DataError) << length;
    EXPECT_THROW(inflate(Value::Bytes{0xFF, 0xFF, 0xFF}), DataError);
}

} // namespace quintfell
