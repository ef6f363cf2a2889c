/*
 * Publishes the skill and combat types to templates and scripts by pairing C++ members with text
 * names. `DescribeSkills` runs one chain of calls per type, opened by `Describe` with the type's
 * own name. Each member pointer is a template argument, so renaming a member in C++ stops the
 * build here, whereas a changed text still compiles and loses the scripts and templates that use
 * the old name. An enum that a class uses is described just before that class.
 */
#include "combat/skills/Bindings.h"

#include "actor/Ghost.h"
#include "combat/skills/CameraZoomerForSkill.h"
#include "combat/skills/CkeckPlayerInBossRange.h"
#include "combat/skills/CombatFacade.h"
#include "combat/skills/CombatSystem.h"
#include "combat/skills/Shake.h"
#include "combat/skills/SkillDataSheet.h"
#include "combat/skills/SkillFacade.h"
#include "combat/skills/SkillImpFacade.h"
#include "combat/skills/SkillManager.h"
#include "core/frame/GameManager.h"
#include "engine/lua/Describe.h"

namespace game {

using engine::Describe;

// The texts are a contract with data outside C++. Spellings such as `GetKeyFrmes` must therefore
// stay in step with their users and cannot be tidied here alone.
void DescribeSkills() {
    Describe<SkillDataSheet>("SkillDataSheet")
        .Static<&SkillDataSheet::GetIntValue>("GetIntValue")
        .Static<&SkillDataSheet::GetStringValue>("GetStringValue")
        .Static<&SkillDataSheet::GetSkillData>("GetSkillData");
    // `JudgeSkillCanReplace` is overloaded, so its bare address would be ambiguous as a template
    // argument; each cast picks one by its exact signature, const included. Both go under the same
    // name and differ in their arguments: one int, or a 16-bit number and a bool. A change to
    // either signature must be repeated in its cast.
    Describe<SkillManager>("SkillManager")
        .StaticProperty<&SkillManager::Instance>("Instance")
        .Method<&SkillManager::Init>("Init")
        .Method<&SkillManager::Update>("Update")
        .Method<&SkillManager::Dispose>("Dispose")
        .Method<&SkillManager::AddSkillCd>("AddSkillCd")
        .Method<&SkillManager::GetSkillCD>("GetSkillCD")
        .Method<&SkillManager::CheckSkillCoolDown>("CheckSkillCoolDown")
        .Method<&SkillManager::CheckHasSkillById>("CheckHasSkillById")
        .Method<static_cast<bool (SkillManager::*)(int)>(&SkillManager::JudgeSkillCanReplace)>(
            "JudgeSkillCanReplace")
        .Method<static_cast<bool (SkillManager::*)(std::int16_t, bool) const>(
            &SkillManager::JudgeSkillCanReplace)>("JudgeSkillCanReplace")
        .Method<&SkillManager::JudgeSkillPanelCanShow>("JudgeSkillPanelCanShow")
        .Method<&SkillManager::ConvertSkillIdToPanelIdx>("ConvertSkillIdToPanelIdx")
        .Method<&SkillManager::ConvertPanelIdxToPosition>("ConvertPanelIdxToPosition")
        .Method<&SkillManager::ConvertPanelIdxToSkillInfo>("ConvertPanelIdxToSkillInfo")
        .Method<&SkillManager::CheckHasEnoughMP>("CheckHasEnoughMP")
        .Method<&SkillManager::CheckSkillNoTargetCanUse>("CheckSkillNoTargetCanUse");
    // The enum is described under its own name here and tied to `SkillControl` by `Type` below. A
    // new enumerator needs its own line, since nothing here derives the list from the enum.
    Describe<SkillControl::UseSkillType>("UseSkillType")
        .Enumerator("Null", SkillControl::UseSkillType::Null)
        .Enumerator("NeedTarget", SkillControl::UseSkillType::NeedTarget)
        .Enumerator("NeedPosition", SkillControl::UseSkillType::NeedPosition)
        .Enumerator("NoNeed", SkillControl::UseSkillType::NoNeed);
    Describe<SkillControl>("SkillControl")
        .Type<SkillControl::UseSkillType>("UseSkillType")
        .StaticProperty<&SkillControl::Instance>("Instance")
        .Static<&SkillControl::GetTypeById>("GetTypeById");
    Describe<SkillFacade>("SkillFacade")
        .Static<&SkillFacade::UseSkill>("UseSkill")
        .Static<&SkillFacade::CheckSkillCanUse>("CheckSkillCanUse")
        .Static<&SkillFacade::GetSkillUseTypeBySid>("GetSkillUseTypeBySid")
        .Static<&SkillFacade::GetAttackSpeed>("GetAttackSpeed", 0)
        .Static<&SkillFacade::SetTriggerInfo>("SetTriggerInfo")
        .Static<&SkillFacade::ResetOnlinkFlag>("ResetOnlinkFlag")
        .Static<&SkillFacade::OnLink>("OnLink");
    Describe<SkillImpFacade>("SkillImpFacade")
        .Static<&SkillImpFacade::ShowMultiFlyObj>("ShowMultiFlyObj");
    // `curUseSkill` is a getter method, so the property needs `SetCurUseSkill` beside it to be
    // writable. Writing it this way does not go through the tests for life and manual movement
    // that `CombatFacade::SetPreUseSkill` makes before it calls the same setter.
    Describe<CombatSystem>("CombatSystem")
        .Extends<GhostComp>()
        .Property<&CombatSystem::m_CombatState>("m_CombatState")
        .Property<&CombatSystem::combineCountRemain>("combineCountRemain")
        .Property<&CombatSystem::attackLinkNumber>("attackLinkNumber")
        .Property<&CombatSystem::skillProtectTime>("skillProtectTime")
        .Property<&CombatSystem::curUseSkill, &CombatSystem::SetCurUseSkill>("curUseSkill")
        .Method<&CombatSystem::ClearAttackState>("ClearAttackState")
        .Method<&CombatSystem::IsAttackRange>("IsAttackRange")
        .Method<&CombatSystem::CheckBehaviorForbid>("CheckBehaviorForbid")
        .Method<&CombatSystem::SkillSendChecker>("SkillSendChecker");
    // Some of these take a `CombatSystem` first, others a `Ghost` from which they fetch it, so the
    // two kinds of argument are not interchangeable. `SkillSendChecker` here takes just the ghost,
    // and passes 0 on to the method of that name described above.
    Describe<CombatFacade>("CombatFacade")
        .Static<&CombatFacade::GetAttackLinkNumber>("GetAttackLinkNumber")
        .Static<&CombatFacade::SetAttackLinkNumber>("SetAttackLinkNumber")
        .Static<&CombatFacade::GetProtectTime>("GetProtectTime")
        .Static<&CombatFacade::SetProtectTime>("SetProtectTime")
        .Static<&CombatFacade::LookAtTarget>("LookAtTarget")
        .Static<&CombatFacade::GetSkillDistance>("GetSkillDistance")
        .Static<&CombatFacade::IsAttackRange>("IsAttackRange")
        .Static<&CombatFacade::SetPreUseSkill>("SetPreUseSkill")
        .Static<&CombatFacade::GetPreUseSkill>("GetPreUseSkill")
        .Static<&CombatFacade::ClearAttackState>("ClearAttackState")
        .Static<&CombatFacade::SetSendUseSkillSid>("SetSendUseSkillSid")
        .Static<&CombatFacade::SkillSendChecker>("SkillSendChecker")
        .Static<&CombatFacade::ClearUseSkillSid>("ClearUseSkillSid")
        .Static<&CombatFacade::CheckLevelCanAttack>("CheckLevelCanAttack")
        .Static<&CombatFacade::CheckHasRookie>("CheckHasRookie")
        .Static<&CombatFacade::SetSeekerTargetInfo>("SetSeekerTargetInfo")
        .Static<&CombatFacade::GetSeekerTargetInfo>("GetSeekerTargetInfo");
    // The durations and the height can be preset by a template, but `Execute` overwrites
    // `m_fSustainDuration` with its argument. The stage, the timer and the remembered fields of
    // view are left out, so the running zoom changes them alone.
    Describe<CameraZoomerForSkill>("CameraZoomerForSkill")
        .Field<&CameraZoomerForSkill::m_Camera>("m_Camera")
        .Field<&CameraZoomerForSkill::m_fZoomInDuration>("m_fZoomInDuration")
        .Field<&CameraZoomerForSkill::m_fSustainDuration>("m_fSustainDuration")
        .Field<&CameraZoomerForSkill::m_fZoomOutDuration>("m_fZoomOutDuration")
        .Field<&CameraZoomerForSkill::m_fCameraHeight>("m_fCameraHeight")
        .Method<&CameraZoomerForSkill::SetCamera>("SetCamera")
        .Method<&CameraZoomerForSkill::Execute>("Execute");
    // The C++ field `name` goes by `shakeName` outside; the other members keep their C++ spelling.
    Describe<Shake>("Shake")
        .Field<&Shake::name>("shakeName")
        .Field<&Shake::startTime>("startTime")
        .Field<&Shake::directionStrength>("directionStrength")
        .Field<&Shake::Speed>("Speed")
        .Field<&Shake::curve>("curve")
        .Method<&Shake::GetKeyFrmes>("GetKeyFrmes")
        .Method<&Shake::GetTimes>("GetTimes")
        .Method<&Shake::GetName>("GetName")
        .Method<&Shake::GetDir>("GetDir");
    Describe<CameraPosType>("CameraPosType")
        .Enumerator("normal", CameraPosType::normal)
        .Enumerator("boss", CameraPosType::boss);
    // `Instance` is an empty handle until a component has been created. `SetAreaValue` fills three
    // of these fields in one call: the rotation, with z set to 0, and the two camera numbers. The
    // two tests use the local player's position; their static counterparts for any point are not
    // described.
    Describe<CkeckPlayerInBossRange>("CkeckPlayerInBossRange")
        .StaticProperty<&CkeckPlayerInBossRange::Instance>("Instance")
        .Field<&CkeckPlayerInBossRange::mSafeArea>("mSafeArea")
        .Field<&CkeckPlayerInBossRange::eCameraState>("eCameraState")
        .Field<&CkeckPlayerInBossRange::bChangeImmediately>("bChangeImmediately")
        .Field<&CkeckPlayerInBossRange::csSceneCameraName>("csSceneCameraName")
        .Field<&CkeckPlayerInBossRange::vBossCameraRot>("vBossCameraRot")
        .Field<&CkeckPlayerInBossRange::fBossCameraD>("fBossCameraD")
        .Field<&CkeckPlayerInBossRange::fBossCameraH>("fBossCameraH")
        .Field<&CkeckPlayerInBossRange::m_bIsSpecialPurpose>("m_bIsSpecialPurpose")
        .Method<&CkeckPlayerInBossRange::SetAreaValue>("SetAreaValue")
        .Method<&CkeckPlayerInBossRange::IsPointInPolygon>("IsPointInPolygon")
        .Method<&CkeckPlayerInBossRange::IsPointInCircular>("IsPointInCircular");
}

}  // namespace game
