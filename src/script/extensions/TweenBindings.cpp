/*
 * Gives scripts their tweens as methods of the engine classes that are moved. A binding is put
 * together at compile time from two parts: a function that turns an object into a `Property`, with
 * its reader and writer, and a member of `Tweens` that starts one kind of tween on that property.
 * `PartOf` narrows a property to one number, and `Through` starts a transform's tween from another
 * component and makes that component its target. The target matters afterwards, because control
 * methods such as EX_DOKill select tweens by it. `DescribeTweenExtensions` registers it all, group
 * by group.
 */
#include <optional>

#include "engine/base/Text.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Light.h"
#include "engine/draw/assets/Material.h"
#include "engine/lua/Describe.h"
#include "engine/particles/LineRenderer.h"
#include "engine/particles/TrailRenderer.h"
#include "engine/physics/RigidBody.h"
#include "engine/scene/SceneObject.h"
#include "engine/sound/SoundSource.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/MeshEffect.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/controls/Slider.h"
#include "engine/ui/layout/LayoutElement.h"
#include "script/extensions/ExtensionBindings.h"

// Every tween that scripts start by a name of its own, "EX_" and what it does, as a method of what
// it moves. C++ uses engine/tween itself.
namespace game {

using engine::Color;
using engine::Component;
using engine::Describe;
using engine::Ease;
using engine::Handle;
using engine::Material;
using engine::Property;
using engine::PropertyOf;
using engine::Rect;
using engine::RotateMode;
using engine::Transform;
using engine::Tween;
using engine::Vector2;
using engine::Vector3;
using engine::Vector4;

namespace {

// ---- what is moved ----

/// By reader and writer, or by a public field.
template <class T, auto Read, auto Write = nullptr>
Property Of(T& target) {
    // For a public field, `Read` is the pointer to the member and `Write` stays null, as with
    // `&Camera::farPlane`. A value behind a getter needs its setter too.
    return PropertyOf<Read, Write>(&target);
}

// The address of one instantiation of `Of`. As a constant it can be the template argument `P` of
// `Tweens`, and it can still be called like a function, as `Gradient` does.
template <class T>
constexpr auto kColorOf = &Of<T, &T::Color, &T::SetColor>;

using engine::RectTransform;
// Covers x and y only, as parts 0 and 1. The depth is left to `AnchorPos3D`.
constexpr auto kAnchorPos =
    &Of<RectTransform, &RectTransform::AnchoredPosition, &RectTransform::SetAnchoredPosition>;

// Joins two sources into one value: x and y are the anchored position, z is the local position of
// the transform. Anchored at (10, 20) with a local z of 5, it reads as (10, 20, 5).
Property AnchorPos3D(RectTransform& rect) {
    // The closures run at later steps of the tween, long after this call, so they hold a handle
    // and not the reference.
    const Handle handle(&rect);
    return {&rect,
            [handle]() -> engine::Amount {
                return Vector3(handle->AnchoredPosition(),
                               handle->GetTransform().LocalPosition().z);
            },
            [handle](const engine::Amount& amount) {
                // The three numbers are split again here, the reverse of the reader above.
                const auto place = amount.As<Vector3>();
                Transform& transform = handle->GetTransform();
                // Changes z alone. The current x and y are written back as they are, because the
                // anchored position set on the next line decides them.
                transform.SetLocalPosition({Vector2(transform.LocalPosition()), place.z});
                handle->SetAnchoredPosition(Vector2(place));
            }};
}

using engine::LayoutElement;
// Treats two separate float fields as one `Vector2`, so that a single tween moves width and height
// in step. The fields are picked by member pointers, and a target of (100, 50) sends the first to
// 100 and the second to 50.
template <auto Width, auto Height>
Property SizeOf(LayoutElement& element) {
    const Handle handle(&element);
    return {&element,
            [handle]() -> engine::Amount { return Vector2((*handle).*Width, (*handle).*Height); },
            [handle](const engine::Amount& amount) {
                (*handle).*Width = amount.parts.x;
                (*handle).*Height = amount.parts.y;
            }};
}

using engine::Camera;
// Reads the camera's area in pixels, but writes it as the fractions that `viewport` holds.
Property PixelRectOf(Camera& camera) {
    const Handle handle(&camera);
    return {&camera, [handle]() -> engine::Amount { return handle->PixelRect(); },
            [handle](const engine::Amount& amount) {
                const auto pixels = amount.As<Rect>();
                // With the full viewport, `PixelRect` gives the size of the whole image, which the
                // division below needs. Reading it under the old viewport would give only the part
                // in use. For an image of 800 by 600, the pixels (200, 150, 400, 300) become the
                // viewport (0.25, 0.25, 0.5, 0.5).
                handle->viewport = {0, 0, 1, 1};
                const Rect whole = handle->PixelRect();
                // An image without a size can't be divided by. The camera then keeps the full
                // viewport set above.
                if (whole.width <= 0 || whole.height <= 0) return;
                handle->viewport = {pixels.x / whole.width, pixels.y / whole.height,
                                    pixels.width / whole.width, pixels.height / whole.height};
            }};
}
/// What it is seen with; the field may leave it to the image.
Property AspectOf(Camera& camera) {
    // `Of` doesn't fit here, since the value is read by a method and written to a field. From the
    // first step on the field holds a number of its own, and it keeps the last one when the tween
    // ends.
    const Handle handle(&camera);
    return {&camera, [handle]() -> engine::Amount { return handle->Aspect(); },
            [handle](const engine::Amount& amount) { handle->aspect = amount.parts.x; }};
}

/// A value of a material, by the name that its shader gives it.
template <auto Read, auto Write>
Property NamedOf(Material& material, const std::string& name) {
    // The name is turned into a `ShaderName` once for each closure, when the property is made, and
    // not at every step. `Held` is the type that the getter returns, so the same template serves
    // colours, vectors, offsets and tilings.
    const Handle handle(&material);
    return {&material,
            [handle, name = engine::ShaderName(name)]() -> engine::Amount {
                return ((*handle).*Read)(name);
            },
            [handle, name = engine::ShaderName(name)](const engine::Amount& amount) {
                using Held = std::remove_cvref_t<decltype(((*handle).*Read)(name))>;
                ((*handle).*Write)(name, amount.As<Held>());
            }};
}
// These four take a name besides the material, so they don't have the shape that `Tweens` accepts.
// `ToNamed`, `ToMain`, `BlendNamed` and `FadeNamed` call them instead.
constexpr auto kNamedColor = &NamedOf<&Material::GetColor, &Material::SetColor>;
constexpr auto kNamedVector = &NamedOf<&Material::GetVector, &Material::SetVector>;
constexpr auto kOffset = &NamedOf<&Material::TextureOffset, &Material::SetTextureOffset>;
constexpr auto kTiling = &NamedOf<&Material::TextureScale, &Material::SetTextureScale>;

// Index of the alpha among a colour's four numbers, counted from 0, for `Part` and `PartOf`.
constexpr int kAlpha = 3;
// The texture that `ToMain` moves when a script gives no name.
constexpr const char* kMainTexture = "_MainTex";

// ---- how ----

/// The tweens of one property `P`, a function of its object, with values of the type `V`.
template <auto P, class V, class = decltype(P)>
struct Tweens;
// Matches on the type of `P` to learn the object's type `T` from it. The general template is only
// declared, so a `P` of another shape fails to compile. Each member has a fixed list of parameters
// because a function pointer carries no default arguments: every form that scripts call needs a
// function of its own.
template <auto P, class V, class T>
struct Tweens<P, V, Property (*)(T&)> {
    // `TweenTo` needs no `engine::`, as it is found through its `Property` argument.
    static Tween::Pointer To(T& target, const V& endValue, float duration) {
        return TweenTo(P(target), endValue, duration);
    }
    // As `To`, with the snapping flag as a last argument that the script has to pass.
    static Tween::Pointer Snap(T& target, const V& endValue, float duration, bool snapping) {
        return TweenTo(P(target), endValue, duration, snapping);
    }
    static Tween::Pointer Blend(T& target, const V& endValue, float duration) {
        return BlendTo(P(target), endValue, duration);
    }
    // Here `engine::` is needed, because the member of the same name hides the free function. The
    // same goes for `Shake` and `Jump` below.
    static Tween::Pointer Punch(T& target, const V& punch, float duration, int vibrato,
                                float elasticity) {
        return engine::Punch(P(target), punch, duration, vibrato, elasticity);
    }
    static Tween::Pointer PunchSnap(T& target, const V& punch, float duration, int vibrato,
                                    float elasticity, bool snapping) {
        return engine::Punch(P(target), punch, duration, vibrato, elasticity, snapping);
    }
    static Tween::Pointer Shake(T& target, float duration, const V& strength, int vibrato,
                                float randomness) {
        return engine::Shake(P(target), duration, strength, vibrato, randomness);
    }
    // Takes one strength for all axes and spreads it over a whole `V`: 2 on a `Vector3` shakes x,
    // y and z by 2 each. It is registered under the same script name as `Shake`, which takes a
    // strength for each axis.
    static Tween::Pointer ShakeAll(T& target, float duration, float strength, int vibrato,
                                   float randomness) {
        return engine::Shake(P(target), duration, V(strength), vibrato, randomness);
    }
    static Tween::Pointer ShakeSnap(T& target, float duration, const V& strength, int vibrato,
                                    float randomness, bool snapping) {
        return engine::Shake(P(target), duration, strength, vibrato, randomness, snapping);
    }
    static Tween::Pointer ShakeAllSnap(T& target, float duration, float strength, int vibrato,
                                       float randomness, bool snapping) {
        return engine::Shake(P(target), duration, V(strength), vibrato, randomness, snapping);
    }
    // The number of jumps comes before the duration, and both are plain numbers, so swapping them
    // would still compile.
    static Tween::Pointer Jump(T& target, const V& endValue, float jumpPower, int numJumps,
                               float duration, bool snapping) {
        return engine::Jump(P(target), endValue, jumpPower, numJumps, duration, snapping);
    }
};

/// One number of a property: x, y or z, or the alpha of a colour.
template <auto P, int I, class = decltype(P)>
struct PartTweens;
// Wraps the narrowed property in a function of the same shape as `P`. That lets `Tweens` take it
// like any other property, now with float values.
template <auto P, int I, class T>
struct PartTweens<P, I, Property (*)(T&)> {
    static Property Get(T& target) { return Part(P(target), I); }
};
// For example, `PartOf<&PositionOf, 1>::Snap` with an end value of 3 moves y to 3 and leaves x and
// z to whatever else moves them.
template <auto P, int I>
using PartOf = Tweens<&PartTweens<P, I>::Get, float>;

/// The same for something that moves with its object: the tween is its own.
template <auto F, class T, class = decltype(F)>
struct Through;
// Takes any starter whose first parameter is a `Transform&`; the remaining parameters are deduced
// as `A` and passed on unchanged.
template <auto F, class T, class... A>
struct Through<F, T, Tween::Pointer (*)(Transform&, A...)> {
    static Tween::Pointer Start(T& target, A... arguments) {
        // The starter made the tween for the transform. With the target replaced, EX_DOKill and
        // the others find it when they are called on the component that the script used.
        return F(target.GetTransform(), arguments...)->SetTarget(&target);
    }
};

using Position = Tweens<&engine::PositionOf, Vector3>;
using LocalPosition = Tweens<&engine::LocalPositionOf, Vector3>;
using Scale = Tweens<&engine::LocalScaleOf, Vector3>;
using Angles = Tweens<&engine::LocalEulerOf, Vector3>;

// ---- transforms ----

Tween::Pointer MoveByEase(Transform& target, const Vector3& endValue, float duration, bool snapping,
                          Ease type) {
    // "By" belongs to the ease and not to the move: `endValue` is a local position to arrive at,
    // not an offset.
    return LocalMoveTo(target, endValue, duration, snapping)->SetEase(type);
}
Tween::Pointer MoveXByEase(Transform& target, float endValue, float duration, bool snapping,
                           Ease type) {
    // The same for the local x alone; y and z stay free for other tweens.
    return PartOf<&engine::LocalPositionOf, 0>::Snap(target, endValue, duration, snapping)
        ->SetEase(type);
}
// `byValue` is an offset in local space. With (0, 2, 0) an object at a local y of 5 ends at 7, if
// nothing else moves it meanwhile.
Tween::Pointer MoveBy(Transform& target, const Vector3& byValue, float duration, bool snapping) {
    return BlendBy(LocalPositionOf(target), byValue, duration, snapping);
}
// The mode is accepted so that the call keeps its arguments, but it has no effect here.
Tween::Pointer RotateBy(Transform& target, const Vector3& byValue, float duration,
                        RotateMode /*mode*/) {
    return BlendRotateBy(target, byValue, duration);
}
// Adds to the scale and doesn't multiply it: from a scale of 2, a `byValue` of 0.5 ends at 2.5.
Tween::Pointer ScaleBy(Transform& target, const Vector3& byValue, float duration) {
    return BlendBy(LocalScaleOf(target), byValue, duration);
}
// Shares the name EX_DOScale with `engine::ScaleTo`. A number comes here and scales all three axes
// alike, a vector goes there.
Tween::Pointer ScaleAll(Transform& target, float endValue, float duration) {
    return ScaleTo(target, Vector3(endValue), duration);
}
// `RotateTo` is called with angles and a mode here, and with a quaternion in `Turn`. A name with
// several forms can't be handed to `Method` directly, so each form has a wrapper that settles on
// one.
Tween::Pointer Rotate(Transform& target, const Vector3& endValue, float duration, RotateMode mode) {
    return RotateTo(target, endValue, duration, mode);
}
Tween::Pointer Turn(Transform& target, const engine::Quaternion& endValue, float duration) {
    return RotateTo(target, endValue, duration);
}
// As `Rotate`, but relative to the parent. `LocalTurn` is its form for a quaternion.
Tween::Pointer LocalRotate(Transform& target, const Vector3& endValue, float duration,
                           RotateMode mode) {
    return LocalRotateTo(target, endValue, duration, mode);
}
Tween::Pointer LocalTurn(Transform& target, const engine::Quaternion& endValue, float duration) {
    return LocalRotateTo(target, endValue, duration);
}
Tween::Pointer LookAt(Transform& target, const Vector3& towards, float duration,
                      engine::AxisConstraint axisConstraint, const Vector3& up) {
    return TurnTowards(target, towards, duration, axisConstraint, up);
}
/// The last argument is a colour for tools that show the path.
template <bool kIsLocal>
Tween::Pointer Path(Transform& target, const std::vector<Vector3>& path, float duration,
                    engine::PathKind pathType, engine::PathMode pathMode, int resolution,
                    const std::optional<Color>& /*gizmoColor*/) {
    // `kIsLocal` is a template argument, so one body gives two functions with the same parameters,
    // one for EX_DOPath and one for EX_DOLocalPath.
    return MoveAlong(target, path, duration, pathType, pathMode, resolution, kIsLocal);
}

// Registers what moves, turns and scales transforms and rigid bodies.
void DescribeMoves() {
    using engine::LocalPositionOf;
    using engine::LocalScaleOf;
    using engine::PositionOf;
    // Scripts find a method by its string, so a changed spelling breaks their calls, odd ones such
    // as EX_EX_DOLookAt included. Where a name appears twice, the two functions differ in their
    // parameters: EX_DOShakeScale takes one strength or a vector of them. A value after the name
    // stands in for the last argument when a script leaves it out.
    Describe<Transform>("Transform")
        .Method<&Position::Snap>("EX_DOMove")
        .Method<&PartOf<&PositionOf, 0>::Snap>("EX_DOMoveX")
        .Method<&PartOf<&PositionOf, 1>::Snap>("EX_DOMoveY")
        .Method<&PartOf<&PositionOf, 2>::Snap>("EX_DOMoveZ")
        .Method<&LocalPosition::Snap>("EX_DOLocalMove")
        .Method<&PartOf<&LocalPositionOf, 0>::Snap>("EX_DOLocalMoveX")
        .Method<&PartOf<&LocalPositionOf, 1>::Snap>("EX_DOLocalMoveY")
        .Method<&PartOf<&LocalPositionOf, 2>::Snap>("EX_DOLocalMoveZ")
        .Method<&MoveByEase>("EX_DOLocalMoveByEase")
        .Method<&MoveXByEase>("EX_DOLocalMoveXByEase")
        .Method<&MoveBy>("EX_DOBlendableMoveBy")
        .Method<&MoveBy>("EX_DOBlendableLocalMoveBy")
        .Method<&RotateBy>("EX_DOBlendableRotateBy")
        .Method<&RotateBy>("EX_DOBlendableLocalRotateBy")
        .Method<&ScaleBy>("EX_DOBlendableScaleBy")
        .Method<&Rotate>("EX_DORotate")
        .Method<&Turn>("EX_DORotateQuaternion")
        .Method<&LocalRotate>("EX_DOLocalRotate")
        .Method<&LocalTurn>("EX_DOLocalRotateQuaternion")
        .Method<&LookAt>("EX_EX_DOLookAt", engine::kUp)
        .Method<&engine::ScaleTo>("EX_DOScale")
        .Method<&ScaleAll>("EX_DOScale")
        .Method<&PartOf<&LocalScaleOf, 0>::To>("EX_DOScaleX")
        .Method<&PartOf<&LocalScaleOf, 1>::To>("EX_DOScaleY")
        .Method<&PartOf<&LocalScaleOf, 2>::To>("EX_DOScaleZ")
        .Method<&Position::Jump>("EX_DOJump")
        .Method<&LocalPosition::Jump>("EX_DOLocalJump")
        .Method<&Path<false>>("EX_DOPath", nullptr)
        .Method<&Path<true>>("EX_DOLocalPath", nullptr)
        .Method<&LocalPosition::PunchSnap>("EX_DOPunchPosition")
        .Method<&Angles::Punch>("EX_DOPunchRotation")
        .Method<&Scale::Punch>("EX_DOPunchScale")
        .Method<&LocalPosition::ShakeAllSnap>("EX_DOShakePosition")
        .Method<&LocalPosition::ShakeSnap>("EX_DOShakePosition")
        .Method<&Angles::ShakeAll>("EX_DOShakeRotation")
        .Method<&Angles::Shake>("EX_DOShakeRotation")
        .Method<&Scale::ShakeAll>("EX_DOShakeScale")
        .Method<&Scale::Shake>("EX_DOShakeScale");

    using engine::RigidBody;
    // These tweens move the body's transform, but belong to the body, so that control calls on the
    // body reach them.
    Describe<RigidBody>("RigidBody")
        .Method<&Through<&Position::Snap, RigidBody>::Start>("EX_DOMove")
        .Method<&Through<&PartOf<&PositionOf, 0>::Snap, RigidBody>::Start>("EX_DOMoveX")
        .Method<&Through<&PartOf<&PositionOf, 1>::Snap, RigidBody>::Start>("EX_DOMoveY")
        .Method<&Through<&PartOf<&PositionOf, 2>::Snap, RigidBody>::Start>("EX_DOMoveZ")
        .Method<&Through<&Rotate, RigidBody>::Start>("EX_DORotate")
        .Method<&Through<&LookAt, RigidBody>::Start>("EX_DOLookAt", engine::kUp)
        .Method<&Through<&Position::Jump, RigidBody>::Start>("EX_DOJump");
}

// ---- widgets ----

Tween::Pointer Gradient(engine::Image& target, const std::vector<engine::ColorKey>& gradient,
                        float duration) {
    // The image is handed over as a `Graphic`, whose colour is what changes. The gradient is a
    // list of `ColorKey`, which scripts build with the constructor registered below.
    return TweenThrough(kColorOf<engine::Graphic>(target), gradient, duration);
}

// Types a text into the label bit by bit.
Tween::Pointer Write(engine::Label& target, const std::string& endValue, float duration,
                     bool richTextEnabled, engine::Scramble scrambleMode,
                     const std::string& scrambleChars) {
    // The text is handled as UTF-16 units and not as UTF-8 bytes, so a letter such as "é", two
    // bytes long, counts as one step and isn't cut in half. The label is held by handle, since the
    // writer runs long after this call. The scramble characters are converted for the same reason
    // as the text.
    return TypeText(
        &target, [label = Handle(&target)](const std::u16string& text) { label->SetUnits(text); },
        engine::ToUtf16(endValue), duration, richTextEnabled, scrambleMode,
        engine::ToUtf16(scrambleChars));
}

// Registers the tweens of layout and of what a canvas shows.
void DescribeWidgetTweens() {
    using Anchor = Tweens<kAnchorPos, Vector2>;
    // Everything but EX_DOAnchorPos3D works on two numbers. The position tweens write the anchored
    // position and so stay relative to the anchors.
    Describe<RectTransform>("RectTransform")
        .Method<&Anchor::Snap>("EX_DOAnchorPos")
        .Method<&Tweens<&AnchorPos3D, Vector3>::Snap>("EX_DOAnchorPos3D")
        .Method<&PartOf<kAnchorPos, 0>::Snap>("EX_DOAnchorPosX")
        .Method<&PartOf<kAnchorPos, 1>::Snap>("EX_DOAnchorPosY")
        .Method<&Tweens<&Of<RectTransform, &RectTransform::SizeDelta, &RectTransform::SetSizeDelta>,
                        Vector2>::Snap>("EX_DOSizeDelta")
        .Method<&Anchor::Jump>("EX_DOJumpAnchorPos")
        .Method<&Anchor::PunchSnap>("EX_DOPunchAnchorPos")
        .Method<&Anchor::ShakeAllSnap>("EX_DOShakeAnchorPos")
        .Method<&Anchor::ShakeSnap>("EX_DOShakeAnchorPos");
    using E = LayoutElement;
    // The three sizes differ only in the pair of fields that `SizeOf` is given; width comes first
    // in each.
    Describe<E>("LayoutElement")
        .Method<&Tweens<&SizeOf<&E::flexibleWidth, &E::flexibleHeight>, Vector2>::Snap>(
            "EX_DOFlexibleSize")
        .Method<&Tweens<&SizeOf<&E::minWidth, &E::minHeight>, Vector2>::Snap>("EX_DOMinSize")
        .Method<&Tweens<&SizeOf<&E::preferredWidth, &E::preferredHeight>, Vector2>::Snap>(
            "EX_DOPreferredSize");

    using engine::CanvasGroup;
    using engine::Graphic;
    using engine::Image;
    using engine::Outline;
    using engine::Slider;
    // EX_DOFade moves the alpha alone, so it can run beside another tween of the other three
    // parts.
    Describe<Graphic>("Graphic")
        .Method<&Tweens<kColorOf<Graphic>, Color>::To>("EX_DOColor")
        .Method<&Tweens<kColorOf<Graphic>, Color>::Blend>("EX_DOBlendableColor")
        .Method<&PartOf<kColorOf<Graphic>, kAlpha>::To>("EX_DOFade");
    // Needed by EX_DOGradientColor below: without the constructor a script couldn't make the keys
    // of its gradient.
    Describe<engine::ColorKey>("ColorKey").Constructor<float, Color>();
    Describe<Image>("Image")
        .Method<&Gradient>("EX_DOGradientColor")
        .Method<&Tweens<&Of<Image, &Image::FillAmount, &Image::SetFillAmount>, float>::To>(
            "EX_DOFillAmount");
    Describe<engine::Label>("Label").Method<&Write>("EX_DOText");
    // EX_DOScale changes the distance of the outline here, not the scale of a transform.
    Describe<Outline>("Outline")
        .Method<&Tweens<kColorOf<Outline>, Color>::To>("EX_DOColor")
        .Method<&PartOf<kColorOf<Outline>, kAlpha>::To>("EX_DOFade")
        .Method<&Tweens<&Of<Outline, &Outline::Distance, &Outline::SetDistance>, Vector2>::To>(
            "EX_DOScale");
    // The alpha is a float field of the group, so no part of a colour has to be picked out.
    Describe<CanvasGroup>("CanvasGroup")
        .Method<&Tweens<&Of<CanvasGroup, &CanvasGroup::alpha>, float>::To>("EX_DOFade");
    // Writes through `SetValue`, so each step passes through the slider's own setter.
    Describe<Slider>("Slider")
        .Method<&Tweens<&Of<Slider, &Slider::Value, &Slider::SetValue>, float>::Snap>("EX_DOValue");
}

// ---- images and sounds ----

template <auto P, class V>
Tween::Pointer ToNamed(Material& target, const V& endValue, const std::string& property,
                       float duration) {
    // The property is made for one name at the time of the call, which is why this can't go
    // through `Tweens`.
    return TweenTo(P(target, property), endValue, duration);
}
template <auto P>
Tween::Pointer ToMain(Material& target, const Vector2& endValue, float duration) {
    // The form without a name, for the main texture.
    return TweenTo(P(target, kMainTexture), endValue, duration);
}
Tween::Pointer BlendNamed(Material& target, const Color& endValue, const std::string& property,
                          float duration) {
    // Blends one named colour, where EX_DOBlendableColor without a name blends the main one.
    return BlendTo(kNamedColor(target, property), endValue, duration);
}
Tween::Pointer FadeNamed(Material& target, float endValue, const std::string& property,
                         float duration) {
    // Only the part at index 3 of the named colour is moved to `endValue`.
    return TweenTo(Part(kNamedColor(target, property), kAlpha), endValue, duration);
}

// Registers the tweens of cameras, lights, materials and sound sources.
void DescribeSceneTweens() {
    using engine::Light;
    using engine::SoundSource;
    // EX_DORect takes fractions of the image and EX_DOPixelRect takes pixels, yet both end in the
    // `viewport` field, so two of them at once would overwrite each other. The shakes move the
    // local position or angles of the camera's transform, with the camera as target.
    Describe<Camera>("Camera")
        .Method<&Tweens<&Of<Camera, &Camera::backgroundColor>, Color>::To>("EX_DOColor")
        .Method<&Tweens<&AspectOf, float>::To>("EX_DOAspect")
        .Method<&Tweens<&Of<Camera, &Camera::fieldOfView>, float>::To>("EX_DOFieldOfView")
        .Method<&Tweens<&Of<Camera, &Camera::farPlane>, float>::To>("EX_DOFarClipPlane")
        .Method<&Tweens<&Of<Camera, &Camera::nearPlane>, float>::To>("EX_DONearClipPlane")
        .Method<&Tweens<&Of<Camera, &Camera::orthographicSize>, float>::To>("EX_DOOrthoSize")
        .Method<&Tweens<&PixelRectOf, Rect>::To>("EX_DOPixelRect")
        .Method<&Tweens<&Of<Camera, &Camera::viewport>, Rect>::To>("EX_DORect")
        .Method<&Through<&LocalPosition::ShakeAll, Camera>::Start>("EX_DOShakePosition")
        .Method<&Through<&LocalPosition::Shake, Camera>::Start>("EX_DOShakePosition")
        .Method<&Through<&Angles::ShakeAll, Camera>::Start>("EX_DOShakeRotation")
        .Method<&Through<&Angles::Shake, Camera>::Start>("EX_DOShakeRotation");
    // A local constant will do as a template argument, because it is the address of a function and
    // known at compile time.
    constexpr auto kLightColor = &Of<Light, &Light::color>;
    Describe<Light>("Light")
        .Method<&Tweens<kLightColor, Color>::To>("EX_DOColor")
        .Method<&Tweens<kLightColor, Color>::Blend>("EX_DOBlendableColor")
        .Method<&Tweens<&Of<Light, &Light::intensity>, float>::To>("EX_DOIntensity")
        .Method<&Tweens<&Of<Light, &Light::shadowStrength>, float>::To>("EX_DOShadowStrength");
    // The main colour, for the forms that take no name.
    constexpr auto kMainColor = &Of<Material, &Material::MainColor, &Material::SetMainColor>;
    // Most names are registered twice, with and without the name of a shader property. That string
    // stands between the end value and the duration, so the arguments tell the two forms apart.
    Describe<Material>("Material")
        .Method<&Tweens<kMainColor, Color>::To>("EX_DOColor")
        .Method<&ToNamed<kNamedColor, Color>>("EX_DOColor")
        .Method<&Tweens<kMainColor, Color>::Blend>("EX_DOBlendableColor")
        .Method<&BlendNamed>("EX_DOBlendableColor")
        .Method<&PartOf<kMainColor, kAlpha>::To>("EX_DOFade")
        .Method<&FadeNamed>("EX_DOFade")
        .Method<&FadeNamed>("EX_DOFloat")
        .Method<&ToMain<kOffset>>("EX_DOOffset")
        .Method<&ToNamed<kOffset, Vector2>>("EX_DOOffset")
        .Method<&ToMain<kTiling>>("EX_DOTiling")
        .Method<&ToNamed<kTiling, Vector2>>("EX_DOTiling")
        .Method<&ToNamed<kNamedVector, Vector4>>("EX_DOVector");
    // To fade a sound is to move its volume; there is no alpha here.
    Describe<SoundSource>("SoundSource")
        .Method<
            &Tweens<&Of<SoundSource, &SoundSource::Volume, &SoundSource::SetVolume>, float>::To>(
            "EX_DOFade")
        .Method<&Tweens<&Of<SoundSource, &SoundSource::Pitch, &SoundSource::SetPitch>, float>::To>(
            "EX_DOPitch");
}

// ---- lines and trails ----

using engine::LineRenderer;
using engine::TrailRenderer;
/// The colours at a line's start and end.
using ColorPair = std::vector<Color>;

// Both ends of the change are given, so the line's present colours play no part.
Tween::Pointer LineColors(LineRenderer& target, const ColorPair& startValue,
                          const ColorPair& endValue, float duration) {
    // Entry 0 is the colour at the line's start and entry 1 the one at its end. The check comes
    // before any tween exists, so a bad call leaves the line as it was.
    if (startValue.size() != 2 || endValue.size() != 2)
        throw engine::BadValue("expected two colours");
    // Copies both lists, because the arguments are only references and the closure outlives the
    // call.
    const auto write = [line = Handle(&target), startValue, endValue](float t) {
        const auto mixed = [&](std::size_t i) {
            // Mixes each number of the colour by itself: from 0.2 to 1.0 at a `t` of 0.25 gives
            // 0.2 + 0.8 * 0.25 = 0.4.
            const Vector4 from = engine::ToVector(startValue[i]);
            // The sum is a `Vector4`; `Amount` serves to turn it back into a `Color`.
            return engine::Amount(from + (engine::ToVector(endValue[i]) - from) * t).As<Color>();
        };
        line->startColor = mixed(0);
        line->endColor = mixed(1);
    };
    // Tweens a bare number from 0 to 1 and leaves the colours to `write`. Since no `Property`
    // names the object, the target is passed by hand, or EX_DOKill on the line wouldn't find the
    // tween.
    return engine::TweenNumber(0, 1, duration, write, &target);
}

// Moves both widths with one tween, so they share their duration and end together.
Tween::Pointer Resize(TrailRenderer& target, float toStartWidth, float toEndWidth, float duration) {
    const Handle trail(&target);
    // Packs the widths into one value, the start in x and the end in y. The tween starts from the
    // widths that the trail has, and the end value below must keep the same order.
    const Property widths{
        &target,
        [trail]() -> engine::Amount { return Vector2(trail->startWidth, trail->endWidth); },
        [trail](const engine::Amount& amount) {
            trail->startWidth = amount.parts.x;
            trail->endWidth = amount.parts.y;
        }};
    return TweenTo(widths, Vector2(toStartWidth, toEndWidth), duration);
}

// Registers the tweens of lines and trails.
void DescribeRibbonTweens() {
    Describe<LineRenderer>("LineRenderer").Method<&LineColors>("EX_DOColor");
    Describe<TrailRenderer>("TrailRenderer")
        .Method<&Resize>("EX_DOResize")
        .Method<&Tweens<&Of<TrailRenderer, &TrailRenderer::time>, float>::To>("EX_DOTime");
}

// ---- all tweens of a target, and single ones ----

template <class T, auto F, class = decltype(F)>
struct ForAll;
// Turns a static function that takes the target as `const Object*` into one that takes a `T&`, the
// shape of a method of `T`. Further arguments, where a function has them, are deduced as `A` and
// passed on, and the returned number goes back to the script.
template <class T, auto F, class... A>
struct ForAll<T, F, int (*)(const engine::Object*, A...)> {
    static int Run(T& target, A... arguments) { return F(&target, arguments...); }
};

// Registers the calls that act on all tweens of one target.
template <class T>
void DescribeControl(const char* name) {
    // The type of `Describe<T>(name)` depends on `T`, so each call needs the word `template`;
    // without it the compiler would read the `<` as a comparison.
    Describe<T>(name)
        .template Method<&ForAll<T, &Tween::KillAll>::Run>("EX_DOKill")
        .template Method<&ForAll<T, &Tween::CompleteAll>::Run>("EX_DOComplete")
        .template Method<&ForAll<T, &Tween::PauseAll>::Run>("EX_DOPause")
        .template Method<&ForAll<T, &Tween::PlayAll>::Run>("EX_DOPlay")
        .template Method<&ForAll<T, &Tween::TogglePauseAll>::Run>("EX_DOTogglePause")
        .template Method<&ForAll<T, &Tween::PlayBackwardsAll>::Run>("EX_DOPlayBackwards")
        .template Method<&ForAll<T, &Tween::PlayForwardAll>::Run>("EX_DOPlayForward")
        .template Method<&ForAll<T, &Tween::FlipAll>::Run>("EX_DOFlip")
        .template Method<&ForAll<T, &Tween::RestartAll>::Run>("EX_DORestart")
        .template Method<&ForAll<T, &Tween::RewindAll>::Run>("EX_DORewind")
        .template Method<&ForAll<T, &Tween::SmoothRewindAll>::Run>("EX_DOSmoothRewind")
        .template Method<&ForAll<T, &Tween::GoToAll>::Run>("EX_DOGoto");
}

// Gives scripts a form with no argument but the tween.
void Kill(Tween& target) { target.Kill(); }
// Returns nothing, unlike `Tween::SetEase`, so a script can't chain a further call on it.
void SetEase(Tween& tw, Ease ease) { tw.SetEase(ease); }

/// What the hot-update module calls with the target as the first argument.
struct VeltExTwyn {};
// Returns the tween, so that calls can be chained. The tween is an ordinary first parameter, as a
// static function needs it.
Tween::Pointer OnComplete(Tween& tw, engine::Action action) {
    return tw.OnComplete(std::move(action));
}

}  // namespace

// Has to run before scripts use any of these names.
void DescribeTweenExtensions() {
    DescribeMoves();
    DescribeWidgetTweens();
    DescribeSceneTweens();
    DescribeRibbonTweens();
    // Tweens here have a component or a material as their target, so the control calls are
    // registered for both.
    DescribeControl<Component>("Component");
    DescribeControl<Material>("Material");
    // For a single tween that the script has kept, where `DescribeControl` acts on all tweens of
    // an object.
    Describe<Tween>("Tween")
        .Method<&Tween::OnComplete>("EX_OnComplete")
        .Method<&Tween::OnUpdate>("EX_OnUpdate")
        .Method<&Kill>("EX_Kill")
        .Method<&SetEase>("Ex_SetEase");
    // `VeltExTwyn` holds nothing and only lends its name to these functions. They are static, so
    // the script passes the transform or the tween itself.
    Describe<VeltExTwyn>("VeltExTwyn")
        .Static<&Position::Snap>("EX_DOMove")
        .Static<&OnComplete>("EX_OnComplete");
}

}  // namespace game
