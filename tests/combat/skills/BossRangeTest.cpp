#include <gtest/gtest.h>

#include "combat/skills/CkeckPlayerInBossRange.h"

namespace game {
namespace {

using Range = CkeckPlayerInBossRange;

TEST(BossRange, APolygonFollowsTheEvenOddRule) {
    // A square with a notch from above; numbers may come as texts.
    const Range::Area notched{"tag", 0, 0, 4, 0, 4, "4", 2, 1.0f, 0, 4};
    const struct {
        engine::Vector2 point;
        bool isInside;
    } cases[] = {{{2, 0.5f}, true}, {{0.5f, 3}, true}, {{0, 0}, true}, {{2, 2}, false},
                 {{5, 2}, false},   {{-1, 1}, false},  {{2, 5}, false}};
    for (const auto& c : cases) {
        EXPECT_EQ(Range::PolygonContains(notched, c.point), c.isInside)
            << c.point.x << ", " << c.point.y;
    }
    EXPECT_FALSE(Range::PolygonContains({"tag", 0}, {0, 0}));
}

TEST(BossRange, TheCircleIsASquareWithoutItsBorder) {
    EXPECT_TRUE(Range::SquareContains({"tag", 10, 10, 3}, {12.9f, 7.1f}));
    EXPECT_FALSE(Range::SquareContains({"tag", 10, 10, 3}, {13, 10}));
    EXPECT_FALSE(Range::SquareContains({"tag", 10, 10}, {10, 10}));
}

}  // namespace
}  // namespace game
