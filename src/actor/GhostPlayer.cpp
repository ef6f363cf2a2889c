#include "actor/GhostPlayer.h"

#include <utility>

#include "actor/BasicInfoFacade.h"
#include "actor/anim/AnimatorDefine.h"
#include "actor/anim/AnimatorExtension.h"
#include "actor/looks/CastSimpleShadow.h"
#include "actor/looks/OutLookChange.h"
#include "actor/looks/WadingRipples.h"
#include "actor/registry/GhostMgr.h"
#include "actor/titles/HeadTitleFacade.h"
#include "combat/hits/BuffEffectMgr.h"
#include "combat/skills/SkillDataSheet.h"
#include "combat/skills/SkillFacade.h"
#include "control/movement/SeekerTargetComponent.h"
#include "control/movement/SeekerTargetFacade.h"
#include "control/player/PlayerDeriveFacade.h"
#include "control/targeting/AutoSelectTargetFacade.h"
#include "data/settings/SettingFlagType.h"
#include "data/settings/SystemSetting.h"
#include "script/queries/FuncIdDefine.h"
#include "script/queries/Query.h"
#include "session/GameMain.h"

namespace game {

using engine::Vector3;

namespace {

const FuncId kPlayedByServer("EntityProp.attr_is_hookrobot");

}  // namespace

void GhostPlayer::initialize(int id, int staticid, int, const std::string& name, int lvl,
                             Vector3 curpos, int curdir, std::int64_t hpmax, std::int64_t hp,
                             std::int64_t mpmax, std::int64_t mp, std::int64_t npmax,
                             std::int64_t np, RemoveFromList fun) {
    GhostType = GhostType::GHOST_TYPE_PLAYER;
    mLvl = lvl;
    GhostBase::initialize(id, staticid, name, curpos, curdir, std::move(fun), /*noComp=*/false);
    BasicInfoFacade::SetRealHp(this, hp);
    BasicInfoFacade::SetMaxHp(this, hpmax);
    BasicInfoFacade::SetRealMp(this, mp);
    BasicInfoFacade::SetMaxMp(this, mpmax);
    BasicInfoFacade::SetCacheHp(this, hp);
    BasicInfoFacade::SetMaxNp(this, npmax);
    BasicInfoFacade::SetRealNp(this, np);
    DefaultAnimType = AnimType::AnimComp;
    mCanMovePos = hp > 0;
    if (hp <= 0) ActionType = GhostActionType::Die;
    RebuildBuffEffectMgr();
    AddComp<SeekerTargetComponent>();
}

void GhostPlayer::OnModelLoaded(engine::SceneObject* model) {
    GhostBase::OnModelLoaded(model);
    Owner().GetOrAdd<CastSimpleShadow>().InitShadow(EID);
    Owner().GetOrAdd<WadingRipples>();
    if (!BasicInfoFacade::CheckIsAlive(this)) LieDead();
    HeadTitleFacade::SetShowType(
        this, isTarget() || IsFriend() ? HeadTitleShowType::All : HeadTitleShowType::OnlyName);

    if (const auto size = Query("onGetPlayerRadiusAndHeightData", mStaticID))
        m_fRadius = size->GetFloat(0);
    if (const auto sound = Query("onGetPlayerDeathSoundData", mStaticID))
        SoundID = sound->GetInt(0);

    // What the server has told of him before there was a body.
    if (m_BuffEffectMgr) m_BuffEffectMgr->RefreshBuffEffectsPosAndScale();
    const auto suit = GetEntityProp(FuncIdDefine::EP_attr_suit_effect_id);
    PlayerDeriveFacade::ChangeMaterial(&Owner(), static_cast<int>(suit));
    HideWings();
}

void GhostPlayer::HideWings() {
    const auto* looks = Owner().Get<OutLookChange>();
    if (looks != nullptr && looks->CurBack() != nullptr && EID != GhostMgr::PlayerEid() &&
        SystemSetting::GetConfigInt(SettingFlagType::BlockOtherWings, /*related_player=*/true) ==
            1) {
        looks->CurBack()->SetActive(false);
    }
}

// With the flag, since it is the flag's end that lifts the movement lock at a revival.
void GhostPlayer::LieDead() {
    SetGhostState(GhostStateType::Die, true);
    OffHorse();
    AnimatorExtension::SetBool(this, AnimatorDefine::Bool_Die, true);  // the model may be a new one
    if (animator) animator->Play("dieFrame");
}

void GhostPlayer::OnUpdate(float deltaTime) {
    GhostBase::OnUpdate(deltaTime);
    if (AnimatorExtension::IsOnActionAttack(this, true) && OnRide()) OffHorse();
}

void GhostPlayer::OnGhostDestroy() {
    GhostBase::OnGhostDestroy();
    GhostMgr& actors = GhostMgr::Instance();
    const Ghost* present = actors.GetGhost(EID);  // he may be back already, with the same pet
    if (PetEid != 0 && (present == nullptr || present == this)) actors.RemoveGhost(PetEid, 0);
}

void GhostPlayer::SetEntityProp(int key, std::int64_t val) {
    GhostBase::SetEntityProp(key, val);
    if (key == FuncIdDefine::EP_attr_suit_effect_id) {
        PlayerDeriveFacade::ChangeMaterial(&Owner(), static_cast<int>(val));
    } else if (key == kPlayedByServer) {
        ShowOfflineName({});
    }
}

void GhostPlayer::playAction(GhostActionType type) {
    // The walk asks for one of these in every frame, and must not raise the dead.
    const bool isLocomotion = type == GhostActionType::Idle || type == GhostActionType::Run;
    if (isLocomotion && CheckGhostState(GhostStateType::Die)) return;
    // Like the player himself, he walks away as soon as his blow has landed.
    if (isLocomotion && CheckCombatState(CombatState::Attacking) &&
        !CheckGhostState(GhostStateType::SkillCantMove) &&
        SeekerTargetFacade::CheckCurInMove(this)) {
        SkillFacade::OnLink(this);
    }
    GhostBase::playAction(type);
    if (type != GhostActionType::Die) return;
    OffHorse();
    auto* walk = GetComp<SeekerTargetComponent>();
    if (walk == nullptr || walk->m_TargetPoint == Vector3(0)) return;
    // Without an arrival, for which a swing may wait.
    FallTowards(std::exchange(walk->m_TargetPoint, Vector3(0)));
}

bool GhostPlayer::CheckCanBeAttack() {
    return GhostBase::CheckCanBeAttack() && GhostMgr::Instance().Player() != nullptr &&
           AutoSelectTargetFacade::CheckOtherTargetAutoSel(this);
}

void GhostPlayer::delHead() { HeadTitleFacade::SetShowType(this, HeadTitleShowType::OnlyName); }

void GhostPlayer::setDir(int dir, bool) {
    if (dir == -1 || isDie() || mDesPos != Vector3(0)) return;
    const auto steps = static_cast<int>(GameMain::dirArr.size());
    if (steps == 0) return;
    mCurDir = (dir % steps + steps) % steps;
    GetTransform().SetForward(GameMain::dirArr[static_cast<std::size_t>(mCurDir)]);
}

void GhostPlayer::setTeleportPos(Vector3 pos) {
    const Vector3 point = CellToWorld(pos);
    if (point == Vector3(0)) return;
    AnimatorExtension::PlayClip(
        this, SkillDataSheet::GetStringValue(GetSkillID(), "onGetSkillClipNameData"), 1);
    setFlyPos(pos);
}

void GhostPlayer::ShowOfflineName(const std::shared_ptr<DataPacket>&) {
    HeadTitleFacade::SetOffLineState(this, GetEntityProp(kPlayedByServer) == 1);
}

}  // namespace game
