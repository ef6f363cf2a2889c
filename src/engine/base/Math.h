#pragma once

#include <cstdint>
#include <glm/ext/matrix_float4x4.hpp>
#include <glm/ext/quaternion_float.hpp>
#include <glm/ext/vector_float2.hpp>
#include <glm/ext/vector_float3.hpp>
#include <glm/ext/vector_float4.hpp>

// Space is left-handed: x right, y up, z forward. A positive turn about y goes from z to x, which
// is clockwise seen from above. Angles are degrees. Screen points are pixels from the lower left.
namespace engine {

using Vector2 = glm::vec2;
using Vector3 = glm::vec3;
using Vector4 = glm::vec4;
using Quaternion = glm::quat;
using Matrix4 = glm::mat4;

inline constexpr Vector3 kRight{1, 0, 0};
inline constexpr Vector3 kUp{0, 1, 0};
inline constexpr Vector3 kForward{0, 0, 1};
inline constexpr Quaternion kNoRotation{1, 0, 0, 0};

/// Components are not clamped: 1 is full, more is brighter.
struct Color {
    float r = 1, g = 1, b = 1, a = 1;

    friend bool operator==(const Color&, const Color&) = default;
};

/// A colour as vertices and pixels hold it.
struct Color32 {
    std::uint8_t r = 255, g = 255, b = 255, a = 255;

    friend bool operator==(const Color32&, const Color32&) = default;
};
Color32 PackColor(const Color& color);

/// A rectangle by its lower left corner and size.
struct Rect {
    float x = 0, y = 0, width = 0, height = 0;

    bool Contains(Vector2 point) const {
        return point.x >= x && point.x < x + width && point.y >= y && point.y < y + height;
    }
    Vector2 Center() const { return {x + width / 2, y + height / 2}; }

    friend bool operator==(const Rect&, const Rect&) = default;
};

/// How one thing stands in the space of another.
struct Placement {
    Vector3 position{0};
    Quaternion rotation = kNoRotation;
    Vector3 scale{1};

    Matrix4 ToMatrix() const;

    friend bool operator==(const Placement&, const Placement&) = default;
};

/// Turns about z, then x, then y.
Quaternion EulerRotation(Vector3 degrees);
/// The angles that `EulerRotation` takes, each from 0 up to 360.
Vector3 EulerAngles(const Quaternion& rotation);
/// Looks along `forward` with `up` as near to the top as it can be. No rotation for a zero vector.
Quaternion LookRotation(Vector3 forward, Vector3 up = kUp);
/// Between 0 and 180; 0 when one of them is the zero vector.
float AngleBetween(Vector3 a, Vector3 b);
float AngleBetween(const Quaternion& a, const Quaternion& b);
/// The zero vector stays zero.
Vector3 Normalized(Vector3 vector);
/// No rotation for the zero one.
Quaternion Normalized(const Quaternion& rotation);
/// `t` is clamped to 0..1.
float Lerp(float from, float to, float t);
Vector3 Lerp(Vector3 from, Vector3 to, float t);

/// Toward zero, as a cast, but defined for every float: what does not fit becomes the nearest
/// number that does, and not-a-number becomes 0.
std::int32_t ToInt(float value);
std::int32_t ToInt(double value);

}  // namespace engine
