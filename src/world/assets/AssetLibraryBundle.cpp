/*
 * Keeps the cached assets twice, by path for lookup and in a list for ordered release, and the two
 * must be changed together.
 */
#include "world/assets/AssetLibraryBundle.h"

#include <utility>

#include "world/assets/Asset.h"

namespace game {

AssetLibraryBundle& AssetLibraryBundle::getInstance(std::string_view) {
    static auto& instance = *new AssetLibraryBundle;  // no destructor after the engine has gone
    return instance;
}

std::shared_ptr<Asset> AssetLibraryBundle::GetAsset(const std::string& path) const {
    const auto found = byPath_.find(path);
    return found != byPath_.end() ? found->second : nullptr;
}

void AssetLibraryBundle::AddAsset(std::shared_ptr<Asset> asset) {
    byPath_[asset->assetPath] = asset;
    assets_.push_back(std::move(asset));
}

void AssetLibraryBundle::RemoveAsset(const Asset& asset) {
    // The local pointer keeps the asset alive until both entries are erased, even if the cache
    // held the last reference.
    const std::shared_ptr<Asset> known = GetAsset(asset.assetPath);
    if (known.get() != &asset) return;
    byPath_.erase(asset.assetPath);
    std::erase(assets_, known);
}

void AssetLibraryBundle::Reset() {
    byPath_.clear();
    // Both containers are empty before the first Release, so anything it sets off sees an empty
    // cache.
    for (const auto& asset : std::exchange(assets_, {})) asset->Release();
}

}  // namespace game
