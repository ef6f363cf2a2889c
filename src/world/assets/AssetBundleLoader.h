#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "world/assets/LoaderBase.h"

namespace game {

/// Loads from a scene's own bundles, which `AssetLibrary::FindDepends` names. The first of them
/// holds the asset; all results are null until it is there. A damaged file throws
/// `engine::DataError`.
class AssetBundleLoader final : public LoaderBase {
public:
    using LoaderBase::LoaderBase;

    bool loaded() const override;
    void Load() override;

    GameScene* scene() override;
    std::shared_ptr<Region> region() override;
    LODTerrain* terrain() override;
    engine::Texture* texture() override;
    std::shared_ptr<const std::string> byteArray() override;

    void dependLoaded(Asset& dependency);
    void CheckLoadedComplate();
    /// What a texture's path says about its file: 1 terrain data, 2 splat map, 3 terrain layer,
    /// 4 lightmap, 0 nothing.
    static int GetResType(std::string_view strFilePath);

private:
    engine::Object* LoadFromMainBundle(const std::string& name) const;
    /// The bytes of the asset's own file.
    std::optional<std::string_view> File() const;

    std::vector<std::shared_ptr<Asset>> dependencies_;
    std::size_t loadedCount_ = 0;
};

}  // namespace game
