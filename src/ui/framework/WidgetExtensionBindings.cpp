#include "engine/lua/Describe.h"
#include "engine/ui/Image.h"
#include "ui/framework/WidgetExtensions.h"
#include "ui/framework/text/FadeOutGradually.h"

namespace game {

using engine::Describe;

namespace {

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
