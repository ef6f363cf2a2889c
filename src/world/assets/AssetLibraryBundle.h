#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace game {

class Asset;

/// The cache of the `AssetLibrary`: assets by path, and in the order in which they came.
class AssetLibraryBundle {
public:
    /// There is one, whatever the key.
    static AssetLibraryBundle& getInstance(std::string_view key = {});

    /// Null when there is none.
    std::shared_ptr<Asset> GetAsset(const std::string& path) const;
    void AddAsset(std::shared_ptr<Asset> asset);
    /// Does not release it.
    void RemoveAsset(const Asset& asset);
    void RemoveAllAssets() { Reset(); }
    /// Releases and removes all, in order.
    void Reset();

    int count() const { return static_cast<int>(assets_.size()); }
    const std::vector<std::shared_ptr<Asset>>& assets() const { return assets_; }

private:
    std::unordered_map<std::string, std::shared_ptr<Asset>> byPath_;
    std::vector<std::shared_ptr<Asset>> assets_;
};

}  // namespace game
