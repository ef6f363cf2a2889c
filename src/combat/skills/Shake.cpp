#include "combat/skills/Shake.h"

#include "engine/base/Time.h"
#include "engine/scene/Transform.h"

namespace game {

void Shake::OnFixedStep() {
    age_ += engine::Time::FixedStep();
    if (age_ < startTime) return;
    const engine::Vector3 rest = GetTransform().Position() - offset_;
    offset_ = directionStrength * curve.At(Speed * (age_ - startTime));
    GetTransform().SetPosition(rest + offset_);
}

std::optional<std::vector<engine::Vector3>> Shake::GetKeyFrmes() const {
    if (curve.Keys().empty()) return std::nullopt;
    std::vector<engine::Vector3> offsets;
    for (const auto& key : curve.Keys()) {
        offsets.push_back(directionStrength * curve.At(key.time * Speed));
    }
    return offsets;
}

std::optional<std::vector<float>> Shake::GetTimes() const {
    if (curve.Keys().empty()) return std::nullopt;
    std::vector<float> times;
    for (const auto& key : curve.Keys()) times.push_back(key.time);
    return times;
}

}  // namespace game
