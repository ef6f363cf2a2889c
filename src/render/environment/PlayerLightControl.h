#pragma once

#include "engine/draw/Light.h"
#include "engine/scene/SceneObject.h"
#include "render/environment/PlayerLightCommandBuffer.h"

namespace game {

/// On a camera's object: derives the light of the character shaders from the sun and the ambient
/// light. The sun need not be enabled, so characters are lit in a scene whose sun is baked.
class PlayerLightControl : public engine::Component {
public:
    /// Hue, saturation and value from 0 to 1, and alpha.
    static engine::Vector4 ConvertRGBToHSV(const engine::Color& color);

    engine::Handle<engine::Light> sunLight;
    // The saturations that the two colours get.
    float sunLightS = 0.15f;
    float ambientLightS = 0.6f;
    engine::Color playerLightColor{0, 0, 0, 0};
    engine::Color playerAmbientLightColor{0, 0, 0, 0};
    engine::Color color{1, 1, 1, 1};
    float intensity = 0.7f;
    /// Euler degrees that are added to the sun's, and the object that is turned so.
    engine::Vector3 mainLightDir{0, -0.4f, 0};
    engine::Handle<engine::SceneObject> newLight;
    engine::Vector3 secLightDir{0, 0.55f, 0};
    engine::Handle<engine::SceneObject> newSecLight;
    engine::Handle<PlayerLightCommandBuffer> plcb;
    /// Whether the values follow the sun in every frame; else they are taken once.
    bool mIsUpdate = false;
    int mUpdateCount = 0;

    void OnEnabled() override;
    void OnFrame() override;
    void OnDestroyed() override;

private:
    /// Turns the node, which is made on first use, and returns its forward direction.
    engine::Vector3 Aim(engine::Handle<engine::SceneObject>& node,
                        engine::Vector3 offsetDegrees) const;
};

}  // namespace game
