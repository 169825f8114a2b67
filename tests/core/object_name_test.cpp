/*
 * Checks how an object's class and address are turned into short text.
 */
#include "core/text/object_name.h"

#include <gtest/gtest.h>

namespace quintfell {

namespace {

struct Shape {
    // Makes Shape polymorphic, so that the real class can be found through a reference to it.
    virtual ~Shape() = default;
};

struct Circle : Shape {};

} // namespace

TEST(ObjectName, IsThatOfTheRealClassWithoutNamespaces) {
    const Circle circle;
    const Shape& shape = circle;
    EXPECT_EQ(shortClassName(shape), "Circle");
    EXPECT_EQ(getMemoryHash(reinterpret_cast<void*>(0xBEEF)), "@beef");
    EXPECT_EQ(getMemoryHash(nullptr), "");
}

} // namespace quintfell
