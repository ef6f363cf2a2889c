#include "render/materials/afterimages/FadInOut.h"

#include "engine/base/Time.h"

namespace game {

bool FadInOut::Init(engine::MeshRenderer* renderer, float lifeCycle) {
    startTime_ = engine::Time::Game();
    lifeSeconds_ = lifeCycle;
    if (renderer == nullptr || renderer->SharedMaterial() == nullptr) return false;
    materials_ = renderer->OwnMaterials();
    ReplaceShader();
    Update();  // or its first frame would show the alpha of its last use
    return true;
}

void FadInOut::ReplaceShader() {
    for (const auto& material : materials_) {
        const engine::Shader* shader = material ? material->GetShader() : nullptr;
        if (shader != nullptr && (shader->Name() == "Corvane/Bumped Specular Point Light" ||
                                  shader->Name() == "Corvane/Bumped Specular Point Light ZTest")) {
            material->SetShader(engine::Shader::Find("Effect/Alpha Blended"));
        }
    }
}

bool FadInOut::Update() {
    static const engine::ShaderName kTintColor = "_TintColor";
    const float elapsed = engine::Time::Game() - startTime_;
    if (elapsed > lifeSeconds_) return false;
    for (const auto& material : materials_) {
        if (!material || !material->Has(kTintColor)) continue;
        engine::Color tint = material->GetColor(kTintColor);
        tint.a = (lifeSeconds_ - elapsed) * 0.8f;
        material->SetColor(kTintColor, tint);
    }
    return true;
}

void FadInOut::OnDespawn() {
    materials_.clear();
    lifeSeconds_ = 0;
    startTime_ = 0;
}

}  // namespace game
