/*
 * Checks a curve's values at its keys, between them and beyond its ends.
 */
#include <gtest/gtest.h>

#include "engine/anim/Curve.h"

namespace engine {
namespace {

TEST(Curve, GoesThroughItsKeysAndHoldsItsEnds) {
    // The keys come out of order and are taken by time. The last key's slope of 2 leads nowhere:
    // at 9 the value is still 5.
    const Curve curve({{1, 5}, {0, 1, 0, 0}, {3, 5, 0, 2}});
    const struct {
        float time, value;
    } cases[] = {{-1, 1}, {0, 1}, {0.5f, 3}, {1, 5}, {2, 5}, {3, 5}, {9, 5}};
    for (const auto& c : cases) EXPECT_FLOAT_EQ(curve.At(c.time), c.value) << "at " << c.time;
    EXPECT_FLOAT_EQ(curve.Length(), 3);
    EXPECT_FLOAT_EQ(Curve().At(1), 0);

    const Curve line = Curve::Linear(1, 10, 3, 20);
    EXPECT_FLOAT_EQ(line.At(1.5f), 12.5f);
    // Steep tangents lead beyond the keys.
    EXPECT_GT(Curve({{0, 0, 0, 8}, {1, 1, 0, 0}}).At(0.5f), 1);
}

}  // namespace
}  // namespace engine
