#include "combat/auto/AttackEvents.h"

#include <map>
#include <string_view>
#include <utility>

#include "actor/registry/GhostMgr.h"
#include "core/events/EventConnLua.h"
#include "core/events/EventNameDefine.h"
#include "core/time/TimeMgr.h"
#include "core/util/Debuger.h"

namespace game {

namespace {

/// What waits for the one timer, by owner.
std::map<std::string_view, engine::Action>& Waiting() {
    static auto& waiting = *new std::map<std::string_view, engine::Action>;
    return waiting;
}

void OnSettled(const std::string& /*name*/, float /*secondsLeft*/) {
    for (const auto& [owner, callback] : std::exchange(Waiting(), {})) callback();
}

}  // namespace

void AttackEvents::SendAttackMsg() {
    auto& bus = EventConnLua::Instance();
    bus.PopDataPacket()->SetInt(0);
    bus.SendEvent(EventNameDefine::EVENT_SEND_ATTACK_TARGET_CMD);
}

std::optional<AttackCommandExecutionResult> AttackEvents::ReadAnswer(
    const DataPacket::Pointer& packet) {
    if (!packet || packet->GetInt(0) == 0) return std::nullopt;
    return static_cast<AttackCommandExecutionResult>(packet->GetInt(1));
}

std::optional<int> AttackEvents::ReadOwnKill(const DataPacket::Pointer& packet) {
    if (!packet || packet->GetInt(1) != GhostMgr::PlayerEid()) return std::nullopt;
    return packet->GetInt(2);
}

void AttackEvents::AfterKill(const char* owner, engine::Action callback) {
    Waiting()[owner] = std::move(callback);
    TimeMgr& timers = TimeMgr::Instance();
    if (timers.CheckHasTimeInterval(waitTimeStr)) return;
    timers.AddTimeInterval(waitTimeStr,
                           TimerStruct::Once(waitTime, TimeInterval::To<&OnSettled>()));
}

bool AttackEvents::LowersCount(OnTargetDiedAction flag) {
    const bool lowers =
        flag == OnTargetDiedAction::RefreshNumber || flag == OnTargetDiedAction::Both;
    if (!lowers && !TakesStep(flag)) Debuger::LogErrorFormat("非法行为{}", static_cast<int>(flag));
    return lowers;
}

bool AttackEvents::TakesStep(OnTargetDiedAction flag) {
    return flag == OnTargetDiedAction::OnAction || flag == OnTargetDiedAction::Both;
}

}  // namespace game
