/*
 * Publishes the actor classes, their components and the static facades to the scripts. Each class
 * has one `Describe` chain that ties a script name to a C++ member, and `DescribeActor` runs the
 * chains group by group, with a base class ahead of the classes that extend it. The members are
 * template arguments, so a removed one stops the build, whereas the quoted names are plain strings
 * that nothing checks against them. Where a C++ signature does not suit scripts, a small free
 * function at the top takes the member's place.
 */
#include "actor/Bindings.h"

#include "actor/BasicInfo.h"
#include "actor/BasicInfoFacade.h"
#include "actor/GhostExtension.h"
#include "actor/GhostFacade.h"
#include "actor/GhostMonster.h"
#include "actor/GhostPlayer.h"
#include "actor/ILGhostComp.h"
#include "actor/anim/AnimComponent.h"
#include "actor/anim/AnimatorHelper.h"
#include "actor/bridge/ILGhostCompAdaptor.h"
#include "actor/registry/GhostMgr.h"
#include "combat/hits/BuffEffectMgr.h"
#include "combat/skills/CombatSystem.h"
#include "control/movement/Movement.h"
#include "core/events/DataPacket.h"
#include "engine/lua/Describe.h"
#include "render/effects/EffectPlayBinding.h"
#include "render/materials/SwitchBodyMaterial.h"
#include "render/materials/SwitchEquipMaterial.h"

