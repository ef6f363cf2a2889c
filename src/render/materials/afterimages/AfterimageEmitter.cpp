#include "render/materials/afterimages/AfterimageEmitter.h"

#include <utility>

#include "core/config/GameLayer.h"
#include "core/frame/Instance.h"
#include "render/materials/afterimages/CanYinControl.h"
#include "resource/pools/CacheObjects.h"

namespace game {

void AfterimageEmitter::CollectRenderers() {
    meshFilters_ = Owner().AllInChildren<engine::MeshFilter>();
    skinnedRenderers_ = Owner().AllInChildren<engine::SkinnedMeshRenderer>();
}

void AfterimageEmitter::TakeSnapshot(float lifeSeconds) const {
    CanYinControl& control = CanYinControl::Current();
    const auto leave = [&](engine::SceneObject* clone, const engine::Transform& place) {
        if (clone == nullptr) return;
        clone->SetActive(true);
        clone->GetTransform().SetParent(nullptr);
        clone->GetTransform().SetLocalScale(place.WorldScale());
        control.InitFadeInObj(clone, place.Position(), place.Rotation(), lifeSeconds);
    };
    for (const auto& renderer : skinnedRenderers_) {
        if (renderer) leave(control.GetSkinedMeshObject(renderer.get()), renderer->GetTransform());
    }
    for (const auto& filter : meshFilters_) {
        if (!filter || filter->Owner().Layer() != GameLayer::Layer_Player) continue;
        leave(CacheObjects::InstantiateClone(&filter->Owner()), filter->GetTransform());
    }
}

void AfterimageEmitter::UnInit() {
    CanYinControl* control = Instance::Get<CanYinControl>();
    for (const auto& object : std::exchange(objs, {})) {
        if (object && control != nullptr) control->Remove(object.get());
    }
    meshFilters_.clear();
    skinnedRenderers_.clear();
}

}  // namespace game
