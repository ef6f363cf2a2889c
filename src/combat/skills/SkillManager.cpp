/*
 * Keeps the end time of each running cooldown and translates between skill ids, bar positions and
 * panel slots. Cooldowns arrive as events through `AddSkillCd`, and `UpdateCooldown` removes those
 * that have run out; both changes are announced to the scripts. The conversions from a skill start
 * at its default position, which is looked up once and then cached. Logging out empties both maps.
 */
#include "combat/skills/SkillManager.h"

#include "actor/BasicInfoFacade.h"
#include "actor/registry/GhostMgr.h"
#include "combat/skills/SkillDataSheet.h"
#include "combat/skills/SkillProp.h"
#include "core/events/EventManager.h"
#include "core/events/EventNameDefine.h"
#include "engine/base/Time.h"
#include "net/messages/MessageFields.h"
#include "net/messages/PlayerMessages.h"
#include "script/mediators/LuaSkillMediator.h"
#include "script/queries/Query.h"

namespace game {

namespace {

constexpr const char* kOwnerName = "SkillManager";

// Slots of the skill panel; the role skills lie between the first two.
constexpr std::int16_t kBaseSlot = 0;
constexpr std::int16_t kFlySlot = 7;
constexpr std::int16_t kTransformSlot = 8;
constexpr std::int16_t kNone = -1;

// Both bounds belong to the range. The test for `kNone` keeps "no position" outside even if a
// bound from the scripts were -1.
bool IsWithin(int position, int first, int last) {
    return position != kNone && position >= first && position <= last;
}

void AnnounceCooldown(int skillId) {
    auto& bus = EventConnLua::Instance();
    bus.PopDataPacket()->SetInt(skillId);
    bus.SendEvent(EventNameDefine::EVENT_SKILL_COOL_DOWN_STATE_CHANGED);
}

}  // namespace

void SkillManager::Init(GameManager&) {
    events_.AddEvent(EventNameDefine::EVENT_SEND_CHANGE_SKILL_POSITION_REQUEST,
                     EventConnLuaHandler::To<&SkillManager::OnSendChangeSkillPositionReq>(this));
    events_.AddEvent(EventNameDefine::EVENT_LOGOUT_GAME,
                     EventConnLuaHandler::To<&SkillManager::HandleOnLogOut>(this));
    EventManager::Instance().RegistEvent(EventNameDefine::EVENT_SKILL_COOL_DOWN_UPDATE, kOwnerName,
                                         EventHandler2::To<&SkillManager::AddSkillCd>(this));
}

void SkillManager::Dispose() {
    events_.HandleEvent(false);
    EventManager::Instance().RemoveEvent(EventNameDefine::EVENT_SKILL_COOL_DOWN_UPDATE, kOwnerName,
                                         EventHandler2::To<&SkillManager::AddSkillCd>(this));
}

void SkillManager::AddSkillCd(std::int64_t lsid, std::int64_t cd) {
    const int skillId = static_cast<int>(lsid);
    // The end is stored as a point in time, so a second call replaces the first instead of adding
    // to it: 5 seconds given at time 100 end at 105. It is stored before the announcement, so that
    // a listener already reads the new value.
    cooldownEnds_[skillId] = engine::Time::Game() + static_cast<float>(cd);
    AnnounceCooldown(skillId);
}

void SkillManager::UpdateCooldown() {
    ended_.clear();
    for (const auto& [skillId, end] : cooldownEnds_) {
        if (end <= engine::Time::Game()) ended_.push_back(skillId);
    }
    // Erasing waits for a second pass, because removing an entry inside the loop above would
    // invalidate its iterator, and a listener of the announcement may change the map.
    for (const int skillId : ended_) {
        cooldownEnds_.erase(skillId);
        AnnounceCooldown(skillId);
    }
}

float SkillManager::GetSkillCD(int sid) const {
    const auto found = cooldownEnds_.find(sid);
    return found != cooldownEnds_.end() ? found->second - engine::Time::Game() : 0;
}

void SkillManager::HandleOnLogOut(const DataPacket::Pointer&) {
    defaultPositions_.clear();
    cooldownEnds_.clear();
}

std::int16_t SkillManager::GetSkillDefaultPosition(int sid) {
    // An answer of -1 is cached like any other, so a skill without a position is not looked up
    // again before the next logout.
    if (!defaultPositions_.contains(sid)) {
        const int position = SkillDataSheet::GetIntValue(sid, "onGetSkillDefaultPos");
        defaultPositions_[sid] = static_cast<std::int16_t>(position);
    }
    return defaultPositions_[sid];
}

bool SkillManager::JudgeSkillCanReplace(int sid) {
    return JudgeSkillCanReplace(GetSkillDefaultPosition(sid), /*isLua=*/false);
}

bool SkillManager::JudgeSkillCanReplace(std::int16_t pos, bool) const {
    return IsWithin(pos, SkillProp::role1, SkillProp::role10);
}

bool SkillManager::JudgeSkillPanelCanShow(int sid) {
    const int position = GetSkillDefaultPosition(sid);
    return IsWithin(position, FuncIdDefine::SP_skillPositionType_base1, SkillProp::role14) ||
           IsWithin(position, SkillProp::transform_role1, SkillProp::transform_role3);
}

// An id above 32767 arrives negative and is turned back before the lookup: -25536 stands for
// 40000. A default position outside all the ranges below gives -1.
std::int16_t SkillManager::ConvertSkillIdToPanelIdx(std::int16_t sid) {
    // Skill ids are unsigned.
    const int position = GetSkillDefaultPosition(static_cast<std::uint16_t>(sid));
    if (position == kNone) return kNone;
    if (SkillProp::IsBasePosition(position)) return kBaseSlot;
    if (IsWithin(position, SkillProp::role1, SkillProp::role10)) {
        // Counted from the last base position, so base3 + 2 is slot 2. `ConvertPanelIdxToPosition`
        // adds the same base back.
        return static_cast<std::int16_t>(position - FuncIdDefine::SP_skillPositionType_base3);
    }
    if (position == SkillProp::fly) return kFlySlot;
    if (position == SkillProp::transform) return kTransformSlot;
    if (IsWithin(position, SkillProp::transform_role1, SkillProp::transform_role3)) {
        return static_cast<std::int16_t>(position - SkillProp::transform_base3);
    }
    return kNone;
}

std::int16_t SkillManager::ConvertPanelIdxToPosition(std::int16_t idx, bool trans) const {
    if (idx == kBaseSlot) {
        return trans ? FuncIdDefine::SP_skillPositionType_transform_base1
                     : FuncIdDefine::SP_skillPositionType_base1;
    }
    if (idx == kFlySlot) return SkillProp::fly;
    if (idx == kTransformSlot) return SkillProp::transform;
    if (idx < kBaseSlot || idx > kTransformSlot) return kNone;
    const int lastBase =
        trans ? SkillProp::transform_base3 : FuncIdDefine::SP_skillPositionType_base3;
    // Only slots 1 to 6 get here; the fixed slots and the numbers out of range have returned
    // above.
    return static_cast<std::int16_t>(lastBase + idx);
}

int SkillManager::ConvertPanelIdxToSkillInfo(std::int16_t idx) const {
    // Reads the ordinary bar, not that of the transformed player.
    const int position = ConvertPanelIdxToPosition(idx, /*trans=*/false);
    return position != kNone ? LuaSkillMediator::GetSkillIdByPos(position) : kNone;
}

void SkillManager::OnSendChangeSkillPositionReq(const DataPacket::Pointer& param) {
    if (!param) return;
    const MsgChangeSkillPositionRequest request{.skillid = param->GetInt(0),
                                                .position = param->GetShort(1)};
    if (LuaSkillMediator::CheckSkillExist(request.skillid)) Send(request);
}

bool SkillManager::CheckHasEnoughMP(int sid) const {
    const auto answer = Query("GetSKillCostMp", sid);
    if (!answer) return false;
    const int cost = answer->GetInt(0);
    // A negative cost passes even without a player. From 0 upwards the player must exist and have
    // at least that much: 30 points pay for a cost of 30.
    if (cost < 0) return true;
    Ghost* player = GhostMgr::Instance().GetGhostByID(GhostMgr::PlayerEid());
    return player != nullptr && BasicInfoFacade::GetRealMp(player) >= cost;
}

bool SkillManager::CheckSkillNoTargetCanUse(int sid) const { return !SkillProp::NeedsTarget(sid); }

}  // namespace game
