/*
 * Turns the server's scene messages into changes on the registered actors. HandleMessage_MC_Scene
 * picks the message type by its id, unpacks it and either calls the matching update directly or
 * passes it to a handler for farewells, movement, skills, health or level-ups. Several handlers
 * treat the local player apart from other actors, since his movement and level-up run through his
 * own control code and the script events. Health changes may be split into several hits, which
 * share `hitRates_` as scratch space and can be held back until the attacker's blows land.
 */
#include "actor/registry/GhostMgr.h"

#include <algorithm>

#include "actor/BasicInfoFacade.h"
#include "actor/GhostPlayer.h"
#include "actor/bridge/ExtFacade.h"
#include "actor/bridge/GhostItemFacade.h"
#include "audio/SoundManager.h"
#include "combat/hits/AccurateHitMgr.h"
#include "combat/skills/SkillDataSheet.h"
#include "control/movement/MovementFacade.h"
#include "control/player/PlayerDeriveFacade.h"
#include "core/events/EventConnLua.h"
#include "core/events/EventManager.h"
#include "core/events/EventNameDefine.h"
#include "data/Notices.h"
#include "data/player/PlayerInfoMgr.h"
#include "engine/base/Time.h"
#include "net/messages/MessageFields.h"
#include "net/messages/QuestMessages.h"
#include "net/messages/SceneMessages.h"
#include "render/effects/EffectMgr.h"
#include "script/extensions/VeltExtend.h"
#include "script/queries/FuncIdDefine.h"
#include "script/queries/Query.h"
#include "ui/framework/windows/UIMgr.h"
#include "ui/framework/windows/UINameEnum.h"
#include "ui/framework/windows/UIRootManager.h"
#include "world/map/GameMapManager.h"

