#include "engine/base/Math.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>
#include <glm/gtc/quaternion.hpp>
#include <glm/trigonometric.hpp>
#include <limits>

namespace engine {

Matrix4 Placement::ToMatrix() const {
    Matrix4 matrix = glm::mat4_cast(rotation);
    for (int axis = 0; axis < 3; ++axis) matrix[axis] *= scale[axis];
    matrix[3] = Vector4(position, 1);
    return matrix;
}

Quaternion EulerRotation(Vector3 degrees) {
    const Vector3 radians = glm::radians(degrees);
    return glm::angleAxis(radians.y, kUp) * glm::angleAxis(radians.x, kRight) *
           glm::angleAxis(radians.z, kForward);
}

Vector3 EulerAngles(const Quaternion& rotation) {
    const glm::mat3 m = glm::mat3_cast(rotation);
    // The forward axis gives y and x; what is left of the right axis gives z.
    const float sinX = std::clamp(-m[2][1], -1.0f, 1.0f);
    Vector3 radians;
    radians.x = std::asin(sinX);
    if (std::abs(sinX) < 0.99999f) {
        radians.y = std::atan2(m[2][0], m[2][2]);
        radians.z = std::atan2(m[0][1], m[1][1]);
    } else {  // looking straight up or down: y and z turn about one axis, so y takes it all
        radians.y = std::atan2(-m[0][2], m[0][0]);
        radians.z = 0;
    }
    Vector3 degrees = glm::degrees(radians);
    for (int i = 0; i < 3; ++i) {
        if (degrees[i] < 0) degrees[i] += 360;
        if (degrees[i] >= 360) degrees[i] -= 360;
    }
    return degrees;
}

Quaternion LookRotation(Vector3 forward, Vector3 up) {
    const Vector3 z = Normalized(forward);
    if (z == Vector3(0)) return kNoRotation;
    Vector3 x = Normalized(glm::cross(up, z));
    if (x == Vector3(0)) x = Normalized(glm::cross(kUp, z));  // looking along `up`
    if (x == Vector3(0)) x = kRight;
    return glm::quat_cast(glm::mat3(x, glm::cross(z, x), z));
}

float AngleBetween(Vector3 a, Vector3 b) {
    const float lengths = glm::length(a) * glm::length(b);
    if (lengths == 0) return 0;
    return glm::degrees(std::acos(std::clamp(glm::dot(a, b) / lengths, -1.0f, 1.0f)));
}

float AngleBetween(const Quaternion& a, const Quaternion& b) {
    return glm::degrees(2 * std::acos(std::min(std::abs(glm::dot(a, b)), 1.0f)));
}

Vector3 Normalized(Vector3 vector) {
    const float length = glm::length(vector);
    return length > 1e-20f ? vector / length : Vector3(0);
}

Quaternion Normalized(const Quaternion& rotation) {
    const float length = glm::length(rotation);
    return length > 0 ? rotation / length : kNoRotation;
}

float Lerp(float from, float to, float t) { return from + (to - from) * std::clamp(t, 0.0f, 1.0f); }

Vector3 Lerp(Vector3 from, Vector3 to, float t) {
    return from + (to - from) * std::clamp(t, 0.0f, 1.0f);
}

Color32 PackColor(const Color& color) {
    const auto byte = [](float part) {
        return static_cast<std::uint8_t>(std::clamp(part, 0.0f, 1.0f) * 255 + 0.5f);
    };
    return {byte(color.r), byte(color.g), byte(color.b), byte(color.a)};
}

std::int32_t ToInt(double value) {
    using Limits = std::numeric_limits<std::int32_t>;
    if (std::isnan(value)) return 0;
    return static_cast<std::int32_t>(
        std::clamp(value, double{Limits::min()}, double{Limits::max()}));
}

std::int32_t ToInt(float value) { return ToInt(double{value}); }

}  // namespace engine
