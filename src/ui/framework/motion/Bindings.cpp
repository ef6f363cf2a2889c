#include "ui/framework/motion/Bindings.h"

#include "engine/lua/Describe.h"
#include "engine/tween/Tweens.h"
#include "ui/framework/motion/ActiveForTime.h"
#include "ui/framework/motion/BreatheScale.h"
#include "ui/framework/motion/DescribeTween.h"
#include "ui/framework/motion/ExpChange.h"
#include "ui/framework/motion/ImageNum.h"
#include "ui/framework/motion/ItemMoveRound.h"
#include "ui/framework/motion/MyTweenKinds.h"
#include "ui/framework/motion/PlayFrameAnimation.h"
#include "ui/framework/motion/UIProgress.h"
#include "ui/framework/motion/UIRotate.h"

namespace game {

using engine::Describe;
using engine::Tween;

namespace {

using TweenList = std::vector<Tween::Pointer>;

/// One tween for each image of a number.
template <class F>
TweenList ForImages(ImageNum& target, const F& start) {
    TweenList tweens;
    for (engine::Image* image : target.GetShowImg().value_or(ImageNum::Images())) {
        tweens.push_back(start(*image));
    }
    return tweens;
}
engine::Property ColorOf(engine::Image& image) {
    return engine::PropertyOf<&engine::Image::Color, &engine::Image::SetColor>(&image);
}
TweenList TweenColors(ImageNum& target, const engine::Color& endValue, float duration) {
    return ForImages(
        target, [&](engine::Image& image) { return TweenTo(ColorOf(image), endValue, duration); });
}
TweenList TweenAlphas(ImageNum& target, float endValue, float duration) {
    return ForImages(target, [&](engine::Image& image) {
        return TweenTo(Part(ColorOf(image), 3), endValue, duration);
    });
}
TweenList TweenScales(ImageNum& target, float endValue, float duration) {
    return ForImages(target, [&](engine::Image& image) {
        return ScaleTo(image.GetTransform(), engine::Vector3(endValue), duration);
    });
}

void DescribeImageNum() {
    using LineType = ImageNum::LineType;
    Describe<LineType>("LineType")
        .Open()
        .Enumerator("Left", LineType::Left)
        .Enumerator("Middle", LineType::Middle)
        .Enumerator("Right", LineType::Right);
    Describe<ImageNum>("ImageNum")
        .Static<&ImageNum::Get>("Get")
        .Field<&ImageNum::fSpace>("fSpace")
        .Field<&ImageNum::color>("color")
        .Field<&ImageNum::MyMaterial>("MyMaterial")
        .Property<&ImageNum::Value, &ImageNum::SetValue>("Value")
        .Field<&ImageNum::type, &ImageNum::SetType>("type")
        .Field<&ImageNum::CurLineType, &ImageNum::SetLineType>("CurLineType")
        .Property<&ImageNum::width>("width")
        .Property<&ImageNum::hight>("hight")
        .Property<&ImageNum::rectTrans>("rectTrans")
        .Property<&ImageNum::MainRectTrans>("MainRectTrans")
        .Method<&ImageNum::SetLineType>("SetLineType")
        .Method<static_cast<void (ImageNum::*)(std::string, std::string, LineType)>(
            &ImageNum::Ref)>("Ref")
        .Method<static_cast<void (ImageNum::*)()>(&ImageNum::Ref)>("Ref")
        .Method<&ImageNum::ResetRotate>("ResetRotate")
        .Method<&ImageNum::GetShowImg>("GetShowImg")
        .Static<&ImageNum::ToScoreString>("ToScoreString")
        .Static<&ImageNum::ToConvertString>("ToConvertString")
        .Method<&TweenColors>("EX_DOColor")
        .Method<&TweenAlphas>("EX_DOFade")
        .Method<&TweenScales>("EX_DOScale");
}

void DescribeTweens() {
    Describe<MyTween::LoopType>("MyTweenLoopType")
        .Open()
        .Enumerator("None", MyTween::LoopType::None)
        .Enumerator("Loop", MyTween::LoopType::Loop)
        .Enumerator("PingPong", MyTween::LoopType::PingPong);
    Describe<MyTween>("MyTween")
        .Method<&MyTween::AddInfo>("AddInfo")
        .Method<&MyTween::AddAction>("AddAction")
        .Method<&MyTween::SetExecuteCount>("SetExecuteCount");
    Describe<FixedPathFrame>("FixedPathFrame")
        .Constructor<engine::Transform*, float>()
        .Field<&FixedPathFrame::transform>("transform")
        .Field<&FixedPathFrame::time>("time");
    DescribeTween<ImageTween>("ImageTween");
    DescribeTween<RawImageTween>("RawImageTween");
    DescribeTween<SpBarLightTween>("SpBarLightTween");
    DescribeTween<LevelBtnLightTween>("LevelBtnLightTween");
    DescribeTween<SliderTween>("SliderTween");
    DescribeTween<CanvasGroupTween>("CanvasGroupTween");
    DescribeTween<TimeScaleTween>("TimeScaleTween");
    DescribeTween<CameraSizeTween>("CameraSizeTween");
    DescribeTween<TransformTween>("TransformTween").Field<&TransformTween::local>("local");
    DescribeTween<RectTransformTween, TransformTween>("RectTransformTween");
    DescribeTween<FixedPathTween>("FixedPathTween");
}

void DescribeBars() {
    Describe<ExpChange>("ExpChange")
        .Static<&ExpChange::Get>("Get")
        .Field<&ExpChange::F_MAX_SPEED>("F_MAX_SPEED")
        .Property<&ExpChange::callFunc>("callFunc")
        .Property<&ExpChange::IsPalying>("IsPalying")
        .Method<&ExpChange::SetData>("SetData")
        .Method<&ExpChange::SetProcessData>("SetProcessData")
        .Method<&ExpChange::ResetData>("ResetData");
    Describe<UIProgress>("UIProgress")
        .Field<&UIProgress::maxData>("maxData")
        .Field<&UIProgress::IsMaskType>("IsMaskType")
        .Property<&UIProgress::Value, &UIProgress::SetValue>("Value")
        .Property<&UIProgress::text, &UIProgress::SetText>("text")
        .Method<&UIProgress::ShowPercent>("ShowPercent");
}

void DescribeMovers() {
    Describe<PLAYMODE>("PLAYMODE")
        .Open()
        .Enumerator("DEFAULT", PLAYMODE::DEFAULT)
        .Enumerator("INVERSE", PLAYMODE::INVERSE)
        .Enumerator("RANDOM", PLAYMODE::RANDOM);
    Describe<PlayFrameAnimation>("PlayFrameAnimation")
        .Static<&PlayFrameAnimation::Get>("Get")
        .Property<&PlayFrameAnimation::PlayMode>("PlayMode")
        .Method<&PlayFrameAnimation::InitAnim>("InitAnim")
        .Method<&PlayFrameAnimation::Play>("Play")
        .Method<&PlayFrameAnimation::GetSprite>("GetSprite")
        .Method<&PlayFrameAnimation::GetDurationTime>("GetDurationTime")
        .Method<&PlayFrameAnimation::HideAnim>("HideAnim");
    Describe<BreatheScale>("BreatheScale")
        .Static<&BreatheScale::Get>("Get")
        .Field<&BreatheScale::min>("min")
        .Field<&BreatheScale::max>("max")
        .Field<&BreatheScale::cycleTime>("cycleTime")
        .Method<&BreatheScale::SetData>("SetData")
        .Method<&BreatheScale::Show>("Show");
    Describe<ItemMoveRound>("ItemMoveRound")
        .Field<&ItemMoveRound::MAX_BIT>("MAX_BIT")
        .Field<&ItemMoveRound::Speed>("Speed");
    Describe<UIRotate>("UIRotate")
        .Static<&UIRotate::Get>("Get")
        .Field<&UIRotate::RotateSpeed>("RotateSpeed");
    Describe<ActiveForTime>("ActiveForTime").Field<&ActiveForTime::time>("time");
}

}  // namespace

void DescribeMotion() {
    DescribeImageNum();
    DescribeTweens();
    DescribeBars();
    DescribeMovers();
}

}  // namespace game
