#pragma once

#include <map>
#include <string>
#include <utility>

#include "engine/asset/OwnedAsset.h"
#include "engine/draw/Camera.h"
#include "engine/draw/assets/Material.h"
#include "engine/draw/assets/RenderTexture.h"
#include "engine/scene/SceneObject.h"

namespace game {

class LODTerrainData;

/// Bakes the normal maps of a tile's layers, blended by their weights, into one texture.
class SplatsNormalmap {
public:
    explicit SplatsNormalmap(std::string key) : key_(std::move(key)) {}
    SplatsNormalmap(const SplatsNormalmap&) = delete;
    SplatsNormalmap& operator=(const SplatsNormalmap&) = delete;
    ~SplatsNormalmap() { engine::DestroyNow(rig_.get()); }

    /// Returns the baker's texture, `size` texels square. Throws when another baker has the key.
    engine::Texture& Bake(LODTerrainData& terrainData, int size);
    /// Ends the baking: switches the camera off.
    void Real();

private:
    void MakeRig();
    void SetLayers(LODTerrainData& terrainData);

    static inline std::map<std::string, engine::Handle<engine::SceneObject>> quads_;  // by key
    static inline float nextPlace_ = 0;  // along z: no camera sees another's quad

    std::string key_;
    engine::Handle<engine::SceneObject> rig_;  // the camera, with the quad below it
    engine::OwnedAsset<engine::Material> material_;
    engine::OwnedAsset<engine::RenderTexture> target_;
    engine::OwnedAsset<engine::Texture> texture_;
};

}  // namespace game
