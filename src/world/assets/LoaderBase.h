#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/base/Object.h"

namespace engine {
class Bundle;
class Mesh;
class SceneObject;
class Texture;
}  // namespace engine

namespace game {

class Asset;
class GameScene;
class LODTerrain;
class Region;

/// Fetches one `Asset`. Each result is built when it is first asked for and kept until `Release`;
/// those that a loader does not offer are null.
class LoaderBase : public engine::Object {
public:
    explicit LoaderBase(Asset& owner) : asset(owner) {}

    virtual bool loaded() const { return false; }
    virtual void Load() {}
    virtual void Release() {}

    virtual engine::Bundle* assetBundle() { return nullptr; }
    virtual engine::SceneObject* gameObject() { return nullptr; }
    virtual GameScene* scene() { return nullptr; }
    virtual std::shared_ptr<Region> region() { return nullptr; }
    virtual LODTerrain* terrain() { return nullptr; }
    virtual engine::Texture* texture() { return nullptr; }
    virtual engine::Mesh* mesh() { return nullptr; }
    virtual engine::SceneObject* model() { return nullptr; }
    virtual std::shared_ptr<const std::string> byteArray() { return nullptr; }

    Asset& asset;  // owns the loader
    bool IsAsync = true;

protected:
    // These three build a result from a file's bytes, and throw `engine::DataError` when they are
    // damaged. No half-read scene is left then, but a region is: what was not read of it is empty.
    void DecodeScene(std::string_view bytes, bool loadFromAssetBund = false);
    void DecodeRegion(std::string_view bytes);
    void DecodeTerrain(std::string_view bytes);
    /// Forgets the results without destroying them.
    void DropResults();

    std::shared_ptr<Region> region_;
    engine::Handle<GameScene> scene_;
    engine::Handle<LODTerrain> terrain_;
    engine::Handle<engine::Texture> texture_;
    engine::Handle<engine::SceneObject> model_;
    engine::Handle<engine::Bundle> assetBundle_;
    std::shared_ptr<const std::string> byteArray_;
};

}  // namespace game
