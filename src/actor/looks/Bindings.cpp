#include "actor/looks/Bindings.h"

#include "actor/Ghost.h"
#include "actor/looks/CastSimpleShadow.h"
#include "actor/looks/CharacterExhibition.h"
#include "actor/looks/CorpseDissolve.h"
#include "actor/looks/DamageHilight.h"
#include "actor/looks/HorseActionTrigger.h"
#include "actor/looks/HorseInfoMgr.h"
#include "actor/looks/HorseRidePos.h"
#include "actor/looks/OutLookChange.h"
#include "actor/looks/RoleModelDisplay.h"
#include "engine/lua/Describe.h"
#include "engine/ui/RawImage.h"
#include "net/messages/Records.h"

namespace game {

using engine::Describe;

namespace {

void DescribeAppearance() {
    using Looks = OutLookChange;
    using ByModels = void (Looks::*)(int, int, int, Looks::Callback, bool);
    using WithBack = void (Looks::*)(int, int, int, int, Looks::Callback, bool);
    Describe<BodyPart>("BodyPart")
        .Open()
        .Enumerator("LeftHand", BodyPart::LeftHand)
        .Enumerator("RightHand", BodyPart::RightHand)
        .Enumerator("Body", BodyPart::Body)
        .Enumerator("Back", BodyPart::Back);
    Describe<Looks>("OutLookChange")
        .Property<&Looks::curBody>("curBody")
        .Property<&Looks::curLHand>("curLHand")
        .Property<&Looks::curRHand>("curRHand")
        .Property<&Looks::CurBack>("CurBack")
        .Property<&Looks::curBodyModelID>("curBodyModelID")
        .Property<&Looks::curLHandModelID>("curLHandModelID")
        .Property<&Looks::curRHandModelID>("curRHandModelID")
        .Property<&Looks::m_nBackModelID>("m_nBackModelID")
        .Property<&Looks::isInGame>("isInGame")
        .Property<&Looks::m_ValidTransitions>("m_ValidTransitions")
        .Property<&Looks::OwnerGhost>("Owner")
        .Property<&Looks::Eid>("Eid")
        .Method<&Looks::initOutLookInGame>("initOutLookInGame")
        .Method<&Looks::initOutLookInLogin>("initOutLookInLogin")
        .Method<&Looks::InitOutLook>("InitOutLook")
        .Method<&Looks::changeOutLook>("changeOutLook")
        .Method<&Looks::changeBody>("changeBody")
        .Method<static_cast<ByModels>(&Looks::initOutLookByModelID)>("initOutLookByModelID")
        .Method<static_cast<WithBack>(&Looks::initOutLookByModelID)>("initOutLookByModelID")
        .Method<&Looks::InitBody>("InitBody")
        .Method<&Looks::InitLHand>("InitLHand")
        .Method<&Looks::InitRHand>("InitRHand")
        .Method<&Looks::InitBack>("InitBack")
        .Method<&Looks::SetInitModelID>("SetInitModelID")
        .Method<&Looks::SetValidTransitions>("SetValidTransitions")
        .Method<&Looks::UseMaterialForShow>("UseMaterialForShow")
        .Method<&Looks::UseMaterialForGame>("UseMaterialForGame")
        .Static<&Looks::SetFlowParameters>("SetFlowParameters")
        .Static<&Looks::ChangeMaterial>("ChangeMaterial");
}

void DescribeMounts() {
    Describe<HorseInfoMgr>("HorseInfoMgr")
        .StaticProperty<&HorseInfoMgr::Instance>("Instance")
        .Method<&HorseInfoMgr::ClearHorseInfo>("ClearHorseInfo")
        .Method<&HorseInfoMgr::InitHorseInfo>("InitHorseInfo")
        .Method<&HorseInfoMgr::GetRideState>("GetRideState")
        .Method<&HorseInfoMgr::GetUseHorseId>("GetUseHorseId")
        .Method<&HorseInfoMgr::GetRiseHorseModel>("GetRiseHorseModel")
        .Method<&HorseInfoMgr::GetRiseModelShowState>("GetRiseModelShowState")
        .Method<&HorseInfoMgr::GetRidePosLocalHeight>("GetRidePosLocalHeight")
        .Method<&HorseInfoMgr::CheckRiderInChangeState>("CheckRiderInChangeState", -1)
        .Method<&HorseInfoMgr::CheckHorseModelShow>("CheckHorseModelShow")
        .Method<&HorseInfoMgr::PlayerHorseAnim>("PlayerHorseAnim")
        .Method<&HorseInfoMgr::OffHorseImmediate>("OffHorseImmediate");
    Describe<HorseRidePos>("HorseRidePos")
        .Field<&HorseRidePos::offset>("offset")
        .Field<&HorseRidePos::ridepos>("ridepos");
    Describe<HorseActionTrigger>("HorseActionTrigger")
        .Field<&HorseActionTrigger::effPos>("effPos")
        .Property<&HorseActionTrigger::isMySelf>("isMySelf")
        .Property<&HorseActionTrigger::goEff>("goEff")
        .Method<&HorseActionTrigger::OnSound>("OnSound", std::string())
        .Method<&HorseActionTrigger::OnEff>("OnEff");
}

}  // namespace

void DescribeActorLooks() {
    DescribeAppearance();
    DescribeMounts();
    Describe<CastSimpleShadow>("CastSimpleShadow")
        .Property<&CastSimpleShadow::m_Shadow>("m_Shadow")
        .Property<&CastSimpleShadow::m_bIsMyself>("m_bIsMyself")
        .Method<&CastSimpleShadow::InitShadow>("InitShadow");
    Describe<CreateSimpleShadowMesh>("CreateSimpleShadowMesh");
    Describe<CorpseDissolve>("CorpseDissolve")
        .Field<&CorpseDissolve::m_fStartDissolvingDelay>("m_fStartDissolvingDelay")
        .Field<&CorpseDissolve::m_fDissolvingDuration>("m_fDissolvingDuration")
        .Property<&CorpseDissolve::m_UseMat>("m_UseMat")
        .Property<&CorpseDissolve::m_SkinnedMeshRenderer>("m_SkinnedMeshRenderer")
        .Method<&CorpseDissolve::ResetDissolve>("ResetDissolve");
    Describe<CharacterExhibition>("CharacterExhibition")
        .Field<&CharacterExhibition::idle2ShowTime>("idle2ShowTime")
        .Property<&CharacterExhibition::PlayerContainer>("PlayerContainer")
        .Method<&CharacterExhibition::SetPlayerModel>("SetPlayerModel")
        .Method<&CharacterExhibition::SetPlayerModelUI>("SetPlayerModelUI")
        .Method<&CharacterExhibition::Appear>("Appear")
        .Method<&CharacterExhibition::RotatePlayerContainer>("RotatePlayerContainer");
    Describe<engine::Transform>("Transform")
        .Method<&VeltExtend::Ex_ShowRoleModel>("Ex_ShowRoleModel", engine::Value(),
                                               std::optional<std::string>(), engine::Value());
    Describe<DamageHilight>("DamageHilight").Method<&DamageHilight::Reset>("Reset");
}

}  // namespace game
