#include "render/environment/Ripple.h"

#include "engine/base/Random.h"
#include "engine/draw/assets/Texture.h"
#include "engine/scene/SceneObject.h"
#include "render/environment/WaterSurface.h"
#include "resource/bundles/ResourceManager.h"

namespace game {

namespace {

constexpr float kSize = 1.5f;
constexpr float kGrowthPerFrame = 0.08f;
constexpr float kLargestScale = 4.1f;  // with the usual life

}  // namespace

Ripple& Ripple::CreateRippleGameObject(engine::Vector3 worldPosition) {
    Ripple* ripple = nullptr;
    for (; ripple == nullptr && !destroyRipples_.empty(); destroyRipples_.pop_front()) {
        ripple = destroyRipples_.front().get();  // null when it went with its scene
    }
    if (ripple == nullptr) ripple = &Make();
    ripple->Owner().SetActive(true);
    ripple->GetTransform().SetPosition(worldPosition);
    ripple->Reset();
    return *ripple;
}

Ripple& Ripple::Make() {
    if (!sharedMesh_) {
        sharedMesh_ = &engine::Asset::Make<engine::Mesh>("ripple");
        BuildWaterGrid(*sharedMesh_, /*segments=*/1, kSize);
        // The shader scales it.
        sharedMesh_->SetBounds({.extents = sharedMesh_->GetBounds().extents * kLargestScale});
    }
    auto& object = engine::SceneObject::Create("Ripple");
    Ripple& ripple = object.Add<Ripple>();
    ripple.renderer_ = &AddWaterRenderer(object, *sharedMesh_);
    engine::Material& material =
        ripple.material_.Make("ripple", engine::Shader::Find("Corvane/Ripple"));
    material.SetMainTexture(
        ResourceManager::Instance().LoadBundle<engine::Texture>("ResFile/Textures/Shader/ripple"));
    ripple.renderer_->SetSharedMaterial(&material);
    return ripple;
}

void Ripple::Reset() {
    scale = 1 + engine::Random::Shared().Unit() * 0.2f;
    tick = 0;
}

void Ripple::OnFrame() {
    static const engine::ShaderName kScale = "_Scale";
    static const engine::ShaderName kColor = "_Color";
    if (!renderer_) return;
    if (tick > life) {
        Reset();
        Owner().SetActive(false);
        destroyRipples_.emplace_back(this);
        return;
    }
    engine::Material* material = renderer_->SharedMaterial();
    if (material == nullptr) return;
    scale += kGrowthPerFrame;
    material->SetFloat(kScale, scale);
    material->SetColor(kColor, {0.5f, 0.5f, 0.5f, (life - tick) / life});
    tick += 2;
}

}  // namespace game
