#pragma once

#include <memory>
#include <string>

#include "engine/base/Delegate.h"
#include "world/assets/AssetType.h"
#include "world/assets/LoaderBase.h"

namespace game {

/// One thing that was asked of the `AssetLibrary`. It may count as loaded and still have no result,
/// as when its path leads nowhere.
class Asset final : public std::enable_shared_from_this<Asset> {
public:
    using LoadedListener = engine::Delegate<void(Asset&)>;

    /// Owned by a shared pointer.
    Asset(std::string path, AssetType assetType, LoadType loadType);

    void Load() { loader->Load(); }
    /// Forgets the listeners and the results; it neither destroys objects nor unloads the game's
    /// bundles.
    void Release();

    /// Calls back once the asset is loaded, at once if it is. Unlike `loadedListener` it serves any
    /// number of callers.
    void WhenLoaded(const LoadedListener& listener);
    /// For the loader: calls the listeners.
    void NotifyLoaded();

    bool loaded() const { return loader->loaded(); }
    engine::SceneObject* gameObject() { return loader->gameObject(); }
    engine::Texture* texture2D() { return loader->texture(); }
    std::shared_ptr<Region> region() { return loader->region(); }
    GameScene* scene() { return loader->scene(); }
    LODTerrain* terrain() { return loader->terrain(); }
    engine::Bundle* assetBundle() { return loader->assetBundle(); }
    engine::Mesh* mesh() { return loader->mesh(); }
    engine::SceneObject* model() { return loader->model(); }
    std::shared_ptr<const std::string> bytes() { return loader->byteArray(); }

    const std::string assetPath;
    const AssetType type;
    LoadedListener loadedListener;
    /// For a load type without a loader, a plain `LoaderBase` that never loads.
    const std::unique_ptr<LoaderBase> loader;

private:
    engine::Multicast<void(Asset&)> waiting_;
};

}  // namespace game
