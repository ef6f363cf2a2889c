#pragma once

#include "actor/GhostComp.h"
#include "control/movement/RotateTask.h"

namespace game {

/// Walks another player or a monster straight to the point that the server last gave, and turns
/// it smoothly. The point comes with its height, so the walk never tests the ground.
class SeekerTargetComponent final : public GhostComp {
public:
    GhostCompType CompType() const override { return GhostCompType::SeekerTarget; }
    void DisComp() override;
    void OnUpdate() override;

    /// The server's next point for the walk.
    void GoTo(engine::Vector3 point);
    void Halt();
    /// Runs it when the actor stands, for which it hurries.
    void AfterArrival(engine::Action action);
    bool HasTargetPoint() const { return m_TargetPoint != engine::Vector3(0); }

    RotateTask m_RotateTask;
    /// In world units; the zero vector means that there is nowhere to go.
    engine::Vector3 m_TargetPoint{0};

private:
    /// One step; returns the action that shows it.
    GhostActionType OnMoveGhost(game::Ghost& ghost);

    /// The way that a player is late by, after a pause in the line. He makes up for it.
    float lateWay_ = 0;
    engine::Action afterArrival_;
};

}  // namespace game
