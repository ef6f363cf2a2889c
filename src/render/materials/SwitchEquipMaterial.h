#pragma once

#include "engine/draw/Renderer.h"
#include "engine/scene/SceneObject.h"
#include "render/materials/MaterialSwitch.h"

namespace game {

/// On a weapon or a back piece, beside its renderer.
class SwitchEquipMaterial final : public MaterialSwitch {
public:
    engine::Handle<engine::Renderer> EquipMaterial;

    void OnCreated() override {
        if (auto* own = Owner().Get<engine::Renderer>()) EquipMaterial = own;
    }

protected:
    engine::Renderer* Target() const override { return EquipMaterial.get(); }
};

}  // namespace game
