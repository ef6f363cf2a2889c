/*
 * Opens tweens and sequences to scripts, and adapts the tween functions to what a script can pass.
 * A script names a property by a string and gives boxed values; the adapters turn the name into a
 * pair of closures that read and write it, turn the values into plain numbers, and hand both to
 * the typed functions. On each write the numbers are boxed again in the kind that the property had
 * when the tween was made. The choices are described first, then the tween, then the sequence that
 * extends it.
 */
#include "engine/tween/Bindings.h"

#include <fmt/format.h>

#include <memory>
#include <string>

#include "engine/lua/Describe.h"
#include "engine/tween/Sequence.h"
#include "engine/tween/Tweens.h"

namespace engine {

namespace {

/// A boxed value as numbers, and back into the kind that it was.
Amount Unboxed(const Value& value) {
    // The vector and color kinds are tried by type. Whatever else arrives is asked for a number,
    // and that request is where an unsuitable value is refused.
    if (const auto* vector = value.If<Vector2>()) return *vector;
    if (const auto* vector = value.If<Vector3>()) return *vector;
    if (const auto* vector = value.If<Vector4>()) return *vector;
    if (const auto* color = value.If<Color>()) return *color;
    return value.Number<float>();
}

// Only the kind of the first argument counts, not its numbers. A property that held a Vector3 gets
// a Vector3 back, although the Amount carries four numbers.
Value BoxedLike(const Value& value, const Amount& amount) {
    if (value.Is<Vector2>()) return amount.As<Vector2>();
    if (value.Is<Vector3>()) return amount.As<Vector3>();
    if (value.Is<Vector4>()) return amount.As<Vector4>();
    if (value.Is<Color>()) return amount.As<Color>();
    return amount.As<float>();
}

/// Any described property, by its name.
Property Named(Object& target, const std::string& name) {
    // The search is limited to properties, so a method of the same name is not taken. One that can
    // be read but not set is refused here, while the tween is being made, and not on its first
    // frame.
    const Member* member = target.GetClass().FindMember(name, Member::Kind::Property);
    if (member == nullptr || !member->assign) {
        throw BadValue(fmt::format("{} has no {} to set", target.GetClass().Name(), name));
    }
    // The closures outlive this call, so they hold a handle instead of the reference. They look
    // through it without a test and rely on the tween to end once the object is gone.
    const Handle<Object> handle(&target);
    // This value is only a pattern for the kind that later writes must have. Its numbers are not
    // used as the start value.
    const Value kind = member->invoke(&target, {});
    Unboxed(kind);  // throws when it is nothing that could be tweened
    return {&target, [handle, member] { return Unboxed(member->invoke(&*handle, {})); },
            [handle, member, kind](const Amount& amount) {
                // The setter takes a list of arguments, here a list of one that points at this
                // local, which lives until the call returns.
                const Value value = BoxedLike(kind, amount);
                member->assign(&*handle, {&value, 1});
            }};
}

// The name and the end value are both converted before a tween exists, so a bad one throws to the
// caller and leaves nothing running.
Tween::Pointer To(Object& target, const std::string& property, const Value& end, float seconds,
                  bool snapping) {
    return TweenTo(Named(target, property), Unboxed(end), seconds, snapping);
}
Tween::Pointer By(Object& target, const std::string& property, const Value& amount, float seconds,
                  bool snapping) {
    return BlendBy(Named(target, property), Unboxed(amount), seconds, snapping);
}
Tween::Pointer PunchNamed(Object& target, const std::string& property, const Value& punch,
                          float seconds, int vibrato, float elasticity) {
    return Punch(Named(target, property), Unboxed(punch), seconds, vibrato, elasticity);
}
Tween::Pointer ShakeNamed(Object& target, const std::string& property, const Value& strength,
                          float seconds, int vibrato, float randomness) {
    // Scripts pass the strength before the seconds, as they do for a punch, but Shake wants the
    // seconds first, so the order changes here.
    return Shake(Named(target, property), seconds, Unboxed(strength), vibrato, randomness);
}
Tween::Pointer JumpNamed(Object& target, const std::string& property, const Value& end, float power,
                         int jumps, float seconds) {
    return Jump(Named(target, property), Unboxed(end), power, jumps, seconds);
}
Tween::Pointer Number(float from, float to, float seconds, const Delegate<void(float)>& write,
                      Object* target) {
    return TweenNumber(from, to, seconds, write, target);
}
Tween::Pointer Rotate(Transform& transform, const Vector3& degrees, float seconds, RotateMode mode,
                      bool local) {
    return local ? LocalRotateTo(transform, degrees, seconds, mode)
                 : RotateTo(transform, degrees, seconds, mode);
}
Tween::Pointer Along(Transform& transform, const std::vector<Vector3>& points, float seconds,
                     PathKind kind, PathMode mode, bool local) {
    // The 10 is fixed, so a script cannot choose it.
    return MoveAlong(transform, points, seconds, kind, mode, 10, local);
}

// Here each name is tied to its enumerator by hand, so these enums can be reordered freely. The
// eases are the exception: they go by position.
void DescribeChoices() {
    Describe<LoopKind>("LoopKind")
        .Enumerator("Restart", LoopKind::Restart)
        .Enumerator("Yoyo", LoopKind::Yoyo)
        .Enumerator("Incremental", LoopKind::Incremental);
    Describe<RotateMode>("RotateMode")
        .Enumerator("Fast", RotateMode::Fast)
        .Enumerator("FastBeyond360", RotateMode::FastBeyond360)
        .Enumerator("WorldAxisAdd", RotateMode::WorldAxisAdd)
        .Enumerator("LocalAxisAdd", RotateMode::LocalAxisAdd);
    Describe<PathKind>("PathKind")
        .Enumerator("Linear", PathKind::Linear)
        .Enumerator("CatmullRom", PathKind::CatmullRom);
    Describe<PathMode>("PathMode")
        .Enumerator("Ignore", PathMode::Ignore)
        .Enumerator("Full3D", PathMode::Full3D)
        .Enumerator("TopDown2D", PathMode::TopDown2D)
        .Enumerator("Sidescroller2D", PathMode::Sidescroller2D);
    auto eases = Describe<Ease>("Ease");
    // The order must be that of the enum, without gaps, because a name's index becomes its number.
    // OutQuad stands at index 6 and Flash at 32, just as in Ease; a name put in the middle would
    // shift every later one.
    static constexpr const char* kEases[] = {
        "Unset",      "Linear",       "InSine",  "OutSine",  "InOutSine",  "InQuad",
        "OutQuad",    "InOutQuad",    "InCubic", "OutCubic", "InOutCubic", "InQuart",
        "OutQuart",   "InOutQuart",   "InQuint", "OutQuint", "InOutQuint", "InExpo",
        "OutExpo",    "InOutExpo",    "InCirc",  "OutCirc",  "InOutCirc",  "InElastic",
        "OutElastic", "InOutElastic", "InBack",  "OutBack",  "InOutBack",  "InBounce",
        "OutBounce",  "InOutBounce",  "Flash",   "InFlash",  "OutFlash",   "InOutFlash"};
    for (int i = 0; const char* name : kEases) eases.Enumerator(name, static_cast<Ease>(i++));
}

}  // namespace

void DescribeTweens() {
    DescribeChoices();
    // Values after a name belong to the last parameters of the function, so they have to follow
    // its signature. For Punch, 10 and 1.0 stand for vibrato and elasticity; for Rotate, the mode
    // is Fast and local is false. A new trailing parameter needs its value added here too.
    Describe<Tween>("Tween")
        .Static<&To>("To", false)
        .Static<&By>("By", false)
        .Static<&PunchNamed>("Punch", 10, 1.0f)
        .Static<&ShakeNamed>("Shake", 10, 90.0f)
        .Static<&JumpNamed>("Jump")
        .Static<&Number>("Number", nullptr)
        .Static<&Rotate>("Rotate", RotateMode::Fast, false)
        .Static<&Along>("Along", PathKind::Linear, PathMode::Ignore, false)
        .Method<&Tween::SetEase>("SetEase")
        .Method<&Tween::SetLoops>("SetLoops", LoopKind::Restart)
        .Method<&Tween::SetDelay>("SetDelay")
        .Method<&Tween::SetUnscaled>("SetUnscaled")
        .Method<&Tween::SetTarget>("SetTarget")
        .Method<&Tween::OnUpdate>("OnUpdate")
        .Method<&Tween::OnComplete>("OnComplete")
        .Method<&Tween::Play>("Play")
        .Method<&Tween::Pause>("Pause")
        .Method<&Tween::TogglePause>("TogglePause")
        .Method<&Tween::PlayForward>("PlayForward")
        .Method<&Tween::PlayBackwards>("PlayBackwards")
        .Method<&Tween::Flip>("Flip")
        .Method<&Tween::Restart>("Restart", true)
        .Method<&Tween::Rewind>("Rewind", true)
        .Method<&Tween::SmoothRewind>("SmoothRewind")
        .Method<&Tween::GoTo>("GoTo", false)
        .Method<&Tween::Complete>("Complete", true)
        .Method<&Tween::Kill>("Kill", false)
        .Property<&Tween::IsActive>("isActive")
        .Property<&Tween::IsPlaying>("isPlaying")
        .Static<&Tween::KillAll>("KillAll", false)
        .Static<&Tween::CompleteAll>("CompleteAll", true);
    Describe<Sequence>("Sequence")
        .Extends<Tween>()
        .Static<&Sequence::Create>("Create")
        .Method<&Sequence::Append>("Append")
        .Method<&Sequence::Join>("Join")
        .Method<&Sequence::Insert>("Insert")
        .Method<&Sequence::AppendInterval>("AppendInterval")
        .Method<&Sequence::AppendCall>("AppendCall")
        .Method<&Sequence::InsertCall>("InsertCall");
}

}  // namespace engine
