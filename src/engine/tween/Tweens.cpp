/*
 * Builds tweens out of small functions: one reads a value, one blends from the start value by
 * position, one writes the result. The reading is put off until the tween begins, so a tween made
 * now starts from wherever its object stands by then; after that, a change of position runs the
 * blend and writes what comes out. Turns do the same with quaternions, while paths have a class of
 * their own that measures the way first and then looks places up by distance. Most blends depend
 * on start and position alone, but the additive ones remember the share they have put in, so that
 * several can work on one value.
 */
#include "engine/tween/Tweens.h"

#include <algorithm>
#include <cmath>
#include <cstddef>
#include <glm/common.hpp>
#include <glm/ext/quaternion_common.hpp>
#include <glm/ext/quaternion_trigonometric.hpp>
#include <glm/geometric.hpp>
#include <memory>
#include <numbers>
#include <utility>

namespace engine {

namespace {

/// Reads a value once and writes where it is on its way.
template <class T>
class ValueTween final : public Tween {
public:
    using Read = std::function<T()>;
    using Write = std::function<void(const T&)>;
    /// From the start value and the position.
    using Blend = std::function<T(const T&, float)>;

    ValueTween(const Object* owner, float seconds, Ease ease, Read read, Write write, Blend blend,
               const char* role)
        : Tween(owner, seconds, ease),
          read_(std::move(read)),
          write_(std::move(write)),
          blend_(std::move(blend)),
          role_(role) {}

    // Hides the `Start` of the base class, which is why that one is called by its full name below.
    // The tween must already be in a shared pointer when it is handed over.
    static Pointer Start(const Object* owner, float seconds, Ease ease, Read read, Write write,
                         Blend blend, const char* role = nullptr) {
        auto made = std::make_shared<ValueTween>(owner, seconds, ease, std::move(read),
                                                 std::move(write), std::move(blend), role);
        Tween::Start(made);
        return made;
    }

private:
    void Begin() override {
        // The role comes before the reading: the older tween stops where it is, and that place
        // becomes the start value of this one, so nothing jumps.
        if (role_ != nullptr) TakeRole(role_);
        start_ = read_();
    }
    // Blends from the stored start and not from the last result, so rounding in one frame does not
    // add up over the next ones.
    void Apply(float position) override { write_(blend_(start_, position)); }
    // The functions may own what the caller captured, even this tween, and a cycle like that would
    // keep it alive. `Apply` must not run afterwards, since calling an empty function throws.
    void Release() override {
        Tween::Release();
        read_ = nullptr;
        write_ = nullptr;
        blend_ = nullptr;
    }

