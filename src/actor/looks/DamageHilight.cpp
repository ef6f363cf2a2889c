#include "actor/looks/DamageHilight.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "actor/GhostBase.h"
#include "engine/base/Time.h"

namespace game {

namespace {

constexpr float kPulseSeconds = 0.35f;
constexpr float kRestingRim = 10;

}  // namespace

void DamageHilight::Reset() { secondsLeft_ = kPulseSeconds; }

void DamageHilight::OnStarted() {
    const auto* ghost = Owner().Get<GhostBase>();
    narrowestRim_ = ghost != nullptr && ghost->getType() == GhostType::GHOST_TYPE_MG ? 3 : 2;
    renderer_ = Owner().GetInChildren<engine::SkinnedMeshRenderer>();
    if (engine::Material* material = renderer_ ? renderer_->OwnMaterial() : nullptr) {
        material->SetColor("_RimColor", {1, 1, 1, 1});
    }
    Reset();
}

void DamageHilight::OnFrame() {
    engine::Material* material = renderer_ && secondsLeft_ > 0 ? renderer_->OwnMaterial() : nullptr;
    if (material == nullptr) return;
    const float progress = 1 - secondsLeft_ / kPulseSeconds;
    // The shader takes a finite number, and from 1000 on there is no rim to see.
    const float rim =
        narrowestRim_ / std::max(std::sin(progress * std::numbers::pi_v<float>), 2e-3f);
    secondsLeft_ -= engine::Time::Frame();
    material->SetFloat("_RimArea", secondsLeft_ > 0 ? rim : kRestingRim);
}

}  // namespace game
