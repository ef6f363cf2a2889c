#pragma once

#include "engine/draw/MeshRenderer.h"
#include "engine/scene/SceneObject.h"
#include "render/materials/MaterialSwitch.h"

namespace game {

/// On a weapon or a back piece, beside its mesh renderer.
class SwitchEquipMaterial final : public MaterialSwitch {
public:
    engine::Handle<engine::MeshRenderer> EquipMaterial;

    void OnCreated() override { EquipMaterial = Owner().Get<engine::MeshRenderer>(); }

protected:
    engine::Renderer* Target() const override { return EquipMaterial.get(); }
};

}  // namespace game