    Read read_;
    Write write_;
    Blend blend_;
    T start_{};
    // Only the pointer is kept and its address is what counts, so it must point to something that
    // outlives the tween.
    const char* role_;
};

using Blend = std::function<Vector4(const Vector4&, float)>;

// Brings a property down to its four numbers. Snapping happens only in the writer, so the blend
// itself goes on with unrounded values.
Tween::Pointer Start(const Property& property, float seconds, bool snapping, Ease ease, Blend blend,
                     const char* role = nullptr) {
    return ValueTween<Vector4>::Start(
        property.owner, seconds, ease, [read = property.read] { return read().parts; },
        [write = property.write, snapping](const Vector4& value) {
            write(snapping ? glm::round(value) : value);
        },
        std::move(blend), role);
}

/// At 1 it is the end itself: the sum may miss it by a little.
template <class T>
T Between(const T& start, const T& end, float position) {
    // Positions outside 0 to 1 go on along the same line: from 10 to 14, position 2 gives 18,
    // which is what incremental passes need.
    return position == 1 ? end : start + (end - start) * position;
}

// 2.25 gives 0.25 and a whole number gives 0; rounding down keeps the result from being negative,
// so -0.25 gives 0.75.
float PartOfPass(float position) { return position - std::floor(position); }

/// A part of a turn, or more than it.
Quaternion PartOfTurn(Quaternion turn, float part) {
    // A quaternion and its negative are the same rotation. A negative w stands for more than half
    // a turn: 270 degrees becomes 90 the other way.
    if (turn.w < 0) turn = -turn;  // the shorter way
    const Vector3 axis(turn.x, turn.y, turn.z);
    const float length = glm::length(axis);
    // Without a turn there is no axis, and the division below would be by almost zero.
    if (length < 1e-6f) return kNoRotation;
    // Length and w are the sine and cosine of half the angle, hence the doubling. Half of a 90
    // degree turn gives 45 degrees, and a part of 2 gives 180.
    return glm::angleAxis(2 * std::atan2(length, turn.w) * part, axis / length);
}

using Turn = std::function<Quaternion(const Quaternion&, float)>;

// `local` picks the space for reading and writing alike, so the turn function gets its start in
// the same space in which its result is stored.
Tween::Pointer StartTurn(Transform& transform, bool local, float seconds, Turn turn) {
    const Handle<Transform> handle(&transform);
    return ValueTween<Quaternion>::Start(
        &transform, seconds, Ease::OutQuad,
        [handle, local] { return local ? handle->LocalRotation() : handle->Rotation(); },
        [handle, local](const Quaternion& rotation) {
            if (local) {
                handle->SetLocalRotation(rotation);
            } else {
                handle->SetRotation(rotation);
            }
        },
        std::move(turn));
}

// The turn from start to end is expressed about the own axes of the start, so it has to be
// multiplied from the right; at position 1 the start cancels out and the end remains.
Tween::Pointer TurnTo(Transform& transform, bool local, const Quaternion& end, float seconds) {
    return StartTurn(transform, local, seconds, [end](const Quaternion& start, float position) {
        return start * PartOfTurn(glm::inverse(start) * end, position);
    });
}

Tween::Pointer TurnBy(Transform& transform, bool local, Vector3 degrees, float seconds,
                      RotateMode mode) {
    switch (mode) {
        // Blends the angles as numbers instead of rotations, so that whole turns survive: from 0
        // to 720 degrees it has turned once at position 0.5. The degrees are the end, not an
        // addition.
        case RotateMode::FastBeyond360:
            return StartTurn(transform, local, seconds,
                             [degrees](const Quaternion& start, float position) {
                                 const Vector3 from = EulerAngles(start);
                                 return EulerRotation(from + (degrees - from) * position);
                             });
        // Multiplying from the left turns about the fixed axes. The world rotation is read and
        // written here, whatever `local` says.
        case RotateMode::WorldAxisAdd:
            return StartTurn(transform, false, seconds,
                             [degrees](const Quaternion& start, float position) {
                                 return EulerRotation(degrees * position) * start;
                             });
        // Multiplying from the right turns about the own axes. Scaling the angles before making a
        // rotation of them keeps turns beyond 360 degrees.
        case RotateMode::LocalAxisAdd:
            return StartTurn(transform, local, seconds,
                             [degrees](const Quaternion& start, float position) {
                                 return start * EulerRotation(degrees * position);
                             });
        // As a quaternion the end has lost its whole turns: 370 degrees about one axis is reached
        // as 10.
        default:
            return TurnTo(transform, local, EulerRotation(degrees), seconds);
    }
}

// Turns the path into straight pieces with their running lengths when it begins, then finds its
// place by distance covered. That keeps the speed even, however far apart the points are.
class PathTween final : public Tween {
public:
    // A straight path needs one piece between two points. A curve with a resolution of 1 comes out
    // just as straight, since `Begin` looks at the number of pieces and not at the kind.
    PathTween(Transform& transform, std::vector<Vector3> points, float seconds, PathKind kind,
              PathMode mode, int resolution, bool local)
        : Tween(&transform, seconds),
          transform_(&transform),
          given_(std::move(points)),
          pieces_(kind == PathKind::Linear ? 1 : std::clamp(resolution, 1, 100)),
          mode_(mode),
          isLocal_(local) {}

