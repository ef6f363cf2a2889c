// The scene file. Most of it is optional sections, each introduced by its tag.
#include "world/scene/GameScene.h"

#include <glm/gtc/quaternion.hpp>
#include <utility>

#include "engine/draw/assets/Texture.h"
#include "world/assets/AssetLibrary.h"
#include "world/assets/BinaryReader.h"
#include "world/path/MapPath.h"
#include "world/terrain/Splat.h"
#include "world/terrain/TerrainData.h"
#include "world/terrain/TerrainWalkableData.h"

namespace game {

namespace {

enum Tag : std::int32_t {
    Version = 999999,
    GridCount = 60001,
    CameraRotation = 10031,
    ShareIds = 33111,
    BumpCount = 60003,
    Fog = 10032,
    OldName = 10012,
    TerrainSwitch = 13001,
    Weather = 10041,
    AppendedWeather = 10042,
    Ambient = 660001,
    OldAmbientValue = 660002,
    ShadowKind = 500001,
    WaterLook = 10010,
    WaterHighlight = 10017,
    TerrainHighlight = 10019,
    PointLight = 10021,
    NpcLight = 10025,
    PointLightColor = 10051,
    ImageEffects = 10052,
    RealtimeLight = 10053,
    RoleLight = 10022,
    PostEffects = 70000,
    Tints = 70001,
    SplatHead = 10017,
    TileRange = 60001,
    DynamicCulling = 10018,
    CullingAngle = 10023,
    AngleLod = 10024,
    OldPathGrid = 10003,
    PreloadAssets = 20003,
    PreloadTextures = 20004,
    OldLightmapValue = 10008,
    OldGridA = 20011,
    OldGridB = 20005,
    PathGrid = 10005,
    WalkGrid = 55555
};

// Far beyond any real map. What a scene allocates grows with these, whatever the file's length.
constexpr int kMaxRegionSize = 1024;
constexpr int kMaxTilesPerSide = 16;
constexpr int kMaxGridResolution = 1024;
constexpr int kMaxLightmaps = 255;
constexpr int kMaxFloors = 32;
constexpr int kMaxFirstUnitId = 1 << 30;

/// The last sections may also be missing because the file ends.
bool ReadTrailingTag(BinaryReader& reader, Tag tag) {
    return !reader.AtEnd() && reader.ReadTag(tag);
}

void SkipGrid(BinaryReader& reader) {
    reader.Skip(4 * reader.CheckCount({reader.ReadInt32(), reader.ReadInt32()}, 4));
}

void ReadSizes(BinaryReader& reader, TerrainConfig& config) {
    config.regionSize = reader.ReadInt32();
    config.tileSize = reader.ReadInt32();
    if (reader.ReadTag(GridCount)) config.gridCountPerUnit = reader.ReadInt32();
    if (config.tileSize < 1 || config.regionSize < config.tileSize ||
        config.regionSize > kMaxRegionSize ||
        config.regionSize / config.tileSize > kMaxTilesPerSide || config.gridCountPerUnit < 1 ||
        config.gridCountPerUnit > kMaxGridResolution / config.tileSize) {
        throw engine::DataError("the sizes of regions, tiles and cells are out of range");
    }
    config.gridResolution = config.gridCountPerUnit * config.tileSize;
    config.heightmapResolution = config.gridResolution;
    config.sceneHeightmapResolution = config.gridResolution * 15;
    config.gridSize =
        static_cast<float>(config.tileSize) / static_cast<float>(config.gridResolution);
    config.sceneWidth = config.sceneHeight = config.regionSize * 3;
    config.tileCountPerSide = config.regionSize / config.tileSize;
    config.tileCountPerRegion = config.tileCountPerSide * config.tileCountPerSide;

    config.defaultTerrainHeight = reader.ReadSingle();
    config.maxTerrainHeight = reader.ReadSingle();
}

void ReadCamera(BinaryReader& reader, TerrainConfig& config) {
    config.cameraLookAt = reader.ReadVector3();
    config.cameraDistance = reader.ReadSingle();
    if (!reader.ReadTag(CameraRotation)) return;
    config.cameraRotationX = reader.ReadSingle();
    config.cameraRotationY = reader.ReadSingle();
    config.cameraRotationZ = reader.ReadSingle();
}

void ReadAtmosphere(BinaryReader& reader, TerrainConfig& config) {
    if (reader.ReadTag(BumpCount)) config.bumpCount = reader.ReadInt32();
    if (reader.ReadTag(Fog)) {
        config.fog = reader.ReadBoolean();
        config.fogMode = reader.ReadInt32();
        config.fogColor = reader.ReadRgb();
        config.fogDensity = reader.ReadSingle();
        config.fogStartDistance = reader.ReadSingle();
        config.fogEndDistance = reader.ReadSingle();
    }
    if (reader.ReadTag(OldName) && reader.ReadInt32() == 1) reader.ReadString();
    if (reader.ReadTag(TerrainSwitch)) config.enableTerrain = reader.ReadBoolean();
    if (reader.ReadTag(Weather)) config.weather = reader.ReadInt32();
    if (reader.ReadTag(AppendedWeather)) {
        config.appendWeather = reader.ReadInt32();
        config.appendWeatherAgonyTint = reader.ReadSingle();
        config.appendWeatherLifeTime = reader.ReadSingle();
        config.appendWeatherMinTime = reader.ReadSingle();
        config.appendWeatherMaxTime = reader.ReadSingle();
        config.appendWeatherAudioId = reader.ReadString();
    }
}

void ReadAmbientLight(BinaryReader& reader, TerrainConfig& config) {
    config.ambient = reader.ReadTag(Ambient);
    if (config.ambient) config.ambientMode = reader.ReadInt32();
    config.ambientLight = reader.ReadRgba();
    if (config.ambient) {
        config.ambientSkyColor = reader.ReadRgba();
        config.ambientEquatorColor = reader.ReadRgba();
        config.ambientGroundColor = reader.ReadRgba();
        config.ambientIntensity = reader.ReadSingle();
    }
    if (reader.ReadTag(OldAmbientValue)) reader.ReadInt32();
}

void ReadSun(BinaryReader& reader, TerrainConfig& config) {
    if (GameScene::isPlaying) {
        config.sunlightColor = reader.ReadRgba();
        config.sunlightRotation = reader.ReadRotation();
        config.sunlightIntensity = reader.ReadSingle();
        config.sunlightRotationVector3 = config.sunlightRotation * engine::kForward;
    }
    if (reader.ReadTag(ShadowKind)) reader.ReadInt32();  // they are always soft
    config.shadowStrength = reader.ReadSingle();
    config.shadowBias = reader.ReadSingle();
    config.shadowSoftness = reader.ReadSingle();
    config.shadowSoftnessFade = reader.ReadSingle();
}

void ReadWater(BinaryReader& reader, TerrainConfig& config) {
    if (reader.ReadTag(WaterLook)) {
        config.waveScale = reader.ReadSingle();
        config.waveSpeed = reader.ReadVector4();
        config.horizonColor = reader.ReadRgba();
        config.defaultWaterHeight = reader.ReadSingle();
        config.waterVisibleDepth = reader.ReadSingle();
        config.waterDiffValue = reader.ReadSingle();
        config.colorControl = AssetLibrary::LoadTexture(reader.ReadString(), LoadType::Type_Auto);
        config.waterBumpMap = AssetLibrary::LoadTexture(reader.ReadString(), LoadType::Type_Auto);
    }
    if (reader.ReadTag(WaterHighlight)) {
        config.waterSpecRange = reader.ReadSingle();
        config.waterSpecStrength = reader.ReadSingle();
        config.sunLightDir = reader.ReadVector4();
    }
}

void ReadLocalLights(BinaryReader& reader, TerrainConfig& config) {
    reader.Skip(12 * sizeof(float));
    if (reader.ReadTag(TerrainHighlight)) {
        config.terrainShininess = reader.ReadSingle();
        config.terrainGloss = reader.ReadSingle();
    }
    if (reader.ReadTag(PointLight)) {
        config.pointLightRangeMax = reader.ReadSingle();
        config.pointLightRangeMin = reader.ReadSingle();
        config.pointLightIntensity = reader.ReadSingle();
    }
    if (reader.ReadTag(NpcLight)) {
        config.npcLightIntensity = reader.ReadSingle();
        config.npcLightColor = reader.ReadRgb();
        config.npcLightPostion = reader.ReadVector3();
        config.npcLightRotation = reader.ReadRotation();
        config.npcLightAmbientIntensity = reader.ReadSingle();
        config.npcLightAmbientColor = reader.ReadRgb();
    }
    if (reader.ReadTag(PointLightColor)) {
        reader.ReadBoolean();
        config.enablePointLight = false;
        config.pointLightColor = reader.ReadRgb();
    }
}

void ReadBaseSplat(BinaryReader& reader, Splat& splat) {
    const bool hasHead = reader.ReadTag(SplatHead);
    splat.key = reader.ReadString();
    if (hasHead && splat.key.find("Terrain") == std::string::npos) {
        // That was the name of an older record, which the key follows.
        reader.Skip(7 * sizeof(float) + sizeof(std::int32_t));
        splat.key = reader.ReadString();
    }
    splat.tilingOffset = reader.ReadVector4();
}

void ReadCulling(BinaryReader& reader, TerrainConfig& config) {
    config.tileCullingDistance = reader.ReadSingle();
    if (reader.ReadTag(TileRange)) config.tileRange = reader.ReadInt32();
    config.unitCullingDistance = reader.ReadSingle();
    config.cullingBaseDistance = reader.ReadSingle();
    if (reader.ReadTag(DynamicCulling)) config.dynamiCullingDistance = reader.ReadSingle();
    if (reader.ReadTag(CullingAngle)) config.cullingAngleFactor = reader.ReadSingle();
    if (reader.ReadTag(AngleLod)) config.viewAngleLodFactor = reader.ReadSingle();
    if (config.cullingAngleFactor < 0.001f) config.cullingAngleFactor = 3;
    if (!GameScene::isPlaying) return;
    // The file's distances are the editor's.
    config.tileCullingDistance = 75;
    config.cullingBaseDistance = 20.5f;
    config.unitCullingDistance = 0.7f;
    config.dynamiCullingDistance = 16;
}

}  // namespace

GameScene& GameScene::Read(std::string_view bytes) {
    sceneLoadUnitTick = 0;
    terrainConfig_ = std::make_shared<TerrainConfig>();
    TerrainConfig& config = *terrainConfig_;
    BinaryReader reader(bytes);

    if (reader.ReadTag(Version)) reader.ReadInt64();
    sceneID = reader.ReadInt32();
    ReadSizes(reader, config);
    ReadCamera(reader, config);
    if (reader.ReadTag(ShareIds)) shareIds = reader.ReadArray<std::int32_t>();
    ClearUnusedShareIns();
    ReadAtmosphere(reader, config);
    ReadAmbientLight(reader, config);
    ReadSun(reader, config);
    ReadWater(reader, config);
    ReadLocalLights(reader, config);
    ReadEffects(reader);
    ReadBaseSplat(reader, *config.baseSplat);
    unitIdCount = reader.ReadInt32();
    if (unitIdCount > kMaxFirstUnitId) throw engine::DataError("no unit ids are left");
    ReadCulling(reader, config);
    if (reader.ReadTag(OldPathGrid)) SkipGrid(reader);
    ReadAssetLists(reader);
    ReadGrids(reader);

    terrainData = isPlaying ? nullptr
                            : std::make_unique<TerrainData>(
                                  config.sceneWidth, config.sceneHeight, config.spaltsmapLayers,
                                  config.maxTerrainHeight, config.defaultTerrainHeight);
    loadTerrainTextureComplate = readCompalte = true;
    mainScene = this;
    return *this;
}

void GameScene::ReadEffects(BinaryReader& reader) {
    TerrainConfig& config = *terrainConfig_;
    if (reader.ReadTag(ImageEffects)) reader.ReadBoolean();  // they are always allowed
    imageEffect = true;
    if (reader.ReadTag(RealtimeLight)) realtimeLight = reader.ReadBoolean();
    if (reader.ReadTag(RoleLight)) {
        config.rolePointLightPostion = reader.ReadVector3();
        config.rolePointLightColor = reader.ReadRgb();
        config.rolePointLightRange = reader.ReadSingle();
        config.rolePointLightIntensity = reader.ReadSingle();
    }
    peConfig.clear();
    if (reader.ReadTag(PostEffects)) {
        for (std::size_t left = reader.ReadCount(2); left > 0; --left) {
            std::string name = reader.ReadString();
            if (!peConfig.emplace(std::move(name), reader.ReadBoolean()).second) {
                throw engine::DataError("a post effect is listed twice");
            }
        }
    }
    if (reader.ReadTag(Tints)) {
        config.coolColor = reader.ReadRgba();
        config.warmColor = reader.ReadRgba();
    }
}

void GameScene::ReadAssetLists(BinaryReader& reader) {
    if (reader.ReadTag(PreloadAssets)) {
        for (std::size_t left = reader.ReadCount(5); left > 0; --left) {
            preloadUnitAssetTypeList.push_back(reader.ReadInt32());
            preloadUnitAssetPathList.push_back(reader.ReadString());
        }
    }
    if (reader.ReadTag(PreloadTextures)) {
        for (std::size_t left = reader.ReadCount(1); left > 0; --left) {
            preloadUnitAssetTypeList.push_back(static_cast<int>(AssetType::Texture2D));
            preloadUnitAssetPathList.push_back(reader.ReadString());
        }
    }
    lightmapCount = reader.ReadInt32();
    if (lightmapCount < 0 || lightmapCount > kMaxLightmaps) {
        throw engine::DataError("the number of lightmaps is out of range");
    }
    if (ReadTrailingTag(reader, OldLightmapValue)) reader.ReadInt32();
    for (int i = 0; i < lightmapCount; ++i) reader.ReadString();  // their paths follow from the id
}

void GameScene::ReadGrids(BinaryReader& reader) {
    const float gridSize = terrainConfig_->gridSize;
    if (ReadTrailingTag(reader, OldGridA)) SkipGrid(reader);
    if (ReadTrailingTag(reader, OldGridB)) SkipGrid(reader);

    std::shared_ptr<MapPath> path;
    if (ReadTrailingTag(reader, PathGrid)) {
        path = std::make_shared<MapPath>(gridSize, 0, 0);
        path->Read(reader);
    }
    if (ReadTrailingTag(reader, WalkGrid)) {
        const std::int32_t width = reader.ReadInt32();
        const std::int32_t height = reader.ReadInt32();
        const std::int32_t floors = reader.ReadInt32();
        if (floors > kMaxFloors) throw engine::DataError("the walk grid has too many floors");
        reader.CheckCount({floors, width, height}, 3 * sizeof(float));
        terrainWalkableData =
            std::make_shared<TerrainWalkableData>(gridSize, floors, width, height);
        terrainWalkableData->ReadWalkMarker(reader);
        terrainWalkableData->ReadFloorHeight(reader);
        terrainWalkableData->ReadSpaceHeight(reader);
        if (floors > 0) {
            // Not the path grid of an earlier scene, whose cells may have another size.
            if (!path) path = std::make_shared<MapPath>(gridSize, 0, 0);
            path->SetGrids(terrainWalkableData->GetWalkMarkersList().front());
        }
    }
    if (path) SetMapPath(std::move(path));
}

}  // namespace game
