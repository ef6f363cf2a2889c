#pragma once

#include <optional>
#include <vector>

#include "engine/draw/Renderer.h"
#include "render/effects/components/EffectBehaviour.h"
#include "render/effects/components/EffectTimer.h"

namespace game {

/// Keeps its object's children hidden for a while after it was enabled. Renderers on the object
/// itself show only in the frame in which the delay passes.
class NcDelayActive final : public NcEffectBase {
public:
    float m_fDelayTime = 0;  // seconds
    bool usedflag = false;   // the children have been shown since the last reset

    void ResetAnimation() override;
    /// Shortens the delay, until it has passed or is reset.
    void OnUpdateEffectSpeed(float fSpeedRate, bool bRuntime);
    float GetParentDelayTime(bool /*bCheckStarted*/) const { return 0; }

    void OnCreated() override;
    void OnEnabled() override;
    void OnFrame() override;

private:
    void SetChildrenActive(bool isActive) const;

    std::optional<float> authoredDelay_;  // once it was created
    EffectTimer timer_;
    std::vector<engine::Handle<engine::Renderer>> renderers_;
    std::vector<engine::Handle<EffectBehaviour>> behaviours_;
};

}  // namespace game
