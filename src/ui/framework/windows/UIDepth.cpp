#include "ui/framework/windows/UIDepth.h"

#include "engine/draw/assets/Material.h"
#include "engine/scene/SceneObject.h"

namespace game {

UIDepth& UIDepth::Get(engine::SceneObject& object) { return object.GetOrAdd<UIDepth>(); }

void UIDepth::SetValue(int newOrder, bool isWidget) {
    order = newOrder;
    isUI = isWidget;
    SetValue();
}

void UIDepth::SetValue() {
    if (isUI) {
        if (!canvas_) canvas_ = &Owner().GetOrAdd<engine::Canvas>();
        receiver_ = Owner().Get<engine::PointerReceiver>();
        canvas_->overrideSorting = true;
        canvas_->sortingOrder = order;
        return;
    }
    DropCanvas();
    if (renderers_.empty()) renderers_ = Owner().AllInChildren<engine::Renderer>();
    for (const auto& renderer : renderers_) {
        if (!renderer) continue;
        renderer->SetSortingOrder(order);
        for (const auto& material : renderer->OwnMaterials()) {
            if (material) material->SetQueue(material->Queue() + order);
        }
    }
}

void UIDepth::DropCanvas() {
    engine::DestroyNow(receiver_.get());
    engine::DestroyNow(canvas_.get());
}

void UIDepth::RmvUIDepth() {
    DropCanvas();
    engine::DestroyNow(this);
}

}  // namespace game
