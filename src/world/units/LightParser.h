#pragma once

#include "engine/draw/Light.h"
#include "world/units/UnitParser.h"

namespace game {

/// The settings of a light unit. In play they are read and dropped, since the light is baked.
class LightParser final : public UnitParser {
public:
    void Read(BinaryReader& br) override;
    /// Writes nothing for a unit whose instance has no light.
    void Write(BinaryWriter& bw) const override;
    void Update(engine::SceneObject& ins) override;
    void Destroy() override;
    std::unique_ptr<UnitParser> Clone() const override;
    /// In a scene with lightmaps the instance is switched off.
    engine::SceneObject* InstantiatePool(engine::Object* model) override;

    engine::Handle<engine::Light> light;  // of the instance
    bool firstRun = true;                 // it has no settings yet, so an instance keeps its own

    engine::LightKind type = engine::LightKind::Spot;
    engine::Color color{0, 0, 0, 0};
    float intensity = 0;
    engine::LightShadows shadows = engine::LightShadows::None;
    float shadowStrength = 0;
    float shadowBias = 0;
    float shadowSoftness = 0;  // these two are only in the record
    float shadowSoftnessFade = 0;
    float range = 0;
    float spotAngle = 0;
    unsigned cullingMask = 0;
};

}  // namespace game