namespace game {

namespace {

// This delay and the next are divided by the time scale in OnBye before they are used.
constexpr float kCorpseSeconds = 5;
constexpr float kPlayerLingerSeconds = 1;
constexpr int kLevelUpSound = 90006;

// The kinds of movement other than walking.
const FuncId kBlink{"SceneProp.Avatar_ZS_Teleport"};
const FuncId kDash{"SceneProp.Avatar_FS_Teleport"};
const FuncId kShadowStep{"SceneProp.Avatar_CK_Teleport"};
const FuncId kFly{"SceneProp.Avatar_Fly"};
const FuncId kKnockBack{"SceneProp.Avatar_HitBack"};
const FuncId kTeleport{"SceneProp.Avatar_Teleport"};
// Names a duration in milliseconds, unlike the movement kinds above; OnSpecialMove converts it to
// seconds.
const FuncId kDashMilliseconds{"CombatDefine.AvatarFSTeleportDuration"};

/// The remainder keeps its sign, so -1 stays "no direction".
std::int16_t DirectionStep(std::int16_t dir) { return static_cast<std::int16_t>(dir % 36); }

// The message's second coordinate becomes z, and the height is left at 0.
engine::Vector3 CellOf(const MsgEntityMoveNotify& move) { return {move.posx, 0, move.posy}; }

// The value has to be in the packet before SendEvent, which is given only the event number.
void SendToScripts(int event, std::int32_t value) {
    EventConnLua::Instance().PopDataPacket()->SetInt(value);
    EventConnLua::Instance().SendEvent(event);
}

template <class Entries>
void SetProperties(GhostMgr& actors, std::int32_t eid, const Entries& entries) {
    // Every entry goes through the same update, whatever the type of its data, so one template
    // serves the numeric and the string lists.
    for (const auto& entry : entries) actors.UpdateGhostEffectByID(eid, entry.type, entry.data);
}

void OnProperties(GhostMgr& actors, const MsgMeetEntityExStrNotify& news) {
    SetProperties(actors, news.eid, news.exstr);
    SendToScripts(EventNameDefine::EVENT_MEET_ENTITY_EX_DATA_NOTIFY, news.eid);
}

void OnProperties(GhostMgr& actors, const MsgMeetEntityExDataNotify& news) {
    // The event follows only after all four lists are applied, so scripts that react to it meet
    // the new values. If a type occurred in two lists, the later list would be applied last.
    SetProperties(actors, news.eid, news.exdata16);
    SetProperties(actors, news.eid, news.exdata32);
    SetProperties(actors, news.eid, news.exdata64);
    SetProperties(actors, news.eid, news.exdatastr);
    SendToScripts(EventNameDefine::EVENT_MEET_ENTITY_EX_DATA_NOTIFY, news.eid);
}

void OnFetchAnswer(GhostMgr& actors, const MsgFetchItemResponse& answer) {
    // Success is only announced as an event. On an error the item is handled only if the id still
    // belongs to a map item.
    if (answer.errcode == 0) {
        EventManager::Instance().SendEvent(EventNameDefine::EVENT_PLAYER_FETCH_ITEM, answer.eid);
    } else if (Ghost* item = actors.GetGhostWithType(answer.eid, GhostType::GHOST_TYPE_MAP_ITEM)) {
        GhostItemFacade::HandleFetch(item);
    }
}

// Passed as the callback of the level-up effect, which is shown on a window object; its children
// are moved to the layer along with it.
void MoveToWindowLayer(engine::SceneObject* effect, int) {
    VeltExtend::EX_SetLayer(effect, "UI", /*bSetAllChild=*/true, /*bComplete=*/true);
}

}  // namespace

void GhostMgr::HandleMessage_MC_Scene(MsgPacket& netParam) {
    switch (netParam.msgID) {
        case MsgEnterSceneResponse::Id: {
            const std::int32_t errcode = Pop<MsgEnterSceneResponse>(netParam).errcode;
            // Both calls are made for every code, zero included, so the scripts also learn of a
            // success.
            ShowErrorNotice(errcode);
            return SendToScripts(EventNameDefine::EVENT_SEND_CHANGE_SCENE_MESSAGE_RESPONSE,
                                 errcode);
        }
        case MsgMapSelfEnterNotify::Id:
            return EnterScene(Pop<MsgMapSelfEnterNotify>(netParam));

        // Coming and going. NPCs and pets are announced to the script layers.
        case MsgMapMeetPlayerNotifyEx::Id:
            return MeetPlayer(Pop<MsgMapMeetPlayerNotifyEx>(netParam));
        case MsgMapMeetMonsterNotify::Id:
            return MeetMonster(Pop<MsgMapMeetMonsterNotify>(netParam));
        case MsgMapMeetSkillNotify::Id:
            return MeetSkill(Pop<MsgMapMeetSkillNotify>(netParam));
        case MsgMapMeetItemNotify::Id: {
            const auto item = Pop<MsgMapMeetItemNotify>(netParam);
            return CreateDropItem(item.eid, item.staticid, item.count, item.posx, item.posy,
                                  /*isboss=*/false, item.color, item.bossposx, item.bossposy);
        }
        case MsgMapByeNotify::Id:
            return OnBye(Pop<MsgMapByeNotify>(netParam).eid);
        case MsgFetchItemResponse::Id:
            return OnFetchAnswer(*this, Pop<MsgFetchItemResponse>(netParam));

        // Movement.
        case MsgEntityMoveNotify::Id:
            return OnMove(Pop<MsgEntityMoveNotify>(netParam));
        case MsgEntityTurnNotify::Id: {
            const auto turn = Pop<MsgEntityTurnNotify>(netParam);
            // A turn carries no position, so this uses the overload that takes only a direction.
            return UpdateGhostPosByID(turn.eid, DirectionStep(turn.dir));
        }
        case MsgsyncEntitySpeedNotify::Id: {
            const auto news = Pop<MsgsyncEntitySpeedNotify>(netParam);
            return UpdateGhostSpeedByID(news.eid, news.speed);
        }

        // Properties and looks.
        case MsgMeetEntityExStrNotify::Id:
            return OnProperties(*this, Pop<MsgMeetEntityExStrNotify>(netParam));
        case MsgMeetEntityExDataNotify::Id:
            return OnProperties(*this, Pop<MsgMeetEntityExDataNotify>(netParam));
        case MsgEntityEffectNotify::Id: {
            const auto news = Pop<MsgEntityEffectNotify>(netParam);
            // The effect, like the attack speed below, has a message of its own but is stored
            // through the same property update as the lists above.
            return UpdateGhostEffectByID(news.eid, FuncIdDefine::EP_attr_effect_data, news.effect);
        }
        case MsgsyncEntityAtkSpeedNotify::Id: {
            const auto news = Pop<MsgsyncEntityAtkSpeedNotify>(netParam);
            return UpdateGhostEffectByID(news.eid, FuncIdDefine::EP_attr_attack_speed, news.speed);
        }
        case MsgEntityEquipChangeNotify::Id: {
            const auto news = Pop<MsgEntityEquipChangeNotify>(netParam);
            return UpdateGhostOutLookByID(news.eid, news.type, news.sid, news.status);
        }
        case MsgSyncEntityRideStateNotify::Id: {
            const auto news = Pop<MsgSyncEntityRideStateNotify>(netParam);
            // The id is converted to the signed type the registry is searched by. A rider who is
            // not registered is ignored.
            if (Ghost* rider = GetGhost(static_cast<std::int32_t>(news.EntityID))) {
                rider->SetEntityProp(FuncIdDefine::EP_attr_horse_ride_state, news.RideState);
            }
            return;
        }
        case MsgSyncEntityLevelupNotify::Id:
            return OnLevelUp(Pop<MsgSyncEntityLevelupNotify>(netParam));

        // Skills, health and mana.
        case MsgEntityUseSkillNotify::Id:
            return OnUseSkill(Pop<MsgEntityUseSkillNotify>(netParam));
        case MsgEntityUseSkillUint16Notify::Id:
            return OnUseSkill(Pop<MsgEntityUseSkillUint16Notify>(netParam));
        case MsgDogUseSkillNotify::Id: {
            const auto use = Pop<MsgDogUseSkillNotify>(netParam);
            // The owner's id stands in as the attacker here and in the chain call, as the message
            // is read for no id of the summon itself.
            UpdateSummonAttackByID(use.skillid, use.ownereid, use.tgteid, use.step);
            return AccurateHitMgr::Instance().SetLigntingChain(use.ownereid, use.skillid, use.step);
        }
        // The three health messages share one template, which relies on them having the same field
        // names; their number types may differ.
        case MsgEntityHpChangeDelayNotify::Id:
            return OnHpChange(Pop<MsgEntityHpChangeDelayNotify>(netParam));
        case MsgEntityHpInt16ChangeDelayNotify::Id:
            return OnHpChange(Pop<MsgEntityHpInt16ChangeDelayNotify>(netParam));
        case MsgEntityHpInt32ChangeDelayNotify::Id:
            return OnHpChange(Pop<MsgEntityHpInt32ChangeDelayNotify>(netParam));
        case MsgEntityMpChangeNotify::Id: {
            const auto news = Pop<MsgEntityMpChangeNotify>(netParam);
            return UpdateGhostMpById(news.eid, news.mp);
        }
        case MsgEntityMaxHPChangeNotify::Id: {
            const auto news = Pop<MsgEntityMaxHPChangeNotify>(netParam);
            return UpdateGhostMaxHpById(news.eid, news.maxhp, news.hp);
        }
        case MsgEntityMaxMPChangeNotify::Id: {
            const auto news = Pop<MsgEntityMaxMPChangeNotify>(netParam);
            return UpdateGhostMaxMpById(news.eid, news.maxmp, news.mp);
        }
        default:
            return;
    }
}

void GhostMgr::HandleMessage_MC_Quest(MsgPacket& netParam) {
    // Other quest messages are ignored here, before anything is unpacked.
    if (netParam.msgID != MsgClickNPCFunctionScriptResponse::Id) return;
    ShowErrorNotice(Pop<MsgClickNPCFunctionScriptResponse>(netParam).errcode);
}

// ---- farewell ----

void GhostMgr::OnBye(std::int32_t eid) {
    // An unknown id skips the removal, but the height entry at the end is still dropped.
    if (Ghost* ghost = GetGhost(eid)) {
        PlayerInfoMgr& player = PlayerInfoMgr::Instance();
        // InNpcRangeID holds a static id, not an actor id. When that NPC leaves, the id is cleared
        // and his window closed, so neither outlasts him.
        if (ghost->GhostType == GhostType::GHOST_TYPE_NPC &&
            ghost->GetStaticID() == player.InNpcRangeID) {
            player.InNpcRangeID = 0;
            UIMgr::Instance().PopUIEx(UINameEnum::NPCWindowUI);
        }
        // Noted before RemoveGhost is called, while the pointer is still valid. The cast gives
        // null for actors that are not players.
        if (auto* leaving = dynamic_cast<GhostPlayer*>(ghost))
            leavingPlayers_.emplace_back(leaving);
        // At scale 0.5 a corpse's 5 seconds become 10, at scale 2 they become 2.5. A scale of zero
        // or less counts as 1, which avoids a division by zero.
        const float scale = engine::Time::Scale();
        RemoveGhost(eid, RemovalDelay(*ghost) / (scale > 0 ? scale : 1));
    }
    if (GameMapManager* map = GameMapManager::Instance()) map->RemoveExHeight(eid);
}

float GhostMgr::RemovalDelay(Ghost& ghost) {
    switch (ghost.GhostType) {
        case GhostType::GHOST_TYPE_MG:
        case GhostType::GHOST_TYPE_MONSTER:
        case GhostType::GHOST_TYPE_MAP_ITEM:
            // A monster that leaves while alive goes at once; a dead one stays for the corpse
            // time.
            return BasicInfoFacade::CheckIsAlive(&ghost) ? 0 : kCorpseSeconds;
        case GhostType::GHOST_TYPE_PLAYER:
            return kPlayerLingerSeconds;
        default:
            return 0;
    }
}

// ---- movement ----

void GhostMgr::OnMove(const MsgEntityMoveNotify& move) {
    // Walking and running take the plain position update, for the local player as well. Any other
    // type goes to OnSpecialMove and is then reported to ExtFacade, even if OnSpecialMove has no
    // branch for it.
    if (move.movetype == FuncIdDefine::SP_Avatar_Walk ||
        move.movetype == FuncIdDefine::SP_Avatar_Run) {
        UpdateGhostPosByID(move.eid, CellOf(move), DirectionStep(move.dir));
    } else {
        OnSpecialMove(move);
        ExtFacade::Instance().onGhostMoveNotifyWithoutNormal(
            GetGhost(move.eid), move.movetype, move.posx, move.posy, DirectionStep(move.dir));
    }
    // Runs after either kind of move, whichever actor made it.
    GoOnWithQuest();
}

// Sorts the move first by its kind and then by whether it is the local player's. Other actors get
// an update by id, while the local player is moved through his own facades. A kind that matches no
// branch changes no position here.
void GhostMgr::OnSpecialMove(const MsgEntityMoveNotify& move) {
    constexpr std::int16_t kSameDirection = -1;
    const bool isMine = IsGhostMyself(move.eid);
    const std::int16_t how = move.movetype;
    // Must come whether or not a placement is pending: one that runs later would otherwise put the
    // player back at the position from his entry message.
    if (isMine) RedirectEntry(move.posx, move.posy);
    if (how == kBlink || how == kDash || how == kShadowStep) {
        // For other actors the three kinds look alike and share one update; only the local player
        // needs them told apart.
        if (!isMine) {
            UpdateGhostDashPosByID(move.eid, CellOf(move));
        } else if (how == kBlink) {
            MovementFacade::UpdPostionUnconditional(Player(), move.posx, move.posy);
        } else if (how == kDash) {
            // The cast comes before the division, so fractions survive: 250 milliseconds give 0.25
            // seconds, not 0.
            const float seconds = static_cast<float>(kDashMilliseconds.Get()) / 1000;
            StartRoutine(PlayerDeriveFacade::AcyncWarriorDash(move.posx, move.posy, kSameDirection,
                                                              seconds));
        } else {
            StartRoutine(
                PlayerDeriveFacade::AsyncMovePlayerByNet(move.posx, move.posy, kSameDirection));
        }
    } else if (how == kFly && isMine) {
        PlayerDeriveFacade::MovePlayerByNet(move.posx, move.posy, kSameDirection);
    } else if (how == kFly) {
        UpdateGhostFlyPosByID(move.eid, CellOf(move));
    } else if ((how == kKnockBack || how == kTeleport) && isMine) {
        // For the local player both kinds end in the same call; for others they have separate
        // updates below.
        MovementFacade::IgnorePlace(Player(), move.posx, move.posy);
    } else if (how == kKnockBack) {
        UpdateGhostMonsterPosByID(move.eid, CellOf(move));
    } else if (how == kTeleport) {
        UpdateGhostTeleportPosByID(move.eid, CellOf(move));
    }
}

// ---- skills and hits ----

template <class Message>
void GhostMgr::OnUseSkill(const Message& use) {
    // A passive skill shows no attack. It only plays its effect on the target, and nothing happens
    // if the target is not registered or the skill names no effect.
    if (SkillDataSheet::GetIntValue(use.skillid, "onGetSkillPassiveData") != 0) {
        engine::SceneObject* target = GetGhostObjByID(use.eidTgt);
        if (target == nullptr) return;
        const std::string& effect =
            SkillDataSheet::GetStringValue(use.skillid, "onGetSkillEffectTgtData");
        if (!effect.empty()) EffectMgr::Instance->PlayEffect(effect, target);
        return;
    }
    UpdateGhostAttackByID(use.skillid, use.eidSrc, use.eidTgt, use.tgtx, use.tgty, /*fuwen=*/0,
                          /*dir=*/0, use.step);
    AccurateHitMgr::Instance().SetLigntingChain(use.eidSrc, use.skillid, use.step);
    CheckSkillWarn(use.eidSrc, use.eidTgt, use.skillid, use.tgtx, use.tgty);
}

/// Fills `hitRates_` with the share of each hit of a skill. Returns whether those hits wait for the
/// attacker's blows.
bool GhostMgr::ReadHitRates(std::int32_t skill) {
    hitRates_.clear();
    // A skill that fails either test gets a count of 0, so no rates are asked for and the whole
    // amount falls in one hit.
    const bool isActive = SkillDataSheet::GetIntValue(skill, "onGetSkillLegalityData") != 0 &&
                          SkillDataSheet::GetIntValue(skill, "onGetSkillPassiveData") == 0;
    const int count =
        isActive ? SkillDataSheet::GetIntValue(skill, "onGetSkillStepRatesCountData") : 0;
    for (int i = 0; i < count; ++i) {
        const auto answer = Query("onGetSkillStepRatesData", skill, i);
        // Steps without an answer are left out, so the list can be shorter than the count.
        if (answer && answer->nNonius() > 0) hitRates_.push_back(answer->GetFloat(0));
    }
    // A single rate of 0 marks a skill whose hit does not wait. Rates of 0.3 and 0.7 are kept and
    // timed, while a lone 0 is replaced by 1 so that the full amount is applied at once.
    const bool isTimed = count > 0 && !(hitRates_.size() == 1 && hitRates_.front() == 0);
    if (!isTimed) hitRates_.assign(1, 1.0f);
    return isTimed;
}

template <class Message>
void GhostMgr::OnHpChange(const Message& change) {
    // Goes through the unsigned type so that large ids survive a signed 16-bit field: 40000
    // arrives there as -25536 and becomes 40000 again.
    const std::int32_t skill = static_cast<std::uint16_t>(change.skillid);
    auto amount = static_cast<double>(change.damage);
    // Damage is zero or negative and healing is positive. Only damage records the source as the
    // last attacker.
    if (amount <= 0) {
        UpdataLastAttackEid(change.eid, change.srcid);
    } else {
        Ghost* target = GetGhost(change.eid);
        // Healing is cut to what is missing: with 80 of 100 health, 50 becomes 20. Health above
        // the maximum gives 0 instead of a negative amount. This has to precede
        // UpdateGhostRealHpById, which replaces the real health it is measured against.
        const double missing = static_cast<double>(BasicInfoFacade::GetMaxHp(target)) -
                               static_cast<double>(BasicInfoFacade::GetRealHp(target));
        amount = std::min(amount, std::max(missing, 0.0));
    }
    UpdateGhostRealHpById(change.eid, change.hp);

    AccurateHitMgr& hits = AccurateHitMgr::Instance();
    // ReadHitRates stands first because it also fills `hitRates_`; with the operands swapped,
    // healing would loop over the rates of an earlier skill.
    const bool isTimed = ReadHitRates(skill) && amount <= 0;
    for (int i = 0; i < std::ssize(hitRates_); ++i) {
        // Damage of -100 with rates 0.3 and 0.7 gives parts of -30 and -70. Healing is split in
        // the same way, but its parts are all applied immediately.
        const float part = static_cast<float>(amount) * hitRates_[static_cast<std::size_t>(i)];
        if (!isTimed) {
            UpdateGhostHpByID(change.eid, change.type, part, change.srcid, skill);
            continue;
        }
        // A skill's own timeout is in milliseconds, so 1500 gives 1.5 seconds; zero or less falls
        // back to the manager's default.
        const int milliseconds = SkillDataSheet::GetIntValue(skill, "onGetSkillTimeoutData");
        const float timeout =
            milliseconds > 0 ? static_cast<float>(milliseconds) / 1000 : hits.m_fTimeout;
        // The part is stored with its index and the final health instead of being applied here.
        // The real health was already set above, so only the update made by UpdateGhostHpByID is
        // held back.
        hits.LogAttackerAndSkillID(
            change.eid, change.srcid, skill, change.step, i,
            KeyHitInfo(timeout, i, change.eid, change.hp, change.type, part, change.srcid));
    }
}

void GhostMgr::OnLevelUp(const MsgSyncEntityLevelupNotify& up) {
    // Other actors get their new level at once. The local player's is handed to AfterKills, and
    // the closure copies the message because the reference may be gone by the time it runs.
    if (!IsGhostMyself(up.eid)) return UpdateGhostLvLById(up.eid, up.lvl);
    AccurateHitMgr::Instance().AfterKills(engine::Action::Closure([up] {
        EventConnLua& bus = EventConnLua::Instance();
        // Scripts must read the values in this order and with these widths: two longs, an int and
        // a short.
        bus.PopDataPacket()->SetLong(up.hp).SetLong(up.maxhp).SetInt(up.mp).SetShort(up.lvl);
        bus.SendEvent(EventNameDefine::EVENT_PLAYER_LEVLE_UP);
        EffectMgr::Instance->PlayEffect(
            "UI/ef_Ui_zjm_01_lvup_ui", &UIRootManager::Instance().NotifyLv2(), {-10, 170, 0},
            engine::kNoRotation, engine::Vector3(1), EffectCallback::To<&MoveToWindowLayer>());
        SoundManager::Instance().PlaySound(kLevelUpSound, /*isMutual=*/false, /*type=*/1);
    }));
}

}  // namespace game