    static Pointer Start(std::shared_ptr<PathTween> tween) {
        Tween::Start(tween);
        return tween;
    }

private:
    void Begin() override {
        std::vector<Vector3> corners{isLocal_ ? transform_->LocalPosition()
                                              : transform_->Position()};
        corners.insert(corners.end(), given_.begin(), given_.end());
        // Counts from 1, so that the neighbour before the first corner is 0 and not a wrapped
        // unsigned number. Clamping before the subtraction repeats the first and last corners
        // where the curve asks for one beyond them.
        const auto corner = [&](std::size_t i) {
            return corners[std::clamp<std::size_t>(i, 1, corners.size()) - 1];
        };
        AddPoint(corners.front());
        for (std::size_t i = 1; i < corners.size(); ++i) {
            for (int piece = 1; piece <= pieces_; ++piece) {
                // Begins above 0 because the start of this stretch is already there as the end of
                // the one before; a second copy would be a piece without length.
                const float t = static_cast<float>(piece) / static_cast<float>(pieces_);
                AddPoint(pieces_ == 1
                             ? corner(i + 1)
                             : OnCurve(corner(i - 1), corner(i), corner(i + 1), corner(i + 2), t));
            }
        }
    }

    /// Between the two middle points, smoothly through all of them.
    static Vector3 OnCurve(Vector3 a, Vector3 b, Vector3 c, Vector3 d, float t) {
        // A Catmull-Rom curve: t = 0 gives b and t = 1 gives c. Its slope at b is half of c - a,
        // the same from both sides, so neighbouring stretches join without a kink.
        return 0.5f * (2.0f * b + (c - a) * t + (2.0f * a - 5.0f * b + 4.0f * c - d) * (t * t) +
                       (3.0f * b - a - 3.0f * c + d) * (t * t * t));
    }

    // Keeps both lists equally long, with the length at an index belonging to the point there. The
    // distance must be taken before the new point is added. Points at x = 0, 3 and 7 give the
    // lengths 0, 3 and 7.
    void AddPoint(Vector3 point) {
        const float distance = points_.empty() ? 0 : glm::distance(points_.back(), point);
        lengths_.push_back(points_.empty() ? 0 : lengths_.back() + distance);
        points_.push_back(point);
    }

    void Apply(float position) override {
        // With no points given there is only the start, and the clamp below would have its limits
        // the wrong way round.
        if (points_.size() < 2) return;
        const float distance = position * lengths_.back();
        const auto found = std::ranges::lower_bound(lengths_, distance) - lengths_.begin();
        // Picks the piece by its far end. With lengths 0, 3 and 7, position 0.5 is distance 3.5,
        // so `next` is 2 and the place is 0.125 into that piece. Distances before the start or
        // past the end fall to the first or last piece and run on in its direction.
        const std::size_t next =
            std::clamp<std::size_t>(static_cast<std::size_t>(found), 1, points_.size() - 1);
        const Vector3 from = points_[next - 1];
        const Vector3 piece = points_[next] - from;
        // It is 0 where two points coincide. Then there is nothing to divide by, and no direction
        // to look in, so the rotation stays as it was.
        const float length = lengths_[next] - lengths_[next - 1];
        const Vector3 point =
            length > 0 ? Between(from, points_[next], (distance - lengths_[next - 1]) / length)
                       : points_[next];
        isLocal_ ? transform_->SetLocalPosition(point) : transform_->SetPosition(point);
        if (mode_ == PathMode::Ignore || length <= 0) return;
        const Quaternion rotation = Along(piece);
        isLocal_ ? transform_->SetLocalRotation(rotation) : transform_->SetRotation(rotation);
    }

    Quaternion Along(Vector3 direction) const {
        if (mode_ == PathMode::Full3D) return LookRotation(direction);
        const float angle = std::atan2(direction.y, direction.x) * 180 / std::numbers::pi_v<float>;
        // On the way left it is turned about y and the angle is mirrored: 180 degrees becomes 0,
        // and 135 becomes 45.
        if (mode_ == PathMode::Sidescroller2D && direction.x < 0) {
            return EulerRotation({0, 180, 180 - angle});
        }
        return EulerRotation({0, 0, angle});
    }

