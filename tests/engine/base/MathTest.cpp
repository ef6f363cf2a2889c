#include <gtest/gtest.h>

#include <cmath>
#include <glm/geometric.hpp>
#include <limits>

#include "engine/base/Math.h"

namespace engine {
namespace {

void ExpectNear(Vector3 value, Vector3 expected) {
    EXPECT_LT(glm::distance(value, expected), 1e-5f)
        << value.x << ", " << value.y << ", " << value.z << " instead of " << expected.x << ", "
        << expected.y << ", " << expected.z;
}

const float kHalf = std::sqrt(0.5f);

TEST(Math, AnglesTurnAsTheAxesSay) {
    const struct {
        const char* name;
        Vector3 degrees, forward, up;
    } cases[] = {
        {"no turn", {0, 0, 0}, kForward, kUp},
        {"about y: forward goes to the right", {0, 90, 0}, kRight, kUp},
        {"about x: forward goes down", {90, 0, 0}, -kUp, kForward},
        {"about z: right goes up", {0, 0, 90}, kForward, -kRight},
        {"z, then x", {90, 0, 90}, -kUp, -kRight},
        {"x, then y", {90, 90, 0}, -kUp, kRight},
        {"z, then x, then y", {45, 90, 90}, {kHalf, -kHalf, 0}, kForward},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        const Quaternion rotation = EulerRotation(c.degrees);
        ExpectNear(rotation * kForward, c.forward);
        ExpectNear(rotation * kUp, c.up);
    }
}

TEST(Math, AnglesComeBackBetween0And360) {
    const struct {
        const char* name;
        Vector3 in, out;
    } cases[] = {
        {"plain", {10, 20, 30}, {10, 20, 30}},
        {"negative", {-10, -20, -30}, {350, 340, 330}},
        {"over the top is seen from the other side", {100, 0, 0}, {80, 180, 180}},
        {"straight down, y takes the turn of z", {90, 50, 20}, {90, 30, 0}},
        {"straight up", {-90, 50, 20}, {270, 70, 0}},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        const Vector3 angles = EulerAngles(EulerRotation(c.in));
        EXPECT_LT(glm::distance(angles, c.out), 0.05f)
            << angles.x << ", " << angles.y << ", " << angles.z;
    }
    const Vector3 none = EulerAngles(EulerRotation({0, -1e-7f, 360}));
    for (int i = 0; i < 3; ++i) EXPECT_TRUE(none[i] >= 0 && none[i] < 360) << none[i];
}

TEST(Math, LookRotationFacesTheWay) {
    const struct {
        const char* name;
        Vector3 forward, up, right;  // the right hand that it leaves
    } cases[] = {
        {"ahead", {0, 0, 2}, kUp, kRight},
        {"right", {3, 0, 0}, kUp, -kForward},
        {"back", {0, 0, -1}, kUp, -kRight},
        {"steep", {0, 1, 1}, kUp, kRight},
        {"lying on the side", {0, 0, 1}, kRight, -kUp},
        {"straight up", {0, 1, 0}, kUp, kRight},
        {"straight down", {0, -1, 0}, kUp, kRight},
        {"along its own top", {1, 0, 0}, kRight, -kForward},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        const Quaternion rotation = LookRotation(c.forward, c.up);
        ExpectNear(rotation * kForward, Normalized(c.forward));
        ExpectNear(rotation * kRight, c.right);
    }
    EXPECT_EQ(LookRotation(Vector3(0)), kNoRotation);
}

TEST(Math, AngleBetweenIsTheShortWay) {
    EXPECT_FLOAT_EQ(AngleBetween(kForward, -kForward), 180);
    EXPECT_FLOAT_EQ(AngleBetween(kForward, Vector3(5, 0, 5)), 45);
    EXPECT_EQ(AngleBetween(kForward, Vector3(0)), 0);
    EXPECT_NEAR(AngleBetween(EulerRotation({0, 350, 0}), EulerRotation({0, 20, 0})), 30, 0.01f);
}

TEST(Math, ToIntIsDefinedForEveryNumber) {
    constexpr float kInfinity = std::numeric_limits<float>::infinity();
    EXPECT_EQ(ToInt(-1.9f), -1);
    EXPECT_EQ(ToInt(3e9f), std::numeric_limits<std::int32_t>::max());
    EXPECT_EQ(ToInt(-kInfinity), std::numeric_limits<std::int32_t>::min());
    EXPECT_EQ(ToInt(std::nanf("")), 0);
}

}  // namespace
}  // namespace engine
