#include "engine/lua/Describe.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/Image.h"
#include "ui/framework/WidgetExtensions.h"
#include "ui/framework/motion/ImageNum.h"
#include "ui/framework/text/FadeOutGradually.h"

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
        .Enumerator("Left", LineType::Left)
        .Enumerator("Middle", LineType::Middle)
        .Enumerator("Right", LineType::Right);
    Describe<ImageNum>("ImageNum")
        .Static<&ImageNum::Get>("Get")
        .Field<&ImageNum::fSpace>("fSpace")
        .Field<&ImageNum::color>("color")
        .Field<&ImageNum::MyMaterial>("MyMaterial")
        .Property<&ImageNum::Value, &ImageNum::SetValue>("Value")
        .Property<&ImageNum::type, &ImageNum::SetType>("type")
        .Property<&ImageNum::CurLineType, &ImageNum::SetLineType>("CurLineType")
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

void DescribeFades() {
    using Fader = FadeOutGradually;
    Describe<eGraduallyState>("eGraduallyState")
        .Enumerator("Pause", eGraduallyState::Pause)
        .Enumerator("Show", eGraduallyState::Show)
        .Enumerator("Hide", eGraduallyState::Hide)
        .Enumerator("Stop", eGraduallyState::Stop);
    Describe<Fader>("FadeOutGradually")
        .Static<&Fader::Get>("Get")
        .Field<&Fader::bAtOncePlay>("bAtOncePlay")
        .Field<&Fader::perpercent>("perpercent")
        .Field<&Fader::fSpeed>("fSpeed")
        .Field<&Fader::pauseShowTime>("pauseShowTime")
        .Field<&Fader::pauseHideTime>("pauseHideTime")
        .Property<&Fader::eState>("eState")
        .Method<&Fader::Init>("Init")
        .Method<static_cast<void (Fader::*)(eGraduallyState)>(&Fader::Play)>("Play")
        .Method<static_cast<void (Fader::*)(float, int, eGraduallyState, float, float)>(
            &Fader::Play)>("Play")
        .Method<&Fader::StopTween>("StopTween");
}

}  // namespace

void DescribeWidgetExtensions() {
    DescribeImageNum();
    DescribeFades();
    Describe<engine::SceneObject>("SceneObject")
        .Method<&VeltExtend::Ex_ShowGary>("Ex_ShowGary")
        .Method<&VeltExtend::Ex_SetGary>("Ex_SetGary")
        .Method<&VeltExtend::Ex_SetUIDepth>("Ex_SetUIDepth");
    Describe<engine::Image>("Image").Method<&VeltExtend::EX_SetImageFadeState>(
        "EX_SetImageFadeState");
    Describe<engine::GridGroup>("GridGroup")
        .Method<&VeltExtend::EX_AdjustHight_Enhance>("EX_AdjustHight_Enhance");
    Describe<engine::Transform>("Transform")
        .Method<&VeltExtend::Ex_PlayFrameAnim>("Ex_PlayFrameAnim")
        .Method<&VeltExtend::Ex_StopFrameAnim>("Ex_StopFrameAnim");
    Describe<BaseUI>("BaseUI").Method<&VeltExtend::Ex_GetPanelItem>("Ex_GetPanelItem");
}

}  // namespace game
