#include "world/scene/Region.h"

#include <algorithm>
#include <cmath>
#include <exception>
#include <utility>

#include "core/frame/GameStateMgr.h"
#include "core/util/Debuger.h"
#include "world/assets/BinaryReader.h"
#include "world/scene/Distance.h"
#include "world/scene/GameScene.h"
#include "world/terrain/Tile.h"

namespace game {

namespace {

constexpr std::int32_t kSceneIdTag = 10013;

}  // namespace

Region::Region() = default;

Region::~Region() = default;

std::shared_ptr<Region> Region::Create(GameScene& scene, int regionX, int regionY) {
    auto region = std::make_shared<Region>();
    region->Place(scene, regionX, regionY);
    region->FillEmptySlots();
    return region;
}

void Region::Place(GameScene& owner, int x, int y) {
    const TerrainConfig& config = *owner.terrainConfig();
    scene = &owner;
    regionX = x;
    regionY = y;
    actualX = static_cast<float>(x) * static_cast<float>(config.regionSize);
    actualY = static_cast<float>(y) * static_cast<float>(config.regionSize);
    postion = {actualX, 0, actualY};
    tilesPerSide_ = config.tileCountPerSide;
    tiles.clear();
    tiles.resize(static_cast<std::size_t>(config.tileCountPerRegion));
}

Region& Region::Read(std::string_view bytes) {
    if (!GameScene::mainScene) throw engine::DataError("there is no scene for the region");
    BinaryReader reader(bytes);
    if (reader.ReadTag(kSceneIdTag)) reader.ReadInt32();
    const int x = reader.ReadInt32();
    const int y = reader.ReadInt32();
    lightmapCount = reader.ReadInt32();
    Place(*GameScene::mainScene, x, y);
    try {
        ReadTiles(reader);
    } catch (const std::exception&) {
        FillEmptySlots();
        throw;
    }
    FillEmptySlots();
    return *this;
}

void Region::ReadTiles(BinaryReader& reader) {
    const int half = tilesPerSide_ / 2;
    const auto isInside = [&](int index) { return index >= -half && index < tilesPerSide_ - half; };
    for (std::size_t count = 0; count < tiles.size() && !reader.AtEnd(); ++count) {
        if (reader.ReadString() != "Tile") return;
        auto tile = std::make_unique<Tile>(*this);
        tile->Read(reader);
        if (!isInside(tile->tileX) || !isInside(tile->tileY)) {
            throw engine::DataError("tile " + tile->key + " lies outside its region");
        }
        const std::size_t slot = SlotOf(tile->tileX + half, tile->tileY + half);
        tiles[slot] = std::move(tile);
    }
}

void Region::FillEmptySlots() {
    const int half = tilesPerSide_ / 2;
    for (int row = 0; row < tilesPerSide_; ++row) {
        for (int column = 0; column < tilesPerSide_; ++column) {
            auto& tile = tiles[SlotOf(column, row)];
            if (!tile) tile = Tile::Create(*this, column - half, row - half);
        }
    }
}

Tile* Region::GetTile(engine::Vector3 worldPosition) const {
    if (!scene) return nullptr;
    const TerrainConfig& config = *scene->terrainConfig();
    const auto index = [&](float offset) {
        const float local = offset + static_cast<float>(config.regionSize) * 0.5f;
        return std::min(engine::ToInt(std::floor(local / static_cast<float>(config.tileSize))),
                        tilesPerSide_ - 1);
    };
    return GetTile(index(worldPosition.x - actualX), index(worldPosition.z - actualY));
}

Tile* Region::GetTile(int tileX, int tileY) const {
    if (tileX < 0 || tileX >= tilesPerSide_ || tileY < 0 || tileY >= tilesPerSide_) return nullptr;
    return tiles[SlotOf(tileX, tileY)].get();
}

GameObjectUnit* Region::FindUint(int createID) const {
    for (const auto& tile : tiles) {
        if (GameObjectUnit* unit = tile->FindUnit(createID)) return unit;
    }
    return nullptr;
}

void Region::UpdateViewRange() {
    for (const auto& tile : tiles) tile->UpdateViewRange();
}

void Region::Update(engine::Vector3 eyePos) {
    try {
        const bool takesAll = GameStateMgr::getState() == GameState::Loading ||
                              !scene->terrainConfig()->enableCulling;
        for (const auto& tile : tiles) {
            if (tile->visible || scene->ContainTile(tile.get())) continue;
            tile->viewDistance = FlatDistanceSquared(eyePos, tile->position);
            if (takesAll || tile->viewDistance < Squared(tile->far)) scene->AddTile(*tile);
        }
    } catch (const std::exception& failure) {
        Debuger::LogError(std::string("Update Region") + failure.what());
        throw;
    }
}

void Region::Destroy() {
    for (auto& tile : std::exchange(tiles, {})) {
        if (scene) scene->RemoveTile(*tile, /*destroy=*/false);
        tile->Destroy();
        engine::DeleteLater(std::move(tile));
    }
    tilesPerSide_ = 0;
    scene = nullptr;
}

}  // namespace game
