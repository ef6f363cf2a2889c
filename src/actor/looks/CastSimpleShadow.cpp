#include "actor/looks/CastSimpleShadow.h"

#include <string>

#include "actor/GhostBase.h"
#include "actor/registry/GhostMgr.h"
#include "control/player/PlayerMoveControl.h"
#include "core/events/EventManager.h"
#include "core/events/EventNameDefine.h"
#include "resource/bundles/ResourceManager.h"
#include "script/extensions/VeltExtend.h"

namespace game {

namespace {

float ShadowSizeOf(const Ghost* ghost) {
    float size = 0;
    if (const auto* other = dynamic_cast<const GhostBase*>(ghost)) size = other->GetShadowSize;
    if (const auto* player = dynamic_cast<const PlayerMoveControl*>(ghost)) {
        size = player->GetRadius();
    }
    return size != 0 ? size : 1;
}

void PutOnCharacterLayer(engine::SceneObject& object) {
    VeltExtend::EX_SetLayer(&object, "CharacterModle", /*bSetAllChild=*/true, /*bComplete=*/true);
}

}  // namespace

void CastSimpleShadow::InitShadow(int eid) {
    ObserveLooks(false);  // a pooled monster comes back under another id
    OwnerEid = eid;
    ObserveLooks(true);
    if (!m_Shadow) BuildShadow();
    if (Ghost* ghost = GhostMgr::Instance().GetGhostByID(eid)) {
        ghost->SetShadowObject(m_Shadow.get());
        ghost->UpdateShadow();  // a pooled monster's death has switched it off
    }
}

bool CastSimpleShadow::m_bIsMyself() const { return OwnerEid == GhostMgr::PlayerEid(); }

void CastSimpleShadow::OnDestroyed() { ObserveLooks(false); }

void CastSimpleShadow::BuildShadow() {
    const bool isReal = m_bIsMyself();
    const auto* source = ResourceManager::Instance().LoadBundle<engine::SceneObject>(
        isReal ? "ResFile/Effect/RealShadow" : "ResFile/Effect/SimpleShadow", /*isHotRes=*/true,
        /*isCompUnload=*/false);
    if (source == nullptr) return;

    const Ghost* ghost = GhostMgr::Instance().GetGhostByID(OwnerEid);
    if (ghost == nullptr) ghost = Owner().Get<Ghost>();
    m_Shadow = &engine::Instantiate(*source, &GetTransform());
    engine::Transform& shadow = m_Shadow->GetTransform();
    shadow.SetLocalPosition(engine::Vector3(0));
    shadow.SetLocalEulerDegrees(isReal ? -GetTransform().EulerDegrees() : engine::Vector3(0));
    shadow.SetLocalScale(engine::Vector3(ShadowSizeOf(ghost)));
    PutOnCharacterLayer(*m_Shadow);
    if (ghost != nullptr) m_Shadow->SetActive(ghost->IsPresent());
    EventManager::Instance().SendEvent(EventNameDefine::EVENT_OUTLOOK_CHANGE, OwnerEid);
}

void CastSimpleShadow::ObserveLooks(bool observe) {
    constexpr int kEvent = EventNameDefine::EVENT_OUTLOOK_CHANGE;
    const std::string name = "CastSimpleShadow" + std::to_string(OwnerEid);
    const auto handler = EventHandler1::To<&CastSimpleShadow::OnOutLookChange>(this);
    if (!observe) return EventManager::Instance().RemoveEvent(kEvent, name, handler);
    // The event concerns the local player alone, and the bus remembers every name.
    if (m_bIsMyself()) EventManager::Instance().RegistEvent(kEvent, name, handler);
}

void CastSimpleShadow::OnOutLookChange(std::int64_t eid) {
    if (eid == GhostMgr::PlayerEid()) PutOnCharacterLayer(Owner());
}

}  // namespace game
