/*
 * Serves scenes, regions, terrains and textures straight from a file on disk. Load reads nothing
 * and just calls the listeners. A getter reads the whole file when its own result is still
 * missing, then keeps that result in the inherited field for later calls.
 */
#include "world/assets/AppDataLoader.h"

#include <utility>

#include "core/util/QFileUtils.h"
#include "engine/base/ByteReader.h"
#include "engine/draw/assets/Texture.h"
#include "world/assets/Asset.h"
#include "world/scene/GameScene.h"
#include "world/terrain/LODTerrain.h"

namespace game {

void AppDataLoader::Load() { asset.NotifyLoaded(); }

engine::SharedBytes AppDataLoader::ReadFile() const {
    auto bytes = QFileUtils::ReadBinary(asset.assetPath);
    if (!bytes) throw engine::DataError("there is no file " + asset.assetPath);
    return std::move(*bytes);
}

GameScene* AppDataLoader::scene() {
    const auto self = asset.shared_from_this();  // a scene that fails empties the library
    if (!scene_) DecodeScene(ReadFile().View());
    return scene_.get();
}

std::shared_ptr<Region> AppDataLoader::region() {
    // Damaged data throws on the first call; region_ is set before reading starts, so the next
    // call returns what was read by then.
    if (!region_) DecodeRegion(ReadFile().View());
    return region_;
}

LODTerrain* AppDataLoader::terrain() {
    if (!terrain_) DecodeTerrain(ReadFile().View());
    return terrain_.get();
}

engine::Texture* AppDataLoader::texture() {
    if (!texture_) texture_ = engine::Texture::FromImage(asset.assetPath, ReadFile());
    return texture_.get();
}

}  // namespace game
