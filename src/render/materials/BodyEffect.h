#pragma once

#include <vector>

#include "engine/draw/SkinnedMeshRenderer.h"

namespace game {

enum class FlashState { Flash_None = 0, Flash_White = 1, Flash_Stay = 2, Flash_Back = 3 };

/// The hit flash of an actor: the rim light of its skinned materials, "_RimArea", widens for a
/// moment. A new one flashes at once.
class BodyEffect final : public engine::Component {
public:
    std::vector<engine::Handle<engine::SkinnedMeshRenderer>> mSkinnedMeshRender;
    float originalPower = 10;  // the rim now
    float startPower = 10;     // at rest
    float endPower = 3;
    float mfCurTime = 0;       // seconds in the current state
    float mfPlusTime = 0.23f;  // seconds of the white phase
    float mfSpeed = 50;
    FlashState flashState = FlashState::Flash_None;
    bool LockFlash = false;  // freezes the flash, but not its clock
    bool IsInit = false;

    /// Starts a flash.
    void Reset();
    /// Puts the rim back to rest.
    void ReInit();
    /// Both, after a change of the model.
    void Restart();

    void OnEnabled() override;
    void OnStarted() override;
    void OnFrame() override;
    void OnDisabled() override { ReInit(); }

private:
    void SetRim(float power);
};

}  // namespace game
