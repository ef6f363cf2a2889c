#include "engine/lua/Describe.h"
#include "engine/ui/Image.h"
#include "ui/framework/WidgetExtensions.h"

namespace game {

using engine::Describe;

void DescribeWidgetExtensions() {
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
