#include "actor/registry/GhostMgr.h"

#include <algorithm>

#include "actor/ActorLayers.h"
#include "actor/GhostBase.h"
#include "data/player/PlayerInfoMgr.h"
#include "data/settings/SettingFlagType.h"
#include "data/settings/SystemSetting.h"
#include "engine/scene/Layers.h"
#include "render/effects/EffectDetailInfo.h"
#include "script/extensions/VeltExtend.h"

namespace game {

void GhostMgr::SetVisiblePlayer(bool visible) {
    IsHidePlayer = !visible;
    SystemSetting::SetInt(SettingFlagType::BlockOtherPlayers, visible ? 0 : 1,
                          /*related_player=*/false);
    ForeachGhostWithTypeWithoutPlayer(GhostType::GHOST_TYPE_PLAYER, [visible](Ghost* player) {
        player->SetGhostState(GhostStateType::SettingHide, !visible);
    });
}

void GhostMgr::SetVisibleMonster(bool visible) {
    IsHideMonster = !visible;
    SystemSetting::SetInt(SettingFlagType::BlockSmallMonsters, visible ? 0 : 1,
                          /*related_player=*/false);
    ForeachGhostWithType(GhostType::GHOST_TYPE_MONSTER, [visible](Ghost* monster) {
        if (monster->VisibleChecker())
            monster->SetGhostState(GhostStateType::SettingHide, !visible);
    });
}

void GhostMgr::SetOtherEffectsVisibility(bool isVisible) {
    areEffectsVisible_ = isVisible;
    for (const engine::Handle<engine::SceneObject>& effect : otherEffects_) {
        if (effect) ChooseEffectLayer(*effect);
    }
}

void GhostMgr::AddToOtherEffects(engine::SceneObject* go) {
    if (go == nullptr) return;
    // Pooled effects come again and again, and are destroyed without a word.
    std::erase_if(otherEffects_,
                  [go](const auto& effect) { return !effect || effect.get() == go; });
    otherEffects_.emplace_back(go);
    ChooseEffectLayer(*go);
}

void GhostMgr::RemoveFromOtherEffects(engine::SceneObject* go) {
    std::erase(otherEffects_, engine::Handle<engine::SceneObject>(go));
}

void GhostMgr::ChooseEffectLayer(engine::SceneObject& effect) const {
    if (const auto* detail = effect.Get<EffectDetailInfo>()) {
        const engine::SceneObject* owner = detail->isBounding ? detail->EffectOwner() : nullptr;
        const Ghost* actor = owner != nullptr ? owner->Get<Ghost>() : nullptr;
        const bool isHidden = actor != nullptr && !actor->CheckGhostVisibleState();
        VeltExtend::Ex_SetObjLayer(effect, isHidden ? kHiddenActorLayer : "TransparentFX");
        if (isHidden) return;
    }
    if (std::ranges::find(otherEffects_, &effect, &engine::Handle<engine::SceneObject>::get) !=
        otherEffects_.end()) {
        RecursivelySetLayer(effect,
                            engine::Layers::Number(areEffectsVisible_ ? "Default" : "DisRender"));
    }
}

void GhostMgr::RecursivelySetLayer(engine::SceneObject& go, int layer) {
    go.SetLayer(layer);
    const engine::Transform& place = go.GetTransform();
    for (std::size_t i = 0; i < place.ChildCount(); ++i) place.Child(i)->Owner().SetLayer(layer);
}

AnimatorHelper* GhostMgr::GetAnimarorHelperByEid(std::int32_t eid) {
    const Ghost* ghost = GetGhost(eid);
    return ghost != nullptr ? ghost->m_AnimatorHelper.get() : nullptr;
}

engine::SceneObject* GhostMgr::GetGhostShowModel(std::int32_t eid) {
    if (IsGhostMyself(eid)) return PlayerInfoMgr::Instance().mModelPrefab();
    const GhostBase* ghost = GetGhostBaseByID(eid);
    return ghost != nullptr ? ghost->mModelPrefab() : nullptr;
}

}  // namespace game
