#pragma once

#include <string_view>
#include <vector>

#include "combat/auto/AttackEvents.h"
#include "combat/commands/Behaviours.h"
#include "core/events/EventContainerOld.h"

namespace game {

class Ghost;

/// The command that kills a number of monsters, of any kind or of listed kinds. It completes early
/// when there is none to attack.
class AttackTargetAction : public Behaviours {
public:
    /// Cell 0 of its packet.
    enum KillType : int { AnyMonsters = 0, ListedMonsters = 1 };

    using Behaviours::Behaviours;

    void Execute() override;
    /// Asks again while the player stands idle: a request in mid-swing is lost, and one blow seldom
    /// kills.
    void Update() override;
    void Dispose() override;

    void UpdateTargetNumber(int sid, OnTargetDiedAction flag);

private:
    struct Quota {
        int sid;
        int killsLeft;
    };

    /// False, with an error in the log, for a packet that makes no sense.
    bool GetData();
    void ReadQuotas(std::string_view format);
    Quota* FindQuota(int sid);
    bool IsWanted(Ghost& monster);

    /// Attacks the next monster, or completes.
    void StartAttack();
    /// Returns whether the player has a listed monster as its target afterwards.
    bool SetNeedTarget();
    void SendAttackCmd();
    void OnAttackReceived(const DataPacket::Pointer& packet);
    void OnMonsterDied(const DataPacket::Pointer& packet);

    engine::Handle<Ghost> player_;
    EventContainerOld events_{"AttackTargetAction"};
    float idleSeconds_ = 0;
    int killType_ = AnyMonsters;
    int killsLeft_ = 0;          // of any kind
    std::vector<Quota> quotas_;  // in the order of the list
};

}  // namespace game
