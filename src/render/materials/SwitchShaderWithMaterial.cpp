#include "render/materials/SwitchShaderWithMaterial.h"

#include "core/util/Debuger.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/draw/SkinnedMeshRenderer.h"
#include "engine/scene/SceneObject.h"

namespace game {

void SwitchShaderWithMaterial::UseMaterialForGame() {
    Use(m_BodyMaterialForGame, m_Weapon1MaterialForGame, m_Weapon2MaterialForGame);
}

void SwitchShaderWithMaterial::UseMaterialForShow() {
    Use(m_BodyMaterialForShow, m_Weapon1MaterialForShow, m_Weapon2MaterialForShow);
}

void SwitchShaderWithMaterial::Use(Material body, Material weapon1, Material weapon2) {
    if (auto* skin = Owner().GetInChildren<engine::SkinnedMeshRenderer>()) {
        skin->SetSharedMaterial(body.get());
    }
    const auto weapons = Owner().AllInChildren<engine::MeshRenderer>();
    if (!weapons.empty()) weapons[0]->SetSharedMaterial(weapon1.get());
    if (weapons.size() > 1) weapons[1]->SetSharedMaterial(weapon2.get());
}

void SwitchShaderWithMaterial::OnStarted() {
    if (!m_BodyMaterialForGame || !m_Weapon1MaterialForGame || !m_Weapon2MaterialForGame) {
        Debuger::LogError("没有指定角色在游戏中使用的材质！");
    }
    if (!m_BodyMaterialForShow || !m_Weapon1MaterialForShow || !m_Weapon2MaterialForShow) {
        Debuger::LogError("没有指定角色在展示中使用的材质！");
    }
}

}  // namespace game
