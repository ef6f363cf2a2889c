#pragma once

#include "actor/GhostComp.h"
#include "engine/base/Delegate.h"
#include "engine/scene/SceneObject.h"

namespace game {

/// Keeps the local player supplied with a target, and is the one way by which a target is set. The
/// target itself lives on the actor; the scripts choose the nearest and the next one.
class AutoSelectTarget : public GhostComp {
public:
    using Callback = engine::Delegate<void(engine::SceneObject*)>;

    /// Seconds between two checks of the current target.
    static constexpr float CycleTime = 0.35f;

    GhostCompType CompType() const override { return GhostCompType::AutoSelect; }
    void DisComp() override {}
    void OnUpdate() override;

    /// Chosen targets go to the callback; without one they are dropped.
    void InitTargetInfo(Callback callback) { onTarget_ = std::move(callback); }
    /// Nothing when it is the target already.
    void SetTarget(engine::SceneObject* target);
    /// Clears the target when the scripts know none.
    void SetNearestTarget();
    /// Keeps the target when the scripts know no other.
    void TabSelectGhost();
    bool NeedFindNewTarget();
    /// Counts down; true when the next check is due.
    bool TimeCountComp();
    /// Whether the local player's PK mode allows attacking that player.
    bool CheckOtherTargetAutoSel(game::Ghost* ghost);

    game::Ghost* cacheTarget();

private:
    Callback onTarget_;
    float secondsToCheck_ = 0;
};

}  // namespace game
