#include "world/triggers/SceneTrigger.h"

#include <cmath>
#include <utility>

#include "engine/scene/Transform.h"
#include "world/scene/Distance.h"

namespace game {

void SceneTrigger::SetRole(engine::Transform* tran, OnSceneTrigger callback) {
    mRole = tran;
    onTrigger = std::move(callback);
}

float SceneTrigger::Distance2D(engine::Vector3 a, engine::Vector3 b) {
    return std::sqrt(FlatDistanceSquared(a, b));
}

void SceneTrigger::OnFrame() {
    if (mRole) OnUpdate();
}

void SceneTrigger::OnUpdate() {
    const engine::Vector3 role = mRole->Position();
    const engine::Vector3 own = GetTransform().Position();
    if (Distance2D(role, own) > radius) {
        if (std::exchange(enter, false) && mode == TriggerMode::EXIT) OnTrigger(false);
    } else if (std::abs(role.y - own.y) < height) {
        if (!std::exchange(enter, true) && mode == TriggerMode::ENTER) OnTrigger(true);
    }
}

void AirFlowTrigger::OnUpdate() {
    if (next) SceneTrigger::OnUpdate();
}

}  // namespace game
