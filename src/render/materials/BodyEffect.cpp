#include "render/materials/BodyEffect.h"

#include <algorithm>

#include "engine/base/Time.h"
#include "engine/scene/SceneObject.h"

namespace game {

void BodyEffect::Reset() {
    mfCurTime = 0;
    flashState = FlashState::Flash_White;
}

void BodyEffect::ReInit() { SetRim(startPower); }

void BodyEffect::Restart() {
    Reset();
    ReInit();
    OnStarted();
}

void BodyEffect::OnEnabled() {
    if (!IsInit) Reset();
}

void BodyEffect::OnStarted() {
    IsInit = true;
    // None is left when the model was replaced.
    if (std::ranges::all_of(mSkinnedMeshRender, [](const auto& skin) { return !skin; })) {
        mSkinnedMeshRender = Owner().AllInChildren<engine::SkinnedMeshRenderer>();
    }
}

void BodyEffect::OnFrame() {
    mfCurTime += engine::Time::Frame();
    if (LockFlash) return;
    switch (flashState) {
        case FlashState::Flash_White:
            SetRim(engine::Lerp(originalPower, endPower, engine::Time::Frame() * mfSpeed));
            if (mfCurTime < mfPlusTime) break;
            flashState = FlashState::Flash_Stay;
            mfCurTime = 0;
            break;
        case FlashState::Flash_Stay:
            flashState = FlashState::Flash_Back;
            break;
        case FlashState::Flash_Back:
            ReInit();
            flashState = FlashState::Flash_None;
            break;
        case FlashState::Flash_None:
            break;
    }
}

void BodyEffect::SetRim(float power) {
    static const engine::ShaderName kRimArea("_RimArea");
    originalPower = power;
    for (const auto& skin : mSkinnedMeshRender) {
        engine::Material* material = skin ? skin->OwnMaterial() : nullptr;
        if (material != nullptr) material->SetFloat(kRimArea, power);
    }
}

}  // namespace game
