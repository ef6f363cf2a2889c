#include "control/movement/SeekerTargetComponent.h"

#include <glm/geometric.hpp>

#include "actor/Ghost.h"
#include "control/movement/MovementVariables.h"
#include "engine/base/Time.h"

namespace game {

void SeekerTargetComponent::DisComp() {
    if (game::Ghost* ghost = Ghost()) ghost->ClearAllCantMoveReason();
    m_RotateTask = {};
}

void SeekerTargetComponent::OnUpdate() {
    m_RotateTask.Update();
    if (game::Ghost* ghost = Ghost()) ghost->playAction(OnMoveGhost(*ghost));
}

GhostActionType SeekerTargetComponent::OnMoveGhost(game::Ghost& ghost) {
    if (!HasTargetPoint() || !ghost.CheckGhostCanMove()) return GhostActionType::Idle;
    engine::Transform& body = ghost.GetTransform();
    const engine::Vector3 position = body.Position();
    const float distance = glm::distance(position, m_TargetPoint);
    if (distance < MovementVariables::SeekerEndLength) {
        m_TargetPoint = engine::Vector3(0);
        return GhostActionType::Idle;
    }
    const float step = engine::Time::Frame() * ghost.MoveSpeed();
    body.SetPosition(step > distance ? m_TargetPoint
                                     : engine::Lerp(position, m_TargetPoint, step / distance));
    return GhostActionType::Run;
}

}  // namespace game
