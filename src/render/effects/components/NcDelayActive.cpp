#include "render/effects/components/NcDelayActive.h"

#include "engine/scene/SceneObject.h"

namespace game {

void NcDelayActive::OnCreated() {
    if (!authoredDelay_) authoredDelay_ = m_fDelayTime;
    for (const auto& component : Owner().Components()) {
        if (auto* own = dynamic_cast<engine::Renderer*>(component.get()))
            renderers_.emplace_back(own);
    }
    behaviours_ = Owner().AllInChildren<EffectBehaviour>(/*includeInactive=*/true);
}

void NcDelayActive::OnEnabled() {
    // Also without a reset: a window effect that is hidden and shown again would stay empty.
    usedflag = false;
    timer_.Start();
    for (const auto& renderer : renderers_) {
        if (renderer) renderer->SetEnabled(false);
    }
    SetChildrenActive(false);
}

void NcDelayActive::OnFrame() {
    const bool isDue = !usedflag && timer_.Elapsed() > m_fDelayTime;
    for (const auto& renderer : renderers_) {
        if (renderer) renderer->SetEnabled(isDue);
    }
    if (!isDue) return;
    SetChildrenActive(true);
    usedflag = true;
    m_fDelayTime = *authoredDelay_;
    for (const auto& behaviour : behaviours_) {
        if (behaviour) behaviour->RestartTimer();
    }
}

void NcDelayActive::ResetAnimation() {
    m_fDelayTime = authoredDelay_.value_or(m_fDelayTime);
    usedflag = false;
}

void NcDelayActive::OnUpdateEffectSpeed(float fSpeedRate, bool /*bRuntime*/) {
    // One below another delay is created only later.
    if (!authoredDelay_) authoredDelay_ = m_fDelayTime;
    m_fDelayTime /= fSpeedRate;
}

void NcDelayActive::SetChildrenActive(bool isActive) const {
    const engine::Transform& transform = GetTransform();
    for (std::size_t i = 0; i < transform.ChildCount(); ++i) {
        transform.Child(i)->Owner().SetActive(isActive);
    }
}

}  // namespace game
