#pragma once

#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "world/assets/Asset.h"
#include "world/assets/AssetLibraryBundle.h"

namespace game {

/// Where the streamed scene gets its files, textures and models. Assets are cached by path until
/// the scene is unloaded.
class AssetLibrary {
public:
    /// Bundle files by a key that is part of the paths of their assets; the first that fits wins.
    using DependsMap = std::vector<std::pair<std::string, std::vector<std::string>>>;

    /// Returns the cached asset of that path as it is, without attaching `fun`; or a new one that
    /// has begun to load. Never null.
    static std::shared_ptr<Asset> Load(const std::string& path, AssetType type, LoadType loadType,
                                       Asset::LoadedListener fun = nullptr);
    /// The texture if it is there at once, else null. The empty path loads nothing.
    static engine::Texture* LoadTexture(const std::string& path, LoadType loadType);

    /// A path that is taken keeps its asset.
    static void AddAsset(const std::string& path, std::shared_ptr<Asset> asset);
    // These two do not release the asset.
    static void RemoveAsset(const std::string& path);
    static void RemoveAsset(const Asset* asset);
    static void RemoveAllAsset() { getBundle().Reset(); }
    /// The same at the end of a scene, when nothing shows its textures any more: they are unloaded.
    static void UnloadAll();
    static AssetLibraryBundle& getBundle() { return AssetLibraryBundle::getInstance(); }

    // The bundles of `LoadType::Type_AssetBundle`.

    /// Null when no entry fits. The first call scans "Scenes" below the two roots.
    static const std::vector<std::string>* FindDepends(const std::string& key);
    /// Adds the bundles of a folder under their base names, unless those are taken.
    static void AddDepends(const std::string& sceneDicPath);
    /// Throws when there is such an entry already.
    static void InsertTerrainDepends(const std::string& fileName);
    static void InsertSceneDepends(int sceneID, const std::string& fileName);
    static void InsertDepends(DependsMap data) { dependsMap_ = std::move(data); }

    static inline std::string downloadPath;
    static inline std::string streamAssetsPath;

private:
    /// False when the key is taken.
    static bool TryAddDepends(std::string key, const std::string& fileName);

    static inline std::optional<DependsMap> dependsMap_;
};

}  // namespace game
