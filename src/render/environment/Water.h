#pragma once

#include <memory>

#include "engine/asset/OwnedAsset.h"
#include "engine/draw/MeshRenderer.h"

namespace game {

class AmbienceSampler;
struct WaterData;

/// The water surface of one terrain tile. All share one grid mesh; each has a material of its own,
/// whose waves move while it is visible.
class Water final : public engine::Component {
public:
    /// Below the map root, with the material that the record describes. The tile names and places
    /// it.
    static Water& CreateWaterGameObject(std::shared_ptr<WaterData> waterData);
    /// With an empty record and no material.
    static Water& CreateWaterGameObject();

    /// Whether a point at that height lies deep enough to make ripples.
    bool Underwater(float height) const;
    void BuildMaterial();
    void BuildShareWaterMesh();
    /// Moves the waves, also while it is not visible.
    void ForcedUpdate();
    /// Measures the ground below the surface, and makes the record's depth texture from that.
    void UpdateDepthMap();
    /// Lets go of the record, the material and the mesh of all water: for the end of a scene.
    void Destroy();

    void OnBecameVisible() override { isVisible_ = true; }
    void OnBecameInvisible() override { isVisible_ = false; }
    void OnFrame() override;

    std::shared_ptr<WaterData> waterData;
    engine::Handle<engine::MeshRenderer> waterRenderer;
    engine::Handle<AmbienceSampler> ambienceSampler;  // for content; the water does not read it

private:
    static inline engine::Handle<engine::Mesh> sharedMesh_;

    engine::OwnedAsset<engine::Material> material_;
    engine::OwnedAsset<engine::Texture> bakedDepth_;
    bool isVisible_ = false;
};

}  // namespace game
