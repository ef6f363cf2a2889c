#include "combat/hits/Bindings.h"

#include "actor/Ghost.h"
#include "combat/hits/AccurateHitMgr.h"
#include "combat/hits/BuffDataSheet.h"
#include "combat/hits/BuffEffectMgrFacade.h"
#include "combat/hits/HPFlyNumMgr.h"
#include "combat/hits/NumbelLabel.h"
#include "engine/lua/Describe.h"
#include "render/effects/EffectPlayBinding.h"

namespace game {

using engine::Describe;

void DescribeHits() {
    Describe<AccurateHitMgr>("AccurateHitMgr")
        .StaticProperty<&AccurateHitMgr::Instance>("Instance")
        .Property<&AccurateHitMgr::m_fTimeout>("m_fTimeout")
        .Property<&AccurateHitMgr::m_bIsShowLog>("m_bIsShowLog")
        .Method<&AccurateHitMgr::LogAttackRequest>("LogAttackRequest")
        .Method<&AccurateHitMgr::AfterKills>("AfterKills");
    Describe<HPFlyNumMgr>("HPFlyNumMgr")
        .StaticProperty<&HPFlyNumMgr::Instance>("Instance")
        .Method<&HPFlyNumMgr::IsSomeNoFlyPanelAlive>("IsSomeNoFlyPanelAlive")
        .Method<&HPFlyNumMgr::showHPFlyNum>("showHPFlyNum");
    Describe<NumbelLabel>("NumbelLabel")
        .Field<&NumbelLabel::arrNum>("arrNum")
        .Field<&NumbelLabel::mWidth>("mWidth")
        .Field<&NumbelLabel::movespeed>("movespeed")
        .Method<&NumbelLabel::setNum>("setNum")
        .Method<&NumbelLabel::setCamera>("setCamera");
    Describe<BuffDataSheet>("BuffDataSheet")
        .Static<&BuffDataSheet::GetStringValue>("GetStringValue");
    Describe<BuffEffectMgrFacade>("BuffEffectMgrFacade")
        .Static<&BuffEffectMgrFacade::ContainsEffectByType>("ContainsEffectByType")
        .Static<&BuffEffectMgrFacade::UpdateBuff>("UpdateBuff")
        .Static<&BuffEffectMgrFacade::HasBuff>("HasBuff")
        .Static<&BuffEffectMgrFacade::GetEffectObjs>("GetEffectObjs");
}

}  // namespace game
