#pragma once

#include <cstdint>

#include "engine/ui/Graphic.h"
#include "engine/ui/layout/GridGroup.h"
#include "script/extensions/VeltExtend.h"
#include "ui/framework/windows/BaseUI.h"

/// The operations that need the components of windows.
namespace game::VeltExtend {

/// See `ColorRecorder`.
void Ex_ShowGary(engine::SceneObject& obj, bool bIsGary, engine::Material* material,
                 bool isChangeColor);
void Ex_SetGary(engine::SceneObject& obj, bool isGary, engine::Material* material,
                bool isChangeTextColor);
/// Lets an image blink, or hides it. See `FadeOutGradually`.
void EX_SetImageFadeState(engine::Graphic* img, bool state, float speed, int perpercent);
void EX_SetImageFadeStateRaw(engine::Graphic* img, bool state, float speed, int perpercent);
/// Draws it in an order of its own. Pointers meet it only with `cast`.
void Ex_SetUIDepth(engine::SceneObject* obj, std::int16_t depth, bool cast);
/// As `EX_AdjustHight`; and what is out of view is switched off.
void EX_AdjustHight_Enhance(engine::GridGroup& group, float height, int mainCount_x,
                            int mainCount_y);

/// Hangs a widget below `parent` and plays a flip-book in it, as the scripts' tables have it.
engine::SceneObject& Ex_PlayFrameAnim(engine::Transform& tran, engine::Transform* parent, int id,
                                      int mode);
void Ex_StopFrameAnim(engine::Transform& tran);

engine::SceneObject* Ex_GetPanelItem(BaseUI* ui, const std::string& param);

}  // namespace game::VeltExtend

namespace game {

/// Describes these operations, and the components behind them.
void DescribeWidgetExtensions();

}  // namespace game
