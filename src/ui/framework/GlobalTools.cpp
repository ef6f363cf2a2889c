#include "ui/framework/GlobalTools.h"

#include "engine/ui/RectTransform.h"

namespace game {

void FillParent(engine::SceneObject& widget) {
    widget.GetTransform().SetLocalPosition(engine::Vector3(0));
    widget.GetTransform().SetLocalScale(engine::Vector3(1));
    if (auto* rectangle = widget.Get<engine::RectTransform>()) {
        rectangle->SetOffsetMin(engine::Vector2(0));
        rectangle->SetOffsetMax(engine::Vector2(0));
    }
}

}  // namespace game
