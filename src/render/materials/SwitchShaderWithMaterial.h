#pragma once

#include "engine/draw/assets/Material.h"
#include "engine/scene/Component.h"

namespace game {

/// On a model that holds a skinned body and two weapons: a game and a show material for each. The
/// weapons are its first two mesh renderers; a part that is missing is skipped.
class SwitchShaderWithMaterial final : public engine::Component {
public:
    using Material = engine::Handle<engine::Material>;

    Material m_BodyMaterialForGame;
    Material m_Weapon1MaterialForGame;
    Material m_Weapon2MaterialForGame;
    Material m_BodyMaterialForShow;
    Material m_Weapon1MaterialForShow;
    Material m_Weapon2MaterialForShow;

    void UseMaterialForGame();
    void UseMaterialForShow();

    void OnStarted() override;

private:
    void Use(Material body, Material weapon1, Material weapon2);
};

}  // namespace game
