/*
 * Hands out assets from a cache keyed by path and knows which bundle files serve which paths. Load
 * returns a cached asset, or makes, starts and stores a new one; UnloadAll unloads texture and
 * terrain bundles and empties the cache. Separately, an ordered table of path parts and files is
 * filled from the scene folders or by the Insert methods, and AssetBundleLoader searches it
 * through FindDepends.
 */
#include "world/assets/AssetLibrary.h"

#include <algorithm>
#include <filesystem>
#include <set>
#include <stdexcept>

#include "core/config/AppConst.h"
#include "engine/base/Text.h"
#include "resource/bundles/ResLoadDataManager.h"

namespace game {

namespace {

constexpr const char* kTerrainKey = "Textures/Terrain";

}  // namespace

std::shared_ptr<Asset> AssetLibrary::Load(const std::string& path, AssetType type,
                                          LoadType loadType, Asset::LoadedListener fun) {
    if (auto cached = getBundle().GetAsset(path)) return cached;
    auto asset = std::make_shared<Asset>(path, type, loadType);
    asset->loadedListener = std::move(fun);
    // Loading may finish inside this call, so a listener can run before the path is in the cache.
    asset->Load();
    AddAsset(path, asset);
    return asset;
}

engine::Texture* AssetLibrary::LoadTexture(const std::string& path, LoadType loadType) {
    return path.empty() ? nullptr : Load(path, AssetType::Texture2D, loadType)->texture2D();
}

void AssetLibrary::AddAsset(const std::string& path, std::shared_ptr<Asset> asset) {
    if (asset && !getBundle().GetAsset(path)) getBundle().AddAsset(std::move(asset));
}

void AssetLibrary::RemoveAsset(const std::string& path) {
    RemoveAsset(getBundle().GetAsset(path).get());
}

void AssetLibrary::RemoveAsset(const Asset* asset) {
    if (asset != nullptr) getBundle().RemoveAsset(*asset);
}

void AssetLibrary::UnloadAll() {
    // The bundle paths come from the cached assets, so this has to run before the cache is
    // emptied.
    for (const auto& asset : getBundle().assets()) {
        if (asset->type != AssetType::Texture2D && asset->type != AssetType::Terrain) continue;
        ResLoadDataManager::Instance().Unload(BundlePath::Of(asset->assetPath),
                                              /*unloadRelyRes=*/true);
    }
    RemoveAllAsset();
}

const std::vector<std::string>* AssetLibrary::FindDepends(const std::string& key) {
    // A table that an Insert method has already made is used as it stands, without a scan.
    if (!dependsMap_) {
        dependsMap_.emplace();
        // The download folder goes first, so its bundle wins when both roots offer the same key.
        for (const std::string& root : {downloadPath, streamAssetsPath}) {
            if (!root.empty()) AddDepends(root + "/Scenes/");
        }
    }
    for (const auto& [part, files] : *dependsMap_) {
        if (key.find(part) != std::string::npos) return &files;
    }
    return nullptr;
}

void AssetLibrary::AddDepends(const std::string& sceneDicPath) {
    std::set<std::filesystem::path> files;  // in an order that is the same on every machine
    // Given an error code, the iterator treats a folder that cannot be opened as empty instead of
    // throwing.
    std::error_code missing;
    for (const auto& entry : std::filesystem::directory_iterator(sceneDicPath, missing)) {
        if (entry.is_regular_file(missing)) files.insert(entry.path());
    }
    for (const auto& file : files) {
        const std::string name = file.filename().string();
        const std::size_t end = name.find(AppConst::ExtName);
        // An empty key would be found in every path and so hide all entries after it.
        if (end == std::string::npos || end == 0) continue;
        TryAddDepends(engine::Replaced(name.substr(0, end), "terrainTexture", kTerrainKey),
                      file.string());
    }
}

void AssetLibrary::InsertTerrainDepends(const std::string& fileName) {
    if (!TryAddDepends(kTerrainKey, fileName)) {
        throw std::invalid_argument("the terrain textures have a bundle already");
    }
}

void AssetLibrary::InsertSceneDepends(int sceneID, const std::string& fileName) {
    TryAddDepends(std::to_string(sceneID), fileName);
}

bool AssetLibrary::TryAddDepends(std::string key, const std::string& fileName) {
    if (!dependsMap_) dependsMap_.emplace();
    if (std::ranges::any_of(*dependsMap_, [&](const auto& entry) { return entry.first == key; })) {
        return false;
    }
    dependsMap_->emplace_back(std::move(key), std::vector{fileName});
    return true;
}

}  // namespace game
