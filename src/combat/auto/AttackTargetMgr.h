#pragma once

#include <cstdint>

#include "combat/auto/AttackEvents.h"
#include "core/events/EventContainerOld.h"
#include "core/frame/Singleton.h"

namespace game {

class PlayerMoveControl;

/// The attacks of the auto battle: in each late frame it sees that the player has a target and
/// attacks it, until the required number of kills is reached.
class AttackTargetMgr : public Singleton<AttackTargetMgr> {
public:
    enum class AttackState : std::int32_t { eOnAttacking = 0, eOnStatic = 1 };

    void InitManager(PlayerMoveControl* pmc);
    void Dispose();

    void AttackTarget(int num);
    void StopAttack();
    AttackState CurState() const { return state_; }
    bool CurrentInAttacking() const { return state_ != AttackState::eOnStatic; }

    void UpdateTargetNumber(int sid, OnTargetDiedAction flag);

private:
    friend class Singleton<AttackTargetMgr>;
    AttackTargetMgr() = default;

    void OnLateUpdate();
    void OnAttacking();
    void OnAttackReceived(const DataPacket::Pointer& packet);
    void OnMonsterDied(const DataPacket::Pointer& packet);
    void OnAutoBattleStateChanged(const DataPacket::Pointer& packet);

    engine::Handle<PlayerMoveControl> player_;
    EventContainerOld events_{"AttackTargetMgr"};
    AttackState state_ = AttackState::eOnStatic;
    int killsLeft_ = 0;
    bool isRequestSent_ = false;  // for the current target
};

}  // namespace game
