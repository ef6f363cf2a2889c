#include "control/movement/SeekerTargetFacade.h"

#include "actor/Ghost.h"
#include "control/movement/SeekerTargetComponent.h"

namespace game {

namespace {

SeekerTargetComponent* SeekerOf(const Ghost* ghost) {
    return ghost != nullptr ? ghost->GetComp<SeekerTargetComponent>() : nullptr;
}

}  // namespace

void SeekerTargetFacade::SetTargetPoint(Ghost* ghost, engine::Vector3 point) {
    if (SeekerTargetComponent* seeker = SeekerOf(ghost)) seeker->GoTo(point);
}

bool SeekerTargetFacade::CheckCurInMove(Ghost* ghost) {
    const SeekerTargetComponent* seeker = SeekerOf(ghost);
    return seeker != nullptr && ghost->CheckGhostCanMove() && seeker->HasTargetPoint();
}

void SeekerTargetFacade::AfterArrival(Ghost* ghost, engine::Action action) {
    SeekerTargetComponent* seeker = SeekerOf(ghost);
    if (seeker == nullptr) return action();
    seeker->AfterArrival(std::move(action));
}

void SeekerTargetFacade::SetRotation(Ghost* ghost, const engine::Quaternion& rot, float duration,
                                     const RotateTask::Callback& onCompAction,
                                     DataPacket::Pointer param) {
    if (SeekerTargetComponent* seeker = SeekerOf(ghost)) {
        seeker->m_RotateTask.Rotate(ghost->GetTransform(), rot, duration, onCompAction,
                                    std::move(param));
    }
}

void SeekerTargetFacade::SetRotationByTran(Ghost* ghost, engine::Vector3 tgt, float duration,
                                           const RotateTask::Callback& onCompAction,
                                           DataPacket::Pointer param) {
    if (SeekerTargetComponent* seeker = SeekerOf(ghost)) {
        seeker->m_RotateTask.Rotate(ghost->GetTransform(), tgt, duration, onCompAction,
                                    std::move(param));
    }
}

}  // namespace game
