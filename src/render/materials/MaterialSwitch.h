#pragma once

#include "engine/draw/Renderer.h"

namespace game {

/// The three looks of a model's part: in the world, in a window's showcase, and grey. Without a
/// renderer the switches do nothing.
class MaterialSwitch : public engine::Component {
public:
    engine::Handle<engine::Material> ShowMaterial;
    engine::Handle<engine::Material> GameMaterial;
    engine::Handle<engine::Material> GrayMaterial;

    void UseMaterialForGame() { Use(GameMaterial.get()); }
    void UseMaterialForShow() { Use(ShowMaterial.get()); }
    void UseMaterialForGray() { Use(GrayMaterial.get()); }

protected:
    virtual engine::Renderer* Target() const = 0;

private:
    void Use(engine::Material* material) {
        if (engine::Renderer* renderer = Target()) renderer->SetSharedMaterial(material);
    }
};

}  // namespace game
