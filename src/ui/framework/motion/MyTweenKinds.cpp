/*
 * Supplies the start, the end and the write for tweens of colours, sizes, poses and other single
 * values. OnStart takes the present value as the start, so a relaunch midway goes on from there,
 * and reads the end from the AddInfo table, where a missing required key throws and ends the
 * tween. SetValue then writes the eased value in between. The path tween differs: it follows a
 * list of poses and finds its place by the running time.
 */
#include "ui/framework/motion/MyTweenKinds.h"

#include "engine/base/Time.h"
#include "engine/lua/LuaStack.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/controls/Slider.h"

namespace game {

using engine::Handle;
using engine::Quaternion;
using engine::RectTransform;
using engine::Transform;
using engine::Vector2;
using engine::Vector3;

void GraphicColorTween::ReadColors(Handle<engine::Graphic> graphic, const std::string& key) {
    graphic_ = graphic;
    start_ = graphic->Color();
    end_ = Info<engine::Color>(key);
}

void GraphicColorTween::SetValue(const Easing& ease, float f) {
    // An empty handle skips the write, while the tween still runs to its end.
    if (graphic_) graphic_->SetColor(EaseColor(ease, f, start_, end_));
}

void LevelBtnLightTween::OnStart() {
    startSize_ = GetTransform().LocalScale().x;
    endSize_ = Info<float>("Size");
    ReadColors(Owner().Get<engine::Image>(), "Color");
}

void LevelBtnLightTween::SetValue(const Easing& ease, float f) {
    const float size = ease(startSize_, endSize_, f);
    // Only x was read as the start, so y takes the same size and z becomes 1: a scale of (2, 3, 5)
    // starts out from (2, 2, 1).
    GetTransform().SetLocalScale({size, size, 1});
    GraphicColorTween::SetValue(ease, f);
}

void SliderTween::OnStart() {
    start_ = Handle(Owner().Get<engine::Slider>())->Value();
    end_ = Info<float>("value");
}

void SliderTween::SetValue(const Easing& ease, float f) {
    if (auto* slider = Owner().Get<engine::Slider>()) slider->SetValue(ease(start_, end_, f));
}

void CanvasGroupTween::OnStart() {
    start_ = Handle(Owner().Get<engine::CanvasGroup>())->alpha;
    end_ = Info<float>("alpha");
}

void CanvasGroupTween::SetValue(const Easing& ease, float f) {
    if (auto* group = Owner().Get<engine::CanvasGroup>()) group->alpha = ease(start_, end_, f);
}

void TimeScaleTween::OnStart() {
    start_ = engine::Time::Scale();
    end_ = Info<float>("Scale");
}

void TimeScaleTween::SetValue(const Easing& ease, float f) {
    engine::Time::SetScale(ease(start_, end_, f));
}

void CameraSizeTween::OnStart() {
    startSize_ = Handle(Owner().Get<engine::Camera>())->orthographicSize;
    startPosition_ = GetTransform().Position();
    endSize_ = Info<float>("Size");
    endPosition_ = Info<Vector3>("Position");
}

void CameraSizeTween::SetValue(const Easing& ease, float f) {
    auto* camera = Owner().Get<engine::Camera>();
    if (camera == nullptr) return;
    camera->orthographicSize = ease(startSize_, endSize_, f);
    GetTransform().SetPosition(EaseVector3(ease, f, startPosition_, endPosition_));
}

void TransformTween::OnStart() {
    // Comes first because it decides which space the start pose is read in.
    local = InfoOr("local", local);
    const Transform& transform = GetTransform();
    start_ = {local ? transform.LocalPosition() : transform.Position(), transform.LocalScale(),
              local ? transform.LocalRotation() : transform.Rotation()};
    // An absent key makes the end equal the start, so that part is held still: it is written back
    // on each step, over changes made elsewhere.
    end_ = {InfoOr("position", start_.position), InfoOr("scale", start_.scale),
            InfoOr("rotation", start_.rotation)};
}

void TransformTween::SetValue(const Easing& ease, float f) {
    Transform& transform = GetTransform();
    const Vector3 position = EaseVector3(ease, f, start_.position, end_.position);
    const Quaternion rotation = EaseQuaternion(ease, f, start_.rotation, end_.rotation);
    // Scale is local in both modes.
    transform.SetLocalScale(EaseVector3(ease, f, start_.scale, end_.scale));
    if (local) {
        transform.SetLocalPosition(position);
        transform.SetLocalRotation(rotation);
    } else {
        transform.SetPosition(position);
        transform.SetRotation(rotation);
    }
}

void RectTransformTween::OnStart() {
    startSize_ = Handle(Owner().Get<RectTransform>())->SizeDelta();
    endSize_ = InfoOr("sizedelta", startSize_);
    TransformTween::OnStart();
}

void RectTransformTween::SetValue(const Easing& ease, float f) {
    if (auto* rect = Owner().Get<RectTransform>()) {
        rect->SetSizeDelta(EaseVector2(ease, f, startSize_, endSize_));
    }
    TransformTween::SetValue(ease, f);
}

void FixedPathTween::OnStart() {
    frames_ = engine::Bind<std::vector<FixedPathFrame>>::From(InfoValue("Frames"));
    if (frames_.empty()) return;
    float seconds = 0;
    // The first frame's time is left out, as no segment leads to it: times of 0, 1 and 2 make 3
    // seconds. A single frame makes 0, which ends the pass at once.
    for (std::size_t i = 1; i < frames_.size(); ++i) seconds += frames_[i].time;
    SetChangeTime(seconds);
    GetTransform().SetPosition(frames_.front().transform->Position());
    GetTransform().SetRotation(frames_.front().transform->Rotation());
}

void FixedPathTween::SetValue(const Easing& ease, float /*f*/) {
    if (frames_.size() < 2) return;
    float seconds = RunningTime();
    std::size_t next = 1;
    // Finds the segment by using up the times of those before it. With times of 0, 1 and 2 and 1.5
    // seconds run, 0.5 remain in the last segment, so t is 0.25.
    while (next + 1 < frames_.size() && seconds > frames_[next].time) {
        seconds -= frames_[next++].time;
    }
    const Transform* from = frames_[next - 1].transform.get();
    const Transform* to = frames_[next].transform.get();
    if (from == nullptr || to == nullptr) return;
    // The step that passes the end lands on the last frame.
    const float t = seconds < frames_[next].time ? seconds / frames_[next].time : 1;
    // Poses are read anew on each step, so the path follows frames that move meanwhile.
    GetTransform().SetPosition(EaseVector3(ease, t, from->Position(), to->Position()));
    GetTransform().SetRotation(EaseQuaternion(ease, t, from->Rotation(), to->Rotation()));
}

}  // namespace game