    Handle<Transform> transform_;
    std::vector<Vector3> given_;
    int pieces_;  // between two points
    PathMode mode_;
    bool isLocal_;
    std::vector<Vector3> points_;
    std::vector<float> lengths_;  // from the start to each point
};

}  // namespace

// `part` is an index from 0 to 3. The reader is copied before `whole` is moved into the writer;
// the braces guarantee that order.
Property Part(Property whole, int part) {
    const Object* owner = whole.owner;
    return {owner, [read = whole.read, part]() -> Amount { return read().parts[part]; },
            [whole = std::move(whole), part](const Amount& amount) {
                // Reads the whole anew at each write, so the other three numbers keep what was
                // done to them meanwhile, by another tween for instance. The single number travels
                // in x.
                Vector4 parts = whole.read().parts;
                parts[part] = amount.parts.x;
                whole.write(parts);
            }};
}

Tween::Pointer TweenTo(const Property& property, const Amount& end, float seconds, bool snapping,
                       const char* role) {
    return Start(
        property, seconds, snapping, Ease::OutQuad,
        [to = end.parts](const Vector4& start, float position) {
            return Between(start, to, position);
        },
        role);
}

Tween::Pointer BlendBy(const Property& property, const Amount& amount, float seconds,
                       bool snapping) {
    // Passes no snapping on: rounding the whole value would also round what others added. Only its
    // own share is rounded, and `done` holds what is already in. An amount of 10 at positions 0.3
    // and then 0.5 adds 3 and then 2; going back takes it out again.
    return Start(property, seconds, false, Ease::OutQuad,
                 [read = property.read, by = amount.parts, snapping, done = Vector4(0)](
                     const Vector4&, float position) mutable {
                     const Vector4 next = snapping ? glm::round(by * position) : by * position;
                     return read().parts + (next - std::exchange(done, next));
                 });
}

Tween::Pointer BlendTo(const Property& property, const Amount& end, float seconds) {
    // The way to go is fixed by the start value, and each step adds its part of it to the present
    // value. Two of these from 0, one to 10 and one to 4, therefore end together at 14.
    return Start(property, seconds, false, Ease::OutQuad,
                 [read = property.read, to = end.parts, last = 0.0f](const Vector4& start,
                                                                     float position) mutable {
                     return read().parts +
                            (to - start) * (position - std::exchange(last, position));
                 });
}

Tween::Pointer Jump(const Property& property, const Amount& end, float power, int jumps,
                    float seconds, bool snapping) {
    return Start(property, seconds, snapping, Ease::Linear,
                 [to = end.parts, power, count = static_cast<float>(std::max(jumps, 1))](
                     const Vector4& start, float position) {
                     // Each leap is a parabola that is 0 at both ends and 1 in the middle. With 2
                     // jumps, position 0.25 gives t = 0.5 and full height, and 0.5 gives t = 0,
                     // back on the line. At least one leap is made.
                     const float t = PartOfPass(position * count);
                     return Between(start, to, position) +
                            Vector4(0, power * 4 * t * (1 - t), 0, 0);
                 });
}

Tween::Pointer TweenThrough(const Property& property, std::vector<ColorKey> keys, float seconds) {
    // Stable, so keys with the same time keep their given order: the colour runs to the first of
    // them and then switches to the last.
    std::ranges::stable_sort(keys, {}, &ColorKey::time);
    return Start(property, seconds, false, Ease::Linear,
                 [keys = std::move(keys)](const Vector4& start, float position) {
                     Vector4 color = start;
                     float time = 0;
                     for (const ColorKey& key : keys) {
                         const Vector4 next = Amount(key.color).parts;
                         // Finds the first key still ahead and mixes from the one before, or from
                         // the start colour. With keys at 0.5 and 1, position 0.75 is half way
                         // between the two. After the last key its colour stays.
                         if (position < key.time) {
                             return glm::mix(color, next, (position - time) / (key.time - time));
                         }
                         color = next;
                         time = key.time;
                     }
                     return color;
                 });
}

// With no object to read, the start is the given number. The target serves as owner, so the tween
// ends with it.
Tween::Pointer TweenNumber(float from, float to, float seconds, std::function<void(float)> write,
                           const Object* target) {
    return ValueTween<float>::Start(
        target, seconds, Ease::OutQuad, [from] { return from; },
        [write = std::move(write)](const float& value) { write(value); },
        [to](const float& start, float position) { return Between(start, to, position); });
}

Property PositionOf(Transform& transform) {
    return PropertyOf<&Transform::Position, &Transform::SetPosition>(&transform);
}
Property LocalPositionOf(Transform& transform) {
    return PropertyOf<&Transform::LocalPosition, &Transform::SetLocalPosition>(&transform);
}
Property LocalScaleOf(Transform& transform) {
    return PropertyOf<&Transform::LocalScale, &Transform::SetLocalScale>(&transform);
}
// Tweened as plain numbers, without looking for the shorter way: a start read as 350 and an end of
// 10 pass through 180.
Property LocalEulerOf(Transform& transform) {
    return PropertyOf<&Transform::LocalEulerDegrees, &Transform::SetLocalEulerDegrees>(&transform);
}

// Takes no role, so an older move of the same transform goes on beside it; the tween made later
// writes last in a frame.
Tween::Pointer MoveTo(Transform& transform, Vector3 end, float seconds, bool snapping) {
    return TweenTo(PositionOf(transform), end, seconds, snapping);
}
Tween::Pointer LocalMoveTo(Transform& transform, Vector3 end, float seconds, bool snapping) {
    return TweenTo(LocalPositionOf(transform), end, seconds, snapping);
}

Tween::Pointer ScaleTo(Transform& transform, Vector3 end, float seconds) {
    // Static, so that all calls share one address, which is what tells roles apart.
    static constexpr char kRole[] = "scale";
    return TweenTo(LocalScaleOf(transform), end, seconds, false, kRole);
}

Tween::Pointer RotateTo(Transform& transform, Vector3 degrees, float seconds, RotateMode mode) {
    return TurnBy(transform, false, degrees, seconds, mode);
}
Tween::Pointer LocalRotateTo(Transform& transform, Vector3 degrees, float seconds,
                             RotateMode mode) {
    return TurnBy(transform, true, degrees, seconds, mode);
}
Tween::Pointer RotateTo(Transform& transform, const Quaternion& end, float seconds) {
    return TurnTo(transform, false, end, seconds);
}
Tween::Pointer LocalRotateTo(Transform& transform, const Quaternion& end, float seconds) {
    return TurnTo(transform, true, end, seconds);
}

Tween::Pointer BlendRotateBy(Transform& transform, Vector3 degrees, float seconds) {
    // Takes its previous share off and puts the new one on, so turns by others in between are
    // kept. For 90 degrees, going from position 0.5 to 0.75 removes 45 and adds 67.5.
    return StartTurn(transform, true, seconds,
                     [handle = Handle<Transform>(&transform), degrees, done = kNoRotation](
                         const Quaternion&, float position) mutable {
                         const Quaternion next = EulerRotation(degrees * position);
                         return handle->LocalRotation() * glm::inverse(std::exchange(done, next)) *
                                next;
                     });
}

Tween::Pointer TurnTowards(Transform& transform, Vector3 point, float seconds,
                           AxisConstraint constraint, Vector3 up) {
    return StartTurn(transform, false, seconds,
                     [handle = Handle<Transform>(&transform), point, constraint, up](
                         const Quaternion& start, float position) {
                         // Taken anew each time, since the transform may be moving while it turns;
                         // the point itself is fixed. That is why the end cannot be worked out
                         // once, as in `TurnTo`.
                         Vector3 direction = point - handle->Position();
                         if (constraint == AxisConstraint::X) direction.x = 0;
                         if (constraint == AxisConstraint::Y) direction.y = 0;
                         if (constraint == AxisConstraint::Z) direction.z = 0;
                         // It stands on the point, or the constraint has removed all that was
                         // left, so there is nowhere to look.
                         if (direction == Vector3(0)) return start;
                         const Quaternion end = LookRotation(direction, up);
                         return start * PartOfTurn(glm::inverse(start) * end, position);
                     });
}

Tween::Pointer MoveAlong(Transform& transform, std::vector<Vector3> points, float seconds,
                         PathKind kind, PathMode mode, int resolution, bool local) {
    return PathTween::Start(std::make_shared<PathTween>(transform, std::move(points), seconds, kind,
                                                        mode, resolution, local));
}

}  // namespace engine
