#include "ui/framework/WidgetExtensions.h"

#include <fmt/format.h>

#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"
#include "script/queries/Query.h"
#include "ui/framework/lists/GridLayoutGroupItem.h"
#include "ui/framework/motion/PlayFrameAnimation.h"
#include "ui/framework/text/ColorRecorder.h"
#include "ui/framework/text/FadeOutGradually.h"
#include "ui/framework/windows/UIDepth.h"

namespace game::VeltExtend {

using engine::SceneObject;
using engine::Transform;
using engine::Vector2;
using engine::Vector3;

void Ex_ShowGary(SceneObject& obj, bool bIsGary, engine::Material* material, bool isChangeColor) {
    ColorRecorder::Get(obj).ShowGary(bIsGary, material, isChangeColor);
}

void Ex_SetGary(SceneObject& obj, bool isGary, engine::Material* material, bool isChangeTextColor) {
    Ex_ShowGary(obj, isGary, material, isChangeTextColor);
}

void EX_SetImageFadeState(engine::Graphic* img, bool state, float speed, int perpercent) {
    if (img == nullptr) return;
    auto& fader = FadeOutGradually::Get(img->Owner());
    img->SetEnabled(false);
    fader.StopTween();
    if (!state) return;
    img->SetEnabled(true);
    fader.Play(speed, perpercent, eGraduallyState::Show, 0, 0);
}

void EX_SetImageFadeStateRaw(engine::Graphic* img, bool state, float speed, int perpercent) {
    EX_SetImageFadeState(img, state, speed, perpercent);
}

void Ex_SetUIDepth(SceneObject* obj, std::int16_t depth, bool cast) {
    if (obj == nullptr) return;
    // Before the canvas takes its order, so that both go together again.
    if (cast) obj->GetOrAdd<engine::PointerReceiver>();
    UIDepth::Get(*obj).SetValue(depth, true);
}

void EX_AdjustHight_Enhance(engine::GridGroup& group, float height, int mainCount_x,
                            int mainCount_y) {
    EX_AdjustHight(group, height, mainCount_x, mainCount_y);
    const Transform& place = group.GetTransform();
    for (std::size_t i = 0; i < place.ChildCount(); ++i) {
        SceneObject& child = place.Child(i)->Owner();
        if (child.ActiveSelf()) child.GetOrAdd<GridLayoutGroupItem>().Init(group, height);
    }
}

SceneObject& Ex_PlayFrameAnim(Transform& tran, Transform* parent, int id, int mode) {
    SceneObject& object = tran.Owner();
    EX_SetLayer(&object, "UI", true, false);
    tran.SetParent(parent);
    object.SetName(fmt::format("xulie_{}", id));
    int count = 0;
    float speed = 0;
    if (id != 0) {
        if (const auto answer = Query("getFrameAnimData", id)) {
            count = answer->GetInt(0);
            speed = answer->GetFloat(1);
        }
    }
    auto& rect = object.GetOrAdd<engine::RectTransform>();
    rect.SetAnchorMin(Vector2(0.5f));
    rect.SetAnchorMax(Vector2(0.5f));
    rect.SetSize(Vector2(65));
    tran.SetLocalScale(Vector3(1));
    tran.SetLocalPosition({0, 0, -1100});
    PlayFrameAnimation::Get(object).InitAnim(id, count, speed, static_cast<PLAYMODE>(mode));
    return object;
}

void Ex_StopFrameAnim(Transform& tran) {
    engine::Handle(tran.Owner().Get<PlayFrameAnimation>())->HideAnim();
}

SceneObject* Ex_GetPanelItem(BaseUI* ui, const std::string& param) {
    return ui != nullptr ? ui->GetPanelItem(param) : nullptr;
}

}  // namespace game::VeltExtend
