#include "actor/looks/CharacterExhibition.h"

#include "actor/looks/OutLookChange.h"
#include "data/player/PlayerInfoMgr.h"
#include "engine/anim/StateMachine.h"
#include "engine/base/Random.h"
#include "engine/base/Time.h"
#include "engine/physics/BoxCollider.h"
#include "net/messages/Records.h"
#include "resource/bundles/ResourceManager.h"
#include "script/extensions/VeltExtend.h"
#include "script/queries/FuncIdDefine.h"
#include "script/queries/Query.h"

namespace game {

using engine::SceneObject;
using engine::StateMachine;

void CharacterExhibition::SetPlayerModel(const std::string& name,
                                         const std::shared_ptr<PlayerInfo>& playerInfo, bool isUI) {
    engine::DestroyNow(container_.get());
    const auto* actorTemplate =
        ResourceManager::Instance().LoadBundle<SceneObject>("ResFile/" + name);
    if (actorTemplate == nullptr) return;
    container_ = &engine::Instantiate(*actorTemplate, &GetTransform());
    if (auto* collider = container_->Get<engine::BoxCollider>()) collider->SetEnabled(false);
    engine::Transform& place = container_->GetTransform();
    place.SetSiblingIndex(0);

    auto& looks = container_->GetOrAdd<OutLookChange>();
    const auto dressed = OutLookChange::Callback::To<&CharacterExhibition::ModelLoad>(this);
    if (playerInfo) {
        looks.m_nBackModelID = playerInfo->wings;
        looks.initOutLookInLogin(playerInfo->mclass, playerInfo->cloth, playerInfo->weapon2,
                                 playerInfo->weapon, dressed, /*isAsync=*/false, isUI);
    } else {
        looks.initOutLookInGame(dressed, /*isAsync=*/false, isUI);
    }
    // Only now: the weapons and the wings may come after the body.
    VeltExtend::Ex_SetObjLayer(*container_, "UIModle");
    place.SetLocalPosition({0, -90, 170});
    place.SetLocalScale(engine::Vector3(80));
    place.SetLocalEulerDegrees({0, 180, 0});
}

void CharacterExhibition::SetPlayerModelUI(const std::string& name,
                                           const std::shared_ptr<PlayerInfo>& playerInfo) {
    SetPlayerModel(name, playerInfo, /*isUI=*/true);
}

void CharacterExhibition::ModelLoad(SceneObject* body) {
    if (body == nullptr) return;
    if (auto* machine = body->Get<StateMachine>())
        machine->Play(machine->HasClip("idle2") ? "idle2" : "idle");
    const std::int64_t suit =
        PlayerInfoMgr::Instance().getEntityPAttr(FuncIdDefine::EP_attr_suit_effect_id);
    if (suit == 0) {
        container_->Get<OutLookChange>()->UseMaterialForGame(/*withBody=*/true);
    } else if (const auto glow = Query("GetUISuitLiuGuagVal", suit)) {
        OutLookChange::ChangeMaterial(container_.get(), glow->GetInt(0));
    }
}

void CharacterExhibition::Appear() {
    StateMachine* machine = Animator();
    if (machine == nullptr) return;
    machine->Play("appear");
    machine->Advance(0);
    canDrag_ = false;
}

void CharacterExhibition::RotatePlayerContainer(float delta) {
    if (container_ && canDrag_) container_->GetTransform().Rotate(engine::kUp, -delta);
}

SceneObject* CharacterExhibition::PlayerContainer() const { return container_.get(); }

void CharacterExhibition::OnFrame() {
    const float now = engine::Time::Real();
    StateMachine* machine = Animator();
    const engine::StateRecord current =
        machine != nullptr ? machine->Current() : engine::StateRecord();
    if (machine != nullptr && !current.IsNamed("appear") && !machine->Next().IsNamed("appear"))
        canDrag_ = true;
    if (current.IsNamed("idle2")) {
        if (now - restingSince_ < idle2ShowTime) return;
        const bool isFirst = engine::Random::Shared().Range(0, 2) == 0;
        machine->SetTrigger(StateMachine::Hash(isFirst ? "idleShow" : "idleShow2"));
    }
    restingSince_ = now;
}

StateMachine* CharacterExhibition::Animator() const {
    const auto* looks = container_ ? container_->Get<OutLookChange>() : nullptr;
    const SceneObject* body = looks != nullptr ? looks->curBody() : nullptr;
    return body != nullptr ? body->Get<StateMachine>() : nullptr;
}

}  // namespace game
