#include "world/units/SceneParticles.h"

#include <utility>

#include "engine/draw/Quality.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/scene/SceneObject.h"

namespace game {

using engine::Quality;

void SceneParticles::Watch(engine::SceneObject& object) {
    if (object.Get<SceneParticles>() != nullptr) return;  // a used instance
    if (object.AllInChildren<engine::ParticleSystem>(/*includeInactive=*/true).empty()) return;
    auto& particles = object.Add<SceneParticles>();
    Quality::Changed().Add(engine::Action::To<&SceneParticles::FollowQuality>(&particles));
    particles.FollowQuality();
}

void SceneParticles::FollowQuality() {
    for (const auto& object : std::exchange(resting_, {})) {
        if (object) object->SetActive(true);
    }
    if (Quality::Level() != Quality::kLow) return;
    for (const auto& particles : Owner().AllInChildren<engine::ParticleSystem>(true)) {
        if (!particles->Owner().ActiveSelf()) continue;
        particles->Owner().SetActive(false);
        resting_.emplace_back(&particles->Owner());
    }
}

}  // namespace game
