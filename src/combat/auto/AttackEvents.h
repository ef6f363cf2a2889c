#pragma once

#include <cstdint>
#include <optional>

#include "core/events/DataPacket.h"
#include "engine/base/Delegate.h"

namespace game {

/// Cell 1 of an answer on `EVENT_SEND_ATTACK_TARGET_CMD`.
enum class AttackCommandExecutionResult : std::int32_t {
    Succeeded = 0,
    Target_Eliminated = 1,
    CDing = 2,
    Target_Invalid = 3,
    Out_Of_Range = 4
};

/// What a kill causes: the count goes down, the next step is taken, or both.
enum class OnTargetDiedAction : std::int32_t { RefreshNumber = 0, OnAction = 1, Both = 2 };

/// What the auto battle and the attack command have in common: both ask the local player for
/// attacks by an event, and count its kills.
class AttackEvents {
public:
    /// The timer between a kill and the choice of the next target.
    static constexpr const char* waitTimeStr = "Attack_Time";
    static constexpr float waitTime = 0.25f;

    static void SendAttackMsg();
    /// Nothing when the packet is a request.
    static std::optional<AttackCommandExecutionResult> ReadAnswer(
        const DataPacket::Pointer& packet);
    /// The monster's static id, from `EVENT_SCENE_MONSTER_DIED`; nothing for another's kill.
    static std::optional<int> ReadOwnKill(const DataPacket::Pointer& packet);

    /// Calls back `waitTime` after a kill. `owner` has one wait at a time: further kills join it.
    static void AfterKill(const char* owner, engine::Action callback);

    /// Logs an error for a value that is none of the three.
    static bool LowersCount(OnTargetDiedAction flag);
    static bool TakesStep(OnTargetDiedAction flag);
};

}  // namespace game
