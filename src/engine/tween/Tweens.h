#pragma once

#include <functional>
#include <string>
#include <type_traits>
#include <vector>

#include "engine/base/Math.h"
#include "engine/scene/Transform.h"
#include "engine/tween/Tween.h"

// The usual tweens. Whatever has a reader and a writer can be moved:
//     TweenTo(PropertyOf<&Image::FillAmount, &Image::SetFillAmount>(image), 0.5f, 1);
//     TweenTo(Part(PropertyOf<&Graphic::Color, &Graphic::SetColor>(label), 3), 0, 0.2f);
//     ScaleTo(*window, Vector3(1), 0.25f)->SetEase(Ease::OutBack);
// `snapping` rounds to whole numbers on the way.
namespace engine {

/// Up to four numbers: a value that tweens can work with.
struct Amount {
    Vector4 parts{0};

    Amount(float value) : parts(value, 0, 0, 0) {}
    Amount(Vector2 value) : parts(value, 0, 0) {}
    Amount(Vector3 value) : parts(value, 0) {}
    Amount(Vector4 value) : parts(value) {}
    Amount(const Color& value) : parts(value.r, value.g, value.b, value.a) {}
    Amount(const Rect& value) : parts(value.x, value.y, value.width, value.height) {}

    template <class T>
    T As() const {
        if constexpr (std::is_same_v<T, Color> || std::is_same_v<T, Rect>) {
            return {parts.x, parts.y, parts.z, parts.w};
        } else if constexpr (std::is_same_v<T, float>) {
            return parts.x;
        } else {
            return T(parts);
        }
    }
};

/// What a tween reads and writes.
struct Property {
    const Object* owner = nullptr;  // the tween ends with it; may be null
    std::function<Amount()> read;
    std::function<void(const Amount&)> write;
};

/// By the reader and the writer of its class, or by a public field.
template <auto Read, auto Write = nullptr, class T>
Property PropertyOf(T* target) {
    using Held = std::remove_cvref_t<std::invoke_result_t<decltype(Read), T&>>;
    const Handle<T> handle(target);
    return {target, [handle]() -> Amount { return std::invoke(Read, *handle); },
            [handle](const Amount& amount) {
                if constexpr (std::is_null_pointer_v<decltype(Write)>) {
                    std::invoke(Read, *handle) = amount.As<Held>();
                } else {
                    std::invoke(Write, *handle, amount.As<Held>());
                }
            }};
}

/// One of the numbers alone: x, y, z, w, or red, green, blue, alpha.
Property Part(Property whole, int part);

/// With a `role` it takes the place of the one that still runs on the same object in that role;
/// that one never completes. Roles are told apart by their address.
Tween::Pointer TweenTo(const Property& property, const Amount& end, float seconds,
                       bool snapping = false, const char* role = nullptr);
/// By an amount from where it starts. Several may work on one property: each adds its share.
Tween::Pointer BlendBy(const Property& property, const Amount& amount, float seconds,
                       bool snapping = false);
Tween::Pointer BlendTo(const Property& property, const Amount& end, float seconds);
/// Out by that amount and back, swinging `vibrato` times. With an elasticity of 0 it does not swing
/// to the other side, with 1 as far as to this one.
Tween::Pointer Punch(const Property& property, const Amount& punch, float seconds, int vibrato = 10,
                     float elasticity = 1, bool snapping = false);
/// Here and there by up to `strength`, `vibrato` times a second, and weaker towards the end. With a
/// randomness of 0 degrees it goes to and fro on one line, with 180 anywhere.
Tween::Pointer Shake(const Property& property, float seconds, const Amount& strength,
                     int vibrato = 10, float randomness = 90, bool snapping = false);
/// To the end value in that many leaps; `power` is their height, along y.
Tween::Pointer Jump(const Property& property, const Amount& end, float power, int jumps,
                    float seconds, bool snapping = false);

struct ColorKey {
    float time;  // from 0 to 1
    Color color;
};
/// Through all the colours.
Tween::Pointer TweenThrough(const Property& property, std::vector<ColorKey> keys, float seconds);

/// A number that is of no object. `target` may be null.
Tween::Pointer TweenNumber(float from, float to, float seconds, std::function<void(float)> write,
                           const Object* target = nullptr);

enum class Scramble { None, All, Uppercase, Lowercase, Numerals, Custom };

/// Writes a text letter by letter. With `richText` a tag comes as a whole with the next letter.
/// What is not written yet is not seen or, scrambled, any letters; `letters` are the custom ones.
Tween::Pointer TypeText(const Object* target, std::function<void(const std::u16string&)> write,
                        std::u16string text, float seconds, bool richText = true,
                        Scramble scramble = Scramble::None, std::u16string letters = {});

// Of transforms.

Property PositionOf(Transform& transform);
Property LocalPositionOf(Transform& transform);
Property LocalScaleOf(Transform& transform);
Property LocalEulerOf(Transform& transform);

Tween::Pointer MoveTo(Transform& transform, Vector3 end, float seconds, bool snapping = false);
Tween::Pointer LocalMoveTo(Transform& transform, Vector3 end, float seconds, bool snapping = false);
/// In a role of its own.
Tween::Pointer ScaleTo(Transform& transform, Vector3 end, float seconds);

enum class RotateMode {
    Fast = 0,           // the shortest way
    FastBeyond360 = 1,  // the angles as they are, with whole turns
    WorldAxisAdd = 2,   // by these angles, about the axes of the world
    LocalAxisAdd = 3    // about the own axes
};
Tween::Pointer RotateTo(Transform& transform, Vector3 degrees, float seconds,
                        RotateMode mode = RotateMode::Fast);
Tween::Pointer LocalRotateTo(Transform& transform, Vector3 degrees, float seconds,
                             RotateMode mode = RotateMode::Fast);
Tween::Pointer RotateTo(Transform& transform, const Quaternion& end, float seconds);
Tween::Pointer LocalRotateTo(Transform& transform, const Quaternion& end, float seconds);
/// About the own axes; several may work at once.
Tween::Pointer BlendRotateBy(Transform& transform, Vector3 degrees, float seconds);

enum class AxisConstraint { None = 0, X = 2, Y = 4, Z = 8, W = 16 };
/// Until it looks at the point. The constraint leaves that axis out of the direction.
Tween::Pointer TurnTowards(Transform& transform, Vector3 point, float seconds,
                           AxisConstraint constraint = AxisConstraint::None, Vector3 up = kUp);

enum class PathKind { Linear = 0, CatmullRom = 1 };
enum class PathMode {
    Ignore = 0,         // does not turn
    Full3D = 1,         // looks along the path
    TopDown2D = 2,      // turns about z: its right side shows the way
    Sidescroller2D = 3  // the same, but never upside down
};
/// From where it is through all the points, equally fast everywhere before easing. A curve is drawn
/// with `resolution` pieces between two points.
Tween::Pointer MoveAlong(Transform& transform, std::vector<Vector3> points, float seconds,
                         PathKind kind = PathKind::Linear, PathMode mode = PathMode::Ignore,
                         int resolution = 10, bool local = false);

}  // namespace engine
