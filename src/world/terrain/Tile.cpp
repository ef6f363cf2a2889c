#include "world/terrain/Tile.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <utility>

#include "core/config/GameLayer.h"
#include "core/frame/GameStateMgr.h"
#include "engine/physics/MeshCollider.h"
#include "engine/scene/SceneObject.h"
#include "render/environment/Water.h"
#include "world/assets/AssetLibrary.h"
#include "world/assets/BinaryReader.h"
#include "world/map/GameMapManager.h"
#include "world/scene/Distance.h"
#include "world/scene/GameScene.h"
#include "world/scene/Region.h"
#include "world/scene/WaterData.h"
#include "world/terrain/LODTerrain.h"
#include "world/terrain/LODTerrainData.h"
#include "world/terrain/TileWalkableData.h"
#include "world/units/GameObjectUnit.h"
#include "world/units/UnitType.h"

namespace game {

using engine::Handle;
using engine::Vector3;

namespace {

constexpr std::int32_t kShortGridTag = 10001;
constexpr std::int32_t kBlockGridTag = 10002;
constexpr std::int32_t kWalkBlockTag = 55557;
constexpr std::int32_t kWaterTag = 10011;
constexpr std::int32_t kLightmapScaleTag = 10007;

constexpr int kLoadingBudgetFactor = 10;

struct Neighbor {
    int dirX;
    int dirY;
    Handle<Tile> Tile::*tile;
    Handle<LODTerrain> LODTerrain::*terrain;
};
constexpr Neighbor kNeighbors[] = {{-1, 0, &Tile::left, &LODTerrain::left},
                                   {1, 0, &Tile::right, &LODTerrain::right},
                                   {0, 1, &Tile::top, &LODTerrain::top},
                                   {0, -1, &Tile::bot, &LODTerrain::bot},
                                   {-1, 1, &Tile::top_left, &LODTerrain::top_left},
                                   {1, 1, &Tile::top_right, &LODTerrain::top_right},
                                   {-1, -1, &Tile::bot_left, &LODTerrain::bot_left},
                                   {1, -1, &Tile::bot_right, &LODTerrain::bot_right}};

/// Lights are in the lightmaps, and combined units in the model of the unit that stands for them.
bool IsDroppedInPlay(const GameObjectUnit& unit) {
    return GameScene::isPlaying && !GameScene::SampleMode &&
           (unit.combineParentUnitID >= 0 || unit.type == UnitType::UnitType_Light);
}

void DestroyOwner(const engine::Component& component) {
    if (GameScene::isPlaying) {
        engine::Destroy(&component.Owner());
    } else {
        engine::DestroyNow(&component.Owner());
    }
}

}  // namespace

Tile::Tile(Region& owner) : region(&owner), scene(owner.scene), config_(scene->terrainConfig()) {}

Tile::~Tile() = default;

std::unique_ptr<Tile> Tile::Create(Region& region, int tileX, int tileY) {
    auto tile = std::make_unique<Tile>(region);
    tile->Place(tileX, tileY, /*halfHeight=*/30000);
    return tile;
}

void Tile::Place(int x, int y, float halfHeight) {
    const auto size = static_cast<float>(config_->tileSize);
    tileX = x;
    tileY = y;
    key = GameScene::GetKey(region->regionX, region->regionY, x, y);
    path = fmt::format("Scenes/{}/{}_{}/{}_{}", scene->sceneID, region->regionX, region->regionY, x,
                       y);
    position = {region->actualX + size * static_cast<float>(x), config_->defaultTerrainHeight,
                region->actualY + size * static_cast<float>(y)};
    bounds = {{position.x, 0, position.z}, {size / 2, halfHeight, size / 2}};
    far = config_->tileCullingDistance;
}

void Tile::Read(BinaryReader& reader) {
    const int x = reader.ReadInt32();
    Place(x, reader.ReadInt32(), /*halfHeight=*/300000);
    reader.Skip(3 * sizeof(float));
    SkipGrids(reader);
    if (reader.ReadTag(kWalkBlockTag)) {
        mTileWalkableData = std::make_unique<TileWalkableData>(key, position, config_);
        mTileWalkableData->ReadFloorInfo(reader);
        mTileWalkableData->ReadWalkMarker(reader);
        mTileWalkableData->ReadFloorHeight(reader);
        mTileWalkableData->ReadSpaceHeight(reader);
    }
    ReadUnits(reader);
    // The last record of a file may end with nothing but the lightmap's flag.
    if (reader.Left() >= sizeof(kWaterTag) && reader.ReadTag(kWaterTag) &&
        reader.ReadInt32() == 1) {
        waterData = std::make_shared<WaterData>();
        waterData->Read(reader);
    }
    if (reader.ReadBoolean()) {
        lightmap_.lightmapIndex = reader.ReadInt32();
        if (reader.ReadTag(kLightmapScaleTag)) lightmap_.scale = reader.ReadSingle();
        lightmap_.lightmapTilingOffset = reader.ReadVector4();
    }
}

void Tile::SkipGrids(BinaryReader& reader) const {
    const bool hasHeights = reader.ReadBoolean();
    bool isShort = reader.ReadTag(kShortGridTag);
    if (reader.ReadTag(kBlockGridTag)) isShort = true;
    const auto side = static_cast<std::size_t>(config_->heightmapResolution + (isShort ? 0 : 1));
    if (hasHeights) reader.Skip(side * side * sizeof(float));
    if (reader.ReadTag(kBlockGridTag)) reader.Skip(side * side * sizeof(std::int32_t));
}

void Tile::ReadUnits(BinaryReader& reader) {
    for (std::size_t count = reader.ReadCount(1); count > 0; --count) {
        if (reader.ReadString() != "GameObject") return;
        const int id = reader.ReadInt32();
        const auto known = scene->curSceneUnitsMap.find(id);
        GameObjectUnit& unit =
            known != scene->curSceneUnitsMap.end() ? *known->second : scene->CreateEmptyUnit(id);
        unit.scene = scene;
        unit.Read(reader, id);
        if (IsDroppedInPlay(unit)) {
            unit.Destroy();
            scene->RemoveEmptyUnit(unit);
        } else {
            unit.AddTile(*this);
            scene->curSceneUnitsMap.try_emplace(id, &unit);
        }
    }
}

void Tile::AddUnit(GameObjectUnit& unit) {
    if (!ContainUnit(unit)) units.emplace_back(&unit);
}

void Tile::RemoveUnit(const GameObjectUnit& unit) {
    std::erase_if(units, [&](const auto& each) { return each->createID == unit.createID; });
}

GameObjectUnit* Tile::FindUnit(int createID) const {
    const auto found =
        std::ranges::find_if(units, [&](const auto& unit) { return unit->createID == createID; });
    return found != units.end() ? found->get() : nullptr;
}

bool Tile::ContainUnit(const GameObjectUnit& unit) const {
    return FindUnit(unit.createID) != nullptr;
}

void Tile::UpdateViewRange() {
    far = config_->tileCullingDistance;
    for (const auto& unit : units) unit->UpdateViewRange();
}

void Tile::Update(Vector3 eyePos) {
    if (terrain && terrain->enableLOD) {
        CheckNeighborTile();
        CheckNeighborTerrain();
        UpdateTerrainLOD();
    }
    if (!GameScene::isPlaying && water) water->ForcedUpdate();
    // It pauses for one call after each round through the units.
    if (tick % 2 != 0 || OfferUnits(eyePos)) ++tick;
}

bool Tile::OfferUnits(Vector3 eyePos) {
    const bool isLoading = GameStateMgr::getState() == GameState::Loading;
    int budget = maxComputeCount * (isLoading ? kLoadingBudgetFactor : 1);
    for (; nextUnit_ < units.size(); ++nextUnit_) {
        if (budget-- < 1) return false;
        GameObjectUnit& unit = *units[nextUnit_];
        if (unit.active || unit.destroyed || !unit.IsShownOnItsOwn()) continue;
        unit.viewDistance = FlatDistanceSquared(unit.center, eyePos);
        if (!config_->enableCulling || unit.viewDistance < Squared(unit.near)) scene->AddUnit(unit);
    }
    nextUnit_ = 0;
    return true;
}

void Tile::CheckNeighborTile() {
    for (const Neighbor& side : kNeighbors) {
        if (!(this->*side.tile)) {
            this->*side.tile = scene->GetNeighborTile(*this, side.dirX, side.dirY);
        }
    }
}

void Tile::CheckNeighborTerrain() {
    if (!terrain) return;
    for (const Neighbor& side : kNeighbors) {
        Handle<LODTerrain>& link = (*terrain).*side.terrain;
        if (const Tile* neighbor = (this->*side.tile).get(); neighbor != nullptr && !link) {
            link = neighbor->terrain;
        }
    }
}

void Tile::UpdateTerrainLOD() {
    if (!terrain) return;
    const auto& ranges = config_->terrainLODConfig.lodDistanceRanges;
    const auto level =
        std::ranges::find_if(ranges, [&](float range) { return viewDistance <= Squared(range); });
    terrain->lodLevel = static_cast<int>(level - ranges.begin());
}

bool Tile::IsLeftOutOfLightmaps() const {
    if (scene->lightmapCount == 0) return false;
    constexpr float kTolerance = 0.01f;
    const engine::Vector4& place = lightmap_.lightmapTilingOffset;
    return lightmap_.lightmapIndex == -1 || lightmap_.lightmapIndex == 255 ||
           (std::abs(place.x - 1) < kTolerance && std::abs(place.y - 1) < kTolerance &&
            place.z < kTolerance && place.w < kTolerance);
}

void Tile::Visible() {
    if (std::exchange(visible, true) || IsLeftOutOfLightmaps()) return;
    if (waterData && !water) {
        water = &Water::CreateWaterGameObject(waterData);
        water->Owner().SetName("water" + key);
        water->GetTransform().SetPosition({position.x, waterData->height, position.z});
    }
    if (water) water->Owner().SetActive(true);
    if (terrain) {
        terrain->Owner().SetActive(config_->enableTerrain);
    } else if (config_->enableTerrain) {
        RequestTerrain();
    }
}

void Tile::RequestTerrain() {
    const auto asset = AssetLibrary::Load("ResFile/" + path + "_terrainData", AssetType::Terrain,
                                          scene->StreamLoadType());
    if (!asset->loaded()) {
        asset->loadedListener = Asset::LoadedListener::To<&Tile::OnTerrainLoadCompate>(this);
    }
    if (asset->loaded() || !GameScene::isPlaying) OnTerrainLoadCompate(*asset);
}

void Tile::OnTerrainLoadCompate(Asset& asset) {
    LODTerrain* loaded = asset.loaded() ? asset.terrain() : nullptr;
    if (loaded == nullptr && GameScene::isPlaying) return;
    if (terrain && terrain.get() != loaded) DestroyOwner(*terrain);
    // An author's new tile has no file yet: its ground comes from the scene's heightmap.
    terrain = loaded != nullptr
                  ? loaded
                  : &LODTerrain::CreateTerrainGameObject(std::make_shared<LODTerrainData>());

    engine::SceneObject& object = terrain->Owner();
    object.SetName(key);
    object.GetTransform().SetPosition({position.x, 0, position.z});
    object.SetLayer(GameLayer::Layer_Ground);
    object.SetActive(visible);  // the tile may have left while its file was on the way
    if (loaded == nullptr) {
        terrain->Init();
    } else {
        if (lightmap_.lightmapIndex >= 0) {
            terrain->terrainRenderer->lightmapIndex = lightmap_.lightmapIndex;
            terrain->terrainRenderer->lightmapScaleOffset = lightmap_.lightmapTilingOffset;
        }
        terrain->splatsMapPath = path + "Splats";
        if (!GameScene::isPlaying) terrain->BuildMaterial();
        if (GameMapManager::specifiedView) terrain->ShowNow();
    }
    if (!GameScene::isPlaying) object.GetOrAdd<engine::MeshCollider>().SetMesh(terrain->mesh.get());
}

void Tile::Invisible() {
    if (!std::exchange(visible, false)) return;
    if (terrain) {
        terrain->CancelBake();
        terrain->Owner().SetActive(false);
    }
    if (water) water->Owner().SetActive(false);
}

void Tile::Destroy() {
    if (waterData) std::exchange(waterData, nullptr)->Release();
    if (LODTerrain* ground = std::exchange(terrain, nullptr).get()) {
        ground->Destroy();
        DestroyOwner(*ground);
    }
    if (Water* surface = std::exchange(water, nullptr).get()) {
        surface->Destroy();
        DestroyOwner(*surface);
    }
    engine::Destroy(gridDataGO.get());
    units.clear();
    region = nullptr;
    scene = nullptr;
    for (const Neighbor& side : kNeighbors) this->*side.tile = nullptr;
    heights = {};
    grids = {};
}

void Tile::RemoveWater() {
    if (water) {
        DestroyOwner(*std::exchange(water, nullptr));
        waterData = nullptr;
    }
    if (terrain) {
        terrain->hasWater = false;
        terrain->BuildMaterial();
    }
}

engine::Vector2 Tile::InCells(Vector3 worldPosition) const {
    const auto size = static_cast<float>(config_->tileSize);
    const engine::Vector2 local(worldPosition.x - position.x, worldPosition.z - position.z);
    return (local + size / 2) / (size / static_cast<float>(config_->heightmapResolution));
}

float Tile::SampleHeight(Vector3 worldPosition, float) const {
    const engine::Vector2 at = InCells(worldPosition);
    return heights.ValueOr(engine::ToInt(std::floor(at.x)), engine::ToInt(std::floor(at.y)),
                           config_->defaultTerrainHeight);
}

float Tile::SampleHeightInterpolation(Vector3 worldPosition) const {
    const engine::Vector2 at = InCells(worldPosition);
    const int last = config_->heightmapResolution - 1;
    const int i = std::max(0, engine::ToInt(std::floor(at.x)));
    const int j = std::max(0, engine::ToInt(std::floor(at.y)));
    const int nextI = i < last ? i + 1 : i;
    const int nextJ = j < last ? j + 1 : j;
    if (!heights.Contains(nextI, nextJ)) return config_->defaultTerrainHeight;
    const float tx = std::fmod(at.x, 1.0f);
    const float tz = std::fmod(at.y, 1.0f);
    return (1 - tz) * ((1 - tx) * heights(i, j) + tx * heights(nextI, j)) +
           tz * ((1 - tx) * heights(i, nextJ) + tx * heights(nextI, nextJ));
}

}  // namespace game