namespace game {
namespace {

using engine::Describe;
using engine::SceneObject;

// The getter behind the `m_BuffEffectMgr` property. The actor holds the manager in a smart
// pointer, and only the raw pointer is handed out: ownership does not move, and the answer is null
// while the actor has no manager. The pointer is good for as long as the actor keeps that manager.
BuffEffectMgr* BuffsOf(const GhostBehavior& ghost) { return ghost.m_BuffEffectMgr.get(); }

// Copies the reasons into a list, in the container's own order. The caller gets a snapshot:
// changing the list does not change the actor's locks, and locks added later do not appear in it.
// An actor without locks gives an empty list.
std::vector<GhostCantMoveReason> MovementLocksOf(const GhostBehavior& ghost) {
    // The braces hold two iterators, not two reasons, so they pick the vector's range constructor.
    return {ghost.m_CantMoveMap.begin(), ghost.m_CantMoveMap.end()};
}

// Components count on having an owner, so scripts cannot give them nil.
void InitComp(GhostComp& comp, int eid, Ghost& ghost) { comp.InitComp(eid, &ghost); }

// The setter half of the component's `Ghost` property. Its getter returns a pointer, so the setter
// takes one too, and null has to be refused by hand. `InitComp` above gets the same guarantee from
// its reference parameter.
void SetOwner(GhostComp& comp, Ghost* ghost) {
    // Thrown before anything is stored, so a refused assignment leaves the component with the
    // owner it had.
    if (ghost == nullptr) throw engine::MissingObject();
    comp.SetGhost(ghost);
}

/// For `StartRoutine`.
std::shared_ptr<engine::Routine> RestoreWorldTime(GhostBase& ghost, float time) {
    // The shared pointer lets the routine outlive this call, since the script first receives it
    // and then passes it on to be run. Calling the method from a script therefore hands back a
    // routine and not a finished result.
    return std::make_shared<engine::Routine>(ghost.RestoreWorldTime(time));
}

// Describes what all actors have in common: `GhostBehavior`, then `Ghost` on top of it, then the
// constant in `GhostParam`. `GhostBase` in `DescribeServerActors` extends `Ghost`, so a name added
// here is part of what monsters and players build on as well.
void DescribeGhost() {
    // A property with two arguments has a getter and a setter, so assigning `m_Target` in a script
    // runs `SetTargetGhost` and not a plain store. `BuffsOf` and `MovementLocksOf` are free
    // functions used as getters; they take the actor as their parameter. `OnUpdate` and
    // `LookAtTarget` are each listed twice under one name, once per overload, and the casts are
    // needed because the address of an overloaded member is ambiguous without one.
    // `SetSwitchBodyMaterial` can be reached both by assigning the property and by calling the
    // method, while `SetSwitchEquipMaterial` is there only as a property's setter.
    Describe<GhostBehavior>("GhostBehavior")
        .Property<&GhostBehavior::m_AnimatorHelper>("m_AnimatorHelper")
        .Property<&GhostBehavior::m_animComponent>("m_animComponent")
        .Property<&GhostBehavior::m_movementSystem>("m_movementSystem")
        .Property<&GhostBehavior::m_combatSystem>("m_combatSystem")
        .Property<&GhostBehavior::m_State>("m_State")
        .Property<&GhostBehavior::m_CombatState>("m_CombatState")
        .Property<&GhostBehavior::ActionType>("ActionType")
        .Property<&GhostBehavior::LastAttackMe>("LastAttackMe")
        .Property<&GhostBehavior::TabSelected>("TabSelected")
        .Property<&GhostBehavior::ShadowObject>("ShadowObject")
        .Property<&GhostBehavior::DefaultAnimType>("DefaultAnimType")
        .Property<&BuffsOf>("m_BuffEffectMgr")
        .Property<&MovementLocksOf>("m_CantMoveMap")
        .Property<&GhostBehavior::m_HeadTitleContainer>("m_HeadTitleContainer")
        .Property<&GhostBehavior::m_HeadTitleGlobalHeight>("m_HeadTitleGlobalHeight")
        .Property<&GhostBehavior::m_HeadTitleLocalHeight>("m_HeadTitleLocalHeight")
        .Property<&GhostBehavior::OnRide>("OnRide")
        .Property<&GhostBehavior::ShowName>("ShowName")
        .Property<&GhostBehavior::m_SwitchBodyMaterial, &GhostBehavior::SetSwitchBodyMaterial>(
            "m_SwitchBodyMaterial")
        .Property<&GhostBehavior::m_SwitchEquipMaterial, &GhostBehavior::SetSwitchEquipMaterial>(
            "m_SwitchEquipMaterial")
        .Property<&GhostBehavior::MoveSpeed, &GhostBehavior::SetMoveSpeed>("MoveSpeed")
        .Property<&GhostBehavior::m_Target, &GhostBehavior::SetTargetGhost>("m_Target")
        .Property<&GhostBehavior::mModelPrefab, &GhostBehavior::SetModelPrefab>("mModelPrefab")
        .Property<&GhostBehavior::Level, &GhostBehavior::SetLevel>("Level")
        .Property<&GhostBehavior::Name, &GhostBehavior::SetName>("Name")
        .Property<&GhostBehavior::KillerEid, &GhostBehavior::SetKillerEid>("KillerEid")
        .Method<static_cast<void (GhostBehavior::*)()>(&GhostBehavior::OnUpdate)>("OnUpdate")
        .Method<static_cast<void (GhostBehavior::*)(float)>(&GhostBehavior::OnUpdate)>("OnUpdate")
        .Method<static_cast<void (GhostBehavior::*)()>(&GhostBehavior::LookAtTarget)>(
            "LookAtTarget")
        .Method<static_cast<void (GhostBehavior::*)(engine::Vector3)>(
            &GhostBehavior::LookAtTarget)>("LookAtTarget")
        .Method<&GhostBehavior::SetSwitchBodyMaterial>("SetSwitchBodyMaterial")
        .Method<&GhostBehavior::OnAwake>("OnAwake")
        .Method<&GhostBehavior::OnGhostDestroy>("OnGhostDestroy")
        .Method<&GhostBehavior::GetEntityProp>("GetEntityProp")
        .Method<&GhostBehavior::GetEntityPropByName>("GetEntityPropByName")
        .Method<&GhostBehavior::GetEntityStringProp>("GetEntityStringProp")
        .Method<&GhostBehavior::GetEntityStringPropByName>("GetEntityStringPropByName")
        .Method<&GhostBehavior::SetEntityProp>("SetEntityProp")
        .Method<&GhostBehavior::SetEntityPropByName>("SetEntityPropByName")
        .Method<&GhostBehavior::SetEntityStringProp>("SetEntityStringProp")
        .Method<&GhostBehavior::SetEntityStringPropByName>("SetEntityStringPropByName")
        .Method<&GhostBehavior::SetLastAttack>("SetLastAttack")
        .Method<&GhostBehavior::CheckGhostForbid>("CheckGhostForbid")
        .Method<&GhostBehavior::SetShowName>("SetShowName")
        .Method<&GhostBehavior::hasEffect>("hasEffect")
        .Method<&GhostBehavior::getEffectObjs>("getEffectObjs")
        .Method<&GhostBehavior::ContainsEffectByType>("ContainsEffectByType")
        .Method<&GhostBehavior::HasGene>("HasGene")
        .Method<&GhostBehavior::AddGene>("AddGene")
        .Method<&GhostBehavior::AddGeneData>("AddGeneData")
        .Method<&GhostBehavior::RemoveGene>("RemoveGene")
        .Method<&GhostBehavior::RemoveGeneData>("RemoveGeneData")
        .Method<&GhostBehavior::GetGeneData>("GetGeneData")
        .Method<&GhostBehavior::GetMovementType>("GetMovementType")
        .Method<&GhostBehavior::CheckGhostCanMove>("CheckGhostCanMove")
        .Method<&GhostBehavior::SetGhostCanMove>("SetGhostCanMove")
        .Method<&GhostBehavior::ClearAllCantMoveReason>("ClearAllCantMoveReason")
        .Method<&GhostBehavior::CheckGhostVisibleState>("CheckGhostVisibleState")
        .Method<&GhostBehavior::SetGhostModelVisible>("SetGhostModelVisible")
        .Method<&GhostBehavior::SetAnimImp>("SetAnimImp")
        .Method<&GhostBehavior::ChangeAnimImp>("ChangeAnimImp")
        .Method<&GhostBehavior::GetGhostModel>("GetGhostModel")
        .Method<&GhostBehavior::GetGhostShowState>("GetGhostShowState")
        .Method<&GhostBehavior::SetGhostShowState>("SetGhostShowState")
        .Method<&GhostBehavior::GetHeight>("GetHeight")
        .Method<&GhostBehavior::OnGhostRemoveFormList>("OnGhostRemoveFormList")
        .Method<&GhostBehavior::OnGhostAccurateHitShow>("OnGhostAccurateHitShow")
        .Method<&GhostBehavior::OnGhostRelive>("OnGhostRelive")
        .Method<&GhostBehavior::OnSoundBellow>("OnSoundBellow")
        .Method<&GhostBehavior::UpdateCamera>("UpdateCamera")
        .Method<&GhostBehavior::SetShadowObject>("SetShadowObject")
        .Method<&GhostBehavior::SetShadowState>("SetShadowState")
        .Method<&GhostBehavior::ShowFlyNum>("ShowFlyNum")
        .Method<&GhostBehavior::playAction>("playAction")
        .Method<&GhostBehavior::PlayAction>("PlayAction")
        .Method<&GhostBehavior::Attack>("Attack")
        .Method<&GhostBehavior::ClearAttackSkills>("ClearAttackSkills")
        .Method<&GhostBehavior::ClearAttackState>("ClearAttackState")
        .Method<&GhostBehavior::GetFindTargetRange>("GetFindTargetRange")
        .Method<&GhostBehavior::CheckCombatState>("CheckCombatState")
        .Method<&GhostBehavior::SetCombatState>("SetCombatState")
        .Method<&GhostBehavior::CheckCanBeAttack>("CheckCanBeAttack")
        .Method<&GhostBehavior::CheckGhostState>("CheckGhostState")
        .Method<&GhostBehavior::SetGhostState>("SetGhostState")
        .Method<&GhostBehavior::CheckCanBeTarget>("CheckCanBeTarget")
        .Method<&GhostBehavior::GetStaticID>("GetStaticID")
        .Method<&GhostBehavior::GetGhostType>("GetGhostType")
        .Method<&GhostBehavior::VisibleChecker>("VisibleChecker")
        .Method<&GhostBehavior::SetTabSelectState>("SetTabSelectState")
        .Method<&GhostBehavior::IgnoreClick>("IgnoreClick");
    // Only what `Ghost` adds is listed; the rest comes from `GhostBehavior`. The casts choose
    // which overloads scripts get: `AddComp` with a string and a bool, `RemoveComp` with a
    // component type, and `InitCommonComp` both with and without a number. An overload that no
    // cast names is not published. The three `GhostExtension` functions are not members of
    // `Ghost`, but are offered as its methods, with the actor as their first argument. They appear
    // again as statics in the `GhostExtension` chain, so a change of name or signature concerns
    // both places.
    Describe<Ghost>("Ghost")
        .Extends<GhostBehavior>()
        .Property<&Ghost::EID>("EID")
        .Property<&Ghost::GhostType>("GhostType")
        .Property<&Ghost::HorseModelRidePos>("HorseModelRidePos")
        .Property<&Ghost::m_HorseModelGlobalPos>("m_HorseModelGlobalPos")
        .Property<&Ghost::m_HorseModelLocalPos>("m_HorseModelLocalPos")
        .Method<static_cast<GhostComp* (Ghost::*)(const std::string&, bool)>(&Ghost::AddComp)>(
            "AddComp")
        .Method<static_cast<void (Ghost::*)(GhostCompType)>(&Ghost::RemoveComp)>("RemoveComp")
        .Method<static_cast<void (Ghost::*)()>(&Ghost::InitCommonComp)>("InitCommonComp")
        .Method<static_cast<void (Ghost::*)(int)>(&Ghost::InitCommonComp)>("InitCommonComp")
        .Method<&Ghost::SetEID>("SetEID")
        .Method<&Ghost::ResetGhostType>("ResetGhostType")
        .Method<&Ghost::AddCompByStr>("AddCompByStr")
        .Method<&Ghost::AddILGhostComp>("AddILGhostComp")
        .Method<&Ghost::GetCompByStr>("GetCompByStr")
        .Method<&Ghost::GetOrAddCompByStr>("GetOrAddCompByStr")
        .Method<&Ghost::GetOrAddILGhostComp>("GetOrAddILGhostComp")
        .Method<&Ghost::CheckHasCompByStr>("CheckHasCompByStr")
        .Method<&Ghost::GetCompByType>("GetCompByType")
        .Method<&Ghost::ResetAllComp>("ResetAllComp")
        .Method<&Ghost::SetHeadTitleState>("SetHeadTitleState")
        .Method<&Ghost::DelaySetHorseAnimState>("DelaySetHorseAnimState")
        .Method<&Ghost::MovementReaction>("MovementReaction")
        .Method<&Ghost::RiderShowReaction>("RiderShowReaction")
        .Method<&Ghost::CombatReaction>("CombatReaction")
        .Method<&Ghost::GhostActionReaction>("GhostActionReaction")
        .Method<&Ghost::GhostStateReaction>("GhostStateReaction")
        .Method<&Ghost::GhostBasicInfoReaction>("GhostBasicInfoReaction")
        .Method<&Ghost::GhostManualOperReaction>("GhostManualOperReaction")
        .Method<&Ghost::OnLastAttackMeChanged>("OnLastAttackMeChanged")
        .Method<&GhostExtension::GetProp>("GetProp")
        .Method<&GhostExtension::IsForbiddenBehavior>("IsForbiddenBehavior")
        .Method<&GhostExtension::SetPkStateNameColor>("SetPkStateNameColor")
        .Static<&Ghost::GetGhostMaskType>("GetGhostMaskType")
        .Static<&Ghost::ShowAddHpTip>("ShowAddHpTip");
    // Has no objects to describe: its one entry belongs to the class itself, and no setter is
    // given for it.
    Describe<GhostParam>("GhostParam")
        .StaticProperty<&GhostParam::DefaultHeadTitleHeight>("DefaultHeadTitleHeight");
}

// Describes `GhostBase` and the two classes built on it. Runs after `DescribeGhost`, which
// describes the `Ghost` that `GhostBase` extends. `GhostMonster` and `GhostPlayer` are siblings,
// so a name listed for one is not there for the other; what both need belongs in the `GhostBase`
// chain.
void DescribeServerActors() {
    // `isTarget` is the one property here with a setter function, so assigning it runs
    // `SetIsTarget`. `LookAtDir` exists for a direction vector and for a rotation, and each cast
    // spells out the whole parameter list to tell them apart. The two `nullptr` after the name
    // line up with the last two parameters, the callback and the value that goes with it: a member
    // pointer carries no default arguments, so such values have to be given here.
    // `RestoreWorldTime` is tied to the free function above and not to the member, because scripts
    // need the routine wrapped in a shared pointer.
    Describe<GhostBase>("GhostBase")
        .Extends<Ghost>()
        .Property<&GhostBase::IsInit>("IsInit")
        .Property<&GhostBase::IsLoaded>("IsLoaded")
        .Property<&GhostBase::model_loaded>("model_loaded")
        .Property<&GhostBase::fun_remove>("fun_remove")
        .Property<&GhostBase::mStaticID>("mStaticID")
        .Property<&GhostBase::mName>("mName")
        .Property<&GhostBase::mLvl>("mLvl")
        .Property<&GhostBase::mColor>("mColor")
        .Property<&GhostBase::mOutLineColor>("mOutLineColor")
        .Property<&GhostBase::m_fRadius>("m_fRadius")
        .Property<&GhostBase::GetShadowSize>("GetShadowSize")
        .Property<&GhostBase::SoundID>("SoundID")
        .Property<&GhostBase::mCanSel>("mCanSel")
        .Property<&GhostBase::m_bIsNotSelectable>("m_bIsNotSelectable")
        .Property<&GhostBase::isIntelligence>("isIntelligence")
        .Property<&GhostBase::mCurDir>("mCurDir")
        .Property<&GhostBase::m_fTurnSpeed>("m_fTurnSpeed")
        .Property<&GhostBase::mCanMovePos>("mCanMovePos")
        .Property<&GhostBase::animator>("animator")
        .Property<&GhostBase::m_AnimState>("m_AnimState")
        .Property<&GhostBase::m_TransformModel>("m_TransformModel")
        .Property<&GhostBase::m_iCurSkillID>("m_iCurSkillID")
        .Property<&GhostBase::m_fAttackSpeedRatio>("m_fAttackSpeedRatio")
        .Property<&GhostBase::mAttackTargetID>("mAttackTargetID")
        .Property<&GhostBase::mAttackTarget>("mAttackTarget")
        .Property<&GhostBase::m_AttackTargetPos>("m_AttackTargetPos")
        .Property<&GhostBase::m_SkillRangeWarningEffect>("m_SkillRangeWarningEffect")
        .Property<&GhostBase::mDownSpeed>("mDownSpeed")
        .Property<&GhostBase::mCanPlayAction>("mCanPlayAction")
        .Property<&GhostBase::m_fTeleportTime>("m_fTeleportTime")
        .Property<&GhostBase::m_strCurrentClip>("m_strCurrentClip")
        .Property<&GhostBase::m_petSpeed>("m_petSpeed")
        .Property<&GhostBase::IsFriend>("IsFriend")
        .Property<&GhostBase::isTarget, &GhostBase::SetIsTarget>("isTarget")
        .Method<static_cast<void (GhostBase::*)(engine::Vector3, float, GhostBase::TurnCallback,
                                                engine::Value)>(&GhostBase::LookAtDir)>(
            "LookAtDir", nullptr, nullptr)
        .Method<static_cast<void (GhostBase::*)(engine::Quaternion, float, GhostBase::TurnCallback,
                                                engine::Value)>(&GhostBase::LookAtDir)>(
            "LookAtDir", nullptr, nullptr)
        .Method<&GhostBase::LookAtPlayer>("LookAtPlayer", nullptr, nullptr)
        .Method<&RestoreWorldTime>("RestoreWorldTime")
        .Method<&GhostBase::initialize>("initialize")
        .Method<&GhostBase::OnModelLoaded>("OnModelLoaded")
        .Method<&GhostBase::InitializeAnimComp>("InitializeAnimComp")
        .Method<&GhostBase::changeBody>("changeBody")
        .Method<&GhostBase::OnBodyLoaded>("OnBodyLoaded")
        .Method<&GhostBase::changePlayerModel>("changePlayerModel")
        .Method<&GhostBase::OnLoadTransferModelComp>("OnLoadTransferModelComp")
        .Method<&GhostBase::DestroyWithTime>("DestroyWithTime")
        .Method<&GhostBase::ClearAllStates>("ClearAllStates")
        .Method<&GhostBase::setLvl>("setLvl")
        .Method<&GhostBase::getLvl>("getLvl")
        .Method<&GhostBase::getID>("getID")
        .Method<&GhostBase::getName>("getName")
        .Method<&GhostBase::getType>("getType")
        .Method<&GhostBase::GetRadius>("GetRadius")
        .Method<&GhostBase::GetModelShow>("GetModelShow")
        .Method<&GhostBase::SetRandomValue>("SetRandomValue")
        .Method<&GhostBase::GetRandomValue>("GetRandomValue")
        .Method<&GhostBase::GetKillerEid>("GetKillerEid")
        .Method<&GhostBase::setSpeed>("setSpeed")
        .Method<&GhostBase::setFlyPos>("setFlyPos")
        .Method<&GhostBase::setDashPos>("setDashPos")
        .Method<&GhostBase::setDesPos>("setDesPos")
        .Method<&GhostBase::setDir>("setDir")
        .Method<&GhostBase::MovePos>("MovePos")
        .Method<&GhostBase::CurInMove>("CurInMove")
        .Method<&GhostBase::IsVectorDir>("IsVectorDir")
        .Method<&GhostBase::GetHitPosHeight>("GetHitPosHeight")
        .Method<&GhostBase::setTarget>("setTarget")
        .Method<&GhostBase::resetTarget>("resetTarget")
        .Method<&GhostBase::setTargetPos>("setTargetPos")
        .Method<&GhostBase::setFlyTargetPos>("setFlyTargetPos")
        .Method<&GhostBase::PlayerGhostAnim>("PlayerGhostAnim")
        .Method<&GhostBase::PlayerGhostAnimWithComp>("PlayerGhostAnimWithComp")
        .Method<&GhostBase::PlayerGhostAnimWithHelper>("PlayerGhostAnimWithHelper")
        .Method<&GhostBase::CheckAnimState>("CheckAnimState")
        .Method<&GhostBase::SetAnimState>("SetAnimState")
        .Method<&GhostBase::ClearAnimState>("ClearAnimState")
        .Method<&GhostBase::GetSkillID>("GetSkillID")
        .Method<&GhostBase::SetSkillID>("SetSkillID")
        .Method<&GhostBase::SetFuwen>("SetFuwen")
        .Method<&GhostBase::setAttackSpeedRatio>("setAttackSpeedRatio")
        .Method<&GhostBase::StateChangeToOther>("StateChangeToOther")
        .Method<&GhostBase::InterruptAction>("InterruptAction")
        .Method<&GhostBase::isDie>("isDie")
        .Method<&GhostBase::isDaze>("isDaze")
        .Method<&GhostBase::hideGhost>("hideGhost")
        .Method<&GhostBase::offlineGhost>("offlineGhost")
        .Method<&GhostBase::dizeGhost>("dizeGhost")
        .Method<&GhostBase::UpdateEffect>("UpdateEffect")
        .Method<&GhostBase::HasBuff>("HasBuff")
        .Method<&GhostBase::SetVisible>("SetVisible")
        .Method<&GhostBase::OffHorse>("OffHorse")
        .Method<&GhostBase::CheckCanPlayerEffect>("CheckCanPlayerEffect")
        .Method<&GhostBase::CreateAttackSrcEffect>("CreateAttackSrcEffect")
        .Method<&GhostBase::CreateAttackTgtEffect>("CreateAttackTgtEffect")
        .Method<&GhostBase::CreateFlyingObj>("CreateFlyingObj")
        .Method<&GhostBase::CreateSkillRange>("CreateSkillRange")
        .Method<&GhostBase::AddHeadTitle>("AddHeadTitle")
        .Method<&GhostBase::setHead>("setHead")
        .Method<&GhostBase::delHead>("delHead")
        .Method<&GhostBase::checkIsSameFaction>("checkIsSameFaction")
        .Method<&GhostBase::SetTargetState>("SetTargetState")
        .Method<&GhostBase::OnBecameTarget>("OnBecameTarget")
        .Method<&GhostBase::OnRmvTarget>("OnRmvTarget")
        .Method<&GhostBase::OnClickMe>("OnClickMe")
        .Method<&GhostBase::GetIsNotSelectable>("GetIsNotSelectable");
    // `initialize` is listed again although `GhostBase` already has it, so that the name leads to
    // the member found through `GhostMonster`. Without this line only the base's entry would be
    // left. The other names exist for monsters alone.
    Describe<GhostMonster>("GhostMonster")
        .Extends<GhostBase>()
        .Property<&GhostMonster::mtype>("mtype")
        .Property<&GhostMonster::m_bAppearAction>("m_bAppearAction")
        .Property<&GhostMonster::ShowEffectInLowQuality>("ShowEffectInLowQuality")
        .Property<&GhostMonster::mBossName>("mBossName")
        .Method<&GhostMonster::initialize>("initialize")
        .Method<&GhostMonster::OnCacheLoaded>("OnCacheLoaded")
        .Method<&GhostMonster::Reset>("Reset")
        .Method<&GhostMonster::setKnockbackDesPos>("setKnockbackDesPos")
        .Method<&GhostMonster::GetBossNameByBossID>("GetBossNameByBossID")
        .Method<&GhostMonster::PlaySound>("PlaySound")
        .Method<&GhostMonster::SetReviveTimeShow>("SetReviveTimeShow")
        .Method<&GhostMonster::setTombLeftTime>("setTombLeftTime")
        .Method<&GhostMonster::CheckModelShow>("CheckModelShow")
        .Method<&GhostMonster::OnBossAppear>("OnBossAppear")
        .Method<&GhostMonster::OnBossSkipAppearEvent>("OnBossSkipAppearEvent")
        .Method<&GhostMonster::OnChangeMonsterModel>("OnChangeMonsterModel");
    // As for monsters, `initialize` is tied anew to the member found through `GhostPlayer`.
    // Everything else that scripts can do with a player comes from `GhostBase`, `Ghost` and
    // `GhostBehavior`.
    Describe<GhostPlayer>("GhostPlayer")
        .Extends<GhostBase>()
        .Property<&GhostPlayer::mDesPos>("mDesPos")
        .Property<&GhostPlayer::PetEid>("PetEid")
        .Property<&GhostPlayer::PetStaticid>("PetStaticid")
        .Method<&GhostPlayer::initialize>("initialize")
        .Method<&GhostPlayer::setTeleportPos>("setTeleportPos")
        .Method<&GhostPlayer::ShowOfflineName>("ShowOfflineName");
}

// Describes the component base first and then two kinds of component that extend it. Scripts reach
// the steps of a component's life through the base: `InitComp`, `InitComplete`, `OnUpdate` and
// `DisComp` are listed there once and not repeated for `BasicInfo`.
void DescribeComponents() {
    // `Ghost` is read through the member but written through `SetOwner`, and `InitComp` is the
    // free function above, so neither way can leave a component without an owner. The calls are
    // still virtual: `InitComp` on a `BasicInfo` runs its override, which loads the values if the
    // id is the local player's, and `CompType` answers with the kind of the actual object.
    Describe<GhostComp>("GhostComp")
        .Property<&GhostComp::CompType>("CompType")
        .Property<&GhostComp::Eid>("Eid")
        .Property<&GhostComp::Ghost, &SetOwner>("Ghost")
        .Method<&InitComp>("InitComp")
        .Method<&GhostComp::InitComplete>("InitComplete")
        .Method<&GhostComp::OnUpdate>("OnUpdate")
        .Method<&GhostComp::DisComp>("DisComp");
    // `ILInstance` is not read from the component directly: `ILGhostCompAdaptor` supplies the
    // getter, the same class that `DescribeActor` registers at its end.
    Describe<ILGhostComp>("ILGhostComp")
        .Extends<GhostComp>()
        .Property<&ILGhostCompAdaptor::InstanceOf>("ILInstance");
    // The values are bound to getters that return copies, so a script cannot assign them and has
    // to call the `Set` methods, which report the change to actor, scripts and event bus. The
    // static queries are templates without an address of their own, so each is instantiated twice
    // under one name: for an entity id and for a scene object. `GetHealthInfo` is a pair of
    // ordinary overloads and needs casts instead. `HpRate` is private, so scripts get the rate
    // through `GetHpRate` alone: 30 of 120 hit points give 0.25.
    Describe<BasicInfo>("BasicInfo")
        .Extends<GhostComp>()
        .Property<&BasicInfo::RealHp>("RealHp")
        .Property<&BasicInfo::CacheHp>("CacheHp")
        .Property<&BasicInfo::MaxHp>("MaxHp")
        .Property<&BasicInfo::RealMp>("RealMp")
        .Property<&BasicInfo::MaxMp>("MaxMp")
        .Property<&BasicInfo::RealNp>("RealNp")
        .Property<&BasicInfo::MaxNp>("MaxNp")
        .Property<&BasicInfo::IsAlive>("IsAlive")
        .Method<&BasicInfo::SetRealHp>("SetRealHp")
        .Method<&BasicInfo::SetRealHpChangeWithOper>("SetRealHpChangeWithOper")
        .Method<&BasicInfo::SetCacheHp>("SetCacheHp")
        .Method<&BasicInfo::SetCacheDamege>("SetCacheDamege")
        .Method<&BasicInfo::SetMaxHp>("SetMaxHp")
        .Method<&BasicInfo::SetRealMp>("SetRealMp")
        .Method<&BasicInfo::SetMaxMp>("SetMaxMp")
        .Method<&BasicInfo::SetRealNp>("SetRealNp")
        .Method<&BasicInfo::SetMaxNp>("SetMaxNp")
        .Method<&BasicInfo::SetHpInfoShow>("SetHpInfoShow")
        .Static<static_cast<BasicInfo* (*)(int)>(&BasicInfo::GetHealthInfo)>("GetHealthInfo")
        .Static<static_cast<BasicInfo* (*)(SceneObject*)>(&BasicInfo::GetHealthInfo)>(
            "GetHealthInfo")
        .Static<&BasicInfo::CheckIsAlive<int>>("CheckIsAlive")
        .Static<&BasicInfo::CheckIsAlive<SceneObject*>>("CheckIsAlive")
        .Static<&BasicInfo::GetRealHp<int>>("GetRealHp")
        .Static<&BasicInfo::GetRealHp<SceneObject*>>("GetRealHp")
        .Static<&BasicInfo::GetMaxHp<int>>("GetMaxHp")
        .Static<&BasicInfo::GetMaxHp<SceneObject*>>("GetMaxHp")
        .Static<&BasicInfo::GetRealMp<int>>("GetRealMp")
        .Static<&BasicInfo::GetRealMp<SceneObject*>>("GetRealMp")
        .Static<&BasicInfo::GetMaxMp<int>>("GetMaxMp")
        .Static<&BasicInfo::GetMaxMp<SceneObject*>>("GetMaxMp")
        .Static<&BasicInfo::GetHpRate<int>>("GetHpRate")
        .Static<&BasicInfo::GetHpRate<SceneObject*>>("GetHpRate");
}

// Describes classes whose listed functions are all static, so scripts call them on the class and
// pass the actor or other arguments along. None of them extends another, and their order among
// themselves carries no meaning in these chains.
void DescribeFacades() {
    // Shares names such as `GetRealHp` with `BasicInfo`, but the argument differs: here it is the
    // actor itself, there an id or a scene object. These functions accept a missing actor, so a
    // script may pass nil and gets 0 or false, while the setters do nothing. The third resource,
    // `Np`, can be asked for statically here only; `BasicInfo` offers it just on the component.
    Describe<BasicInfoFacade>("BasicInfoFacade")
        .Static<&BasicInfoFacade::CheckIsAlive>("CheckIsAlive")
        .Static<&BasicInfoFacade::GetRealHp>("GetRealHp")
        .Static<&BasicInfoFacade::GetMaxHp>("GetMaxHp")
        .Static<&BasicInfoFacade::GetRealMp>("GetRealMp")
        .Static<&BasicInfoFacade::GetMaxMp>("GetMaxMp")
        .Static<&BasicInfoFacade::GetRealNp>("GetRealNp")
        .Static<&BasicInfoFacade::GetMaxNp>("GetMaxNp")
        .Static<&BasicInfoFacade::GetCacheHp>("GetCacheHp")
        .Static<&BasicInfoFacade::SetRealHp>("SetRealHp")
        .Static<&BasicInfoFacade::SetRealHpChangeWithOper>("SetRealHpChangeWithOper")
        .Static<&BasicInfoFacade::SetCacheHp>("SetCacheHp")
        .Static<&BasicInfoFacade::SetCacheDamege>("SetCacheDamege")
        .Static<&BasicInfoFacade::SetMaxHp>("SetMaxHp")
        .Static<&BasicInfoFacade::SetRealMp>("SetRealMp")
        .Static<&BasicInfoFacade::SetMaxMp>("SetMaxMp")
        .Static<&BasicInfoFacade::SetRealNp>("SetRealNp")
        .Static<&BasicInfoFacade::SetMaxNp>("SetMaxNp");
    // No entry has a cast, so each of these names has to stay a single function. Adding an
    // overload to `GhostFacade` makes the address ambiguous here, and the entry then needs a
    // `static_cast` like those in the `Ghost` chain.
    Describe<GhostFacade>("GhostFacade")
        .Static<&GhostFacade::CheckGhostExist>("CheckGhostExist")
        .Static<&GhostFacade::GetGhostPosition>("GetGhostPosition")
        .Static<&GhostFacade::GetGhostHeadGlobalPos>("GetGhostHeadGlobalPos")
        .Static<&GhostFacade::GetGhostHeadLocalPos>("GetGhostHeadLocalPos")
        .Static<&GhostFacade::GetGhostHeight>("GetGhostHeight")
        .Static<&GhostFacade::SetGhostShowState>("SetGhostShowState")
        .Static<&GhostFacade::CheckBuffectEffect>("CheckBuffectEffect")
        .Static<&GhostFacade::ForeachGhostBaseDic>("ForeachGhostBaseDic")
        .Static<&GhostFacade::ForeachGhost>("ForeachGhost")
        .Static<&GhostFacade::ForeachGhostWithoutPlayer>("ForeachGhostWithoutPlayer")
        .Static<&GhostFacade::ForeachGhostWithType>("ForeachGhostWithType")
        .Static<&GhostFacade::ForeachGhostWithTypeWithoutPlayer>(
            "ForeachGhostWithTypeWithoutPlayer");
    // `GetProp`, `IsForbiddenBehavior` and `SetPkStateNameColor` are also methods of `Ghost`, and
    // both spellings run the same C++ function. `GetGhostType` is offered as a static only,
    // because actors already have a method of that name from `GhostBehavior`.
    Describe<GhostExtension>("GhostExtension")
        .Static<&GhostExtension::GetGhostType>("GetGhostType")
        .Static<&GhostExtension::GetProp>("GetProp")
        .Static<&GhostExtension::IsForbiddenBehavior>("IsForbiddenBehavior")
        .Static<&GhostExtension::SetPkStateNameColor>("SetPkStateNameColor");
}

}  // namespace

// The one entry point; the functions it calls for the classes are local to this source. It has to
// run before a script uses any of these names, and a new group of classes needs its call added
// here.
void DescribeActor() {
    // Enums go ahead of the classes whose members use them, such as `RemoveComp` with its
    // `GhostCompType`.
    DescribeActorEnums();
    DescribeGhost();
    // Needs `Ghost` from the call before, since `GhostBase` extends it.
    DescribeServerActors();
    DescribeComponents();
    DescribeFacades();
    // Follows `DescribeComponents`, so the `ILGhostComp` chain, which takes its `ILInstance`
    // getter from this adaptor, is already in place.
    ILGhostCompAdaptor::Register();
}

}  // namespace game
