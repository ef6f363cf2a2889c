#pragma once

#include <vector>

#include "engine/ui/Image.h"
#include "engine/ui/RawImage.h"
#include "ui/framework/motion/MyTween.h"

// The kinds of `MyTween`. Names in quotes are the keys that `AddInfo` must give, unless they are
// called optional.
namespace game {

/// The shared part of the tweens that change the colour of their object's graphic.
class GraphicColorTween : public MyTween {
protected:
    void ReadColors(engine::Handle<engine::Graphic> graphic, const std::string& key);
    void SetValue(const Easing& ease, float f) override;

private:
    engine::Handle<engine::Graphic> graphic_;
    engine::Color start_, end_;
};

/// The image's colour to "color".
class ImageTween final : public GraphicColorTween {
    void OnStart() override { ReadColors(Owner().Get<engine::Image>(), "color"); }
};

/// The raw image's colour to "color".
class RawImageTween final : public GraphicColorTween {
    void OnStart() override { ReadColors(Owner().Get<engine::RawImage>(), "color"); }
};

/// The image's colour to "Color".
class SpBarLightTween final : public GraphicColorTween {
    void OnStart() override { ReadColors(Owner().Get<engine::Image>(), "Color"); }
};

/// The image's colour to "Color", and the object's scale in x and y to "Size".
class LevelBtnLightTween final : public GraphicColorTween {
    void OnStart() override;
    void SetValue(const Easing& ease, float f) override;

    float startSize_ = 0, endSize_ = 0;
};

/// The slider's value to "value".
class SliderTween final : public MyTween {
    void OnStart() override;
    void SetValue(const Easing& ease, float f) override;

    float start_ = 0, end_ = 0;
};

/// The canvas group's alpha to "alpha".
class CanvasGroupTween final : public MyTween {
    void OnStart() override;
    void SetValue(const Easing& ease, float f) override;

    float start_ = 0, end_ = 0;
};

/// The global time scale to "Scale". It runs on scaled time, so it slows itself down too.
class TimeScaleTween final : public MyTween {
    void OnStart() override;
    void SetValue(const Easing& ease, float f) override;

    float start_ = 0, end_ = 0;
};

/// The camera's orthographic size to "Size", and its world position to "Position".
class CameraSizeTween final : public MyTween {
    void OnStart() override;
    void SetValue(const Easing& ease, float f) override;

    float startSize_ = 0, endSize_ = 0;
    engine::Vector3 startPosition_{0}, endPosition_{0};
};

/// The optional "position", "scale" and "rotation", in world space if "local" is false.
class TransformTween : public MyTween {
public:
    bool local = true;  // keeps the last value given

protected:
    void OnStart() override;
    void SetValue(const Easing& ease, float f) override;

private:
    struct Pose {
        engine::Vector3 position{0};
        engine::Vector3 scale{1};
        engine::Quaternion rotation = engine::kNoRotation;
    };
    Pose start_, end_;
};

/// The same, and the rectangle's size to the optional "sizedelta".
class RectTransformTween final : public TransformTween {
    void OnStart() override;
    void SetValue(const Easing& ease, float f) override;

    engine::Vector2 startSize_{0}, endSize_{0};
};

struct FixedPathFrame {
    engine::Handle<engine::Transform> transform;
    float time = 0;  // seconds from the frame before
};

/// Moves the object through the world poses of "Frames", a list of `FixedPathFrame`, easing each
/// segment. The frames' times replace the launched duration.
class FixedPathTween final : public MyTween {
    ETweenTimeType TweenTimeType() const override { return ETweenTimeType::unscaledTime; }
    void OnStart() override;
    void SetValue(const Easing& ease, float f) override;

    std::vector<FixedPathFrame> frames_;
};

}  // namespace game
