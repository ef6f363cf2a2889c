#pragma once

#include <array>
#include <memory>
#include <string>

#include "engine/base/Math.h"
#include "engine/base/Object.h"

namespace engine {
class Texture;
}

namespace game {

class Splat;

/// The terrain's levels of detail, the finest first.
struct TerrainLODConfig {
    std::array<float, 3> lodDistanceRanges{50, 110, 1e16f};  // where each level ends
    std::array<int, 3> lodSegments{16, 8, 4};                // quads along a tile's side
    std::array<int, 3> lodSteps{1, 2, 4};                    // stride through the full grid
    std::array<int, 3> lodPatchSize{17, 9, 5};               // vertices along a tile's side
};

/// The settings of one scene. `GameScene::Read` fills them from the scene file; everybody else only
/// reads. Lengths are world units.
struct TerrainConfig {
    TerrainConfig();

    // A scene is 3 x 3 regions, and a region a square of tiles.
    int regionSize = 160;
    int tileSize = 32;
    int gridCountPerUnit = 1;
    // Derived from those three.
    int sceneWidth = 480;
    int sceneHeight = 480;
    int sceneHeightmapResolution = 480;
    int tileCountPerSide = 0;
    int tileCountPerRegion = 0;
    int heightmapResolution = 32;  // height samples along a tile's side
    int gridResolution = 32;       // walk cells along a tile's side
    float gridSize = 1;            // of one walk cell

    // Terrain.
    bool enableTerrain = true;
    std::shared_ptr<Splat> baseSplat;  // never null
    int splatmapResolution = 32;
    int spaltsmapLayers = 4;
    int bumpCount = 0;
    float defaultTerrainHeight = 50;  // where no height is known
    float maxTerrainHeight = 200;     // white in a height texture
    float blockHeight = 1;            // a higher step is a wall
    float maxReachTerrainHeight = 200;
    TerrainLODConfig terrainLODConfig;
    engine::Color terrainSpecColor;
    float terrainShininess = 0.078125f;
    float terrainGloss = 1;

    // Culling. A static unit shows within
    // `unitCullingDistance` * its culling factor + `cullingBaseDistance`.
    bool enableCulling = true;
    float tileCullingDistance = 100;
    float unitCullingDistance = 30;
    float cullingBaseDistance = 10;
    float defautCullingFactor = 2;
    float dynamiCullingDistance = 15;
    float cullingAngleFactor = 3;
    float viewAngleLodFactor = 2;
    int tileRange = -1;               // above 0, the editor keeps so many tiles round the origin
    float collisionComputeRange = 3;  // moving units nearer to the eye block their cells

    // Where the camera starts.
    engine::Vector3 cameraLookAt{0};
    float cameraDistance = 0;
    float cameraRotationX = 0;
    float cameraRotationY = 0;
    float cameraRotationZ = 0;

    // Water. A tile's own record has the last word on its waves, colour and height.
    engine::Vector4 sunLightDir{-0.41f, 0.74f, 0.18f, 0};
    float waterSpecRange = 46.3f;
    float waterSpecStrength = 0.84f;
    float waterDiffRange = 0;
    float waterDiffStrength = 0;
    engine::Vector4 waveSpeed{2, 2, -2, -2};
    float waveScale = 0.02f;
    engine::Color horizonColor{0, 0, 0, 0};
    engine::Handle<engine::Texture> colorControl;
    engine::Handle<engine::Texture> waterBumpMap;
    int waterDepthmapResolution = 64;
    float defaultWaterHeight = 48;
    float waterVisibleDepth = 0.5f;
    float waterDiffValue = 0;
    float waterAlpha = 1;
    float reflDistort = 0.44f;
    float refrDistort = 0.2f;

    // Sun and shadows.
    engine::Color sunlightColor;
    engine::Vector3 sunlightPostion{0};
    engine::Quaternion sunlightRotation{0, 0, 0, 0};
    engine::Vector3 sunlightRotationVector3{0};  // the direction in which it shines
    float sunlightIntensity = 1;
    int shadows = 2;  // an `engine::LightShadows`
    float shadowStrength = 0.948f;
    float shadowBias = 0.1f;
    float shadowSoftness = 4;
    float shadowSoftnessFade = 1;

    // Ambient light. Without `ambient` only `ambientLight` counts.
    bool ambient = false;
    int ambientMode = 0;  // an `engine::AmbientMode`
    engine::Color ambientLight;
    engine::Color ambientSkyColor;
    engine::Color ambientEquatorColor;
    engine::Color ambientGroundColor;
    float ambientIntensity = 1;
    engine::Color coolColor;  // tints the dark parts
    engine::Color warmColor;  // and the bright ones

    // Point lights, the light that follows the player, and that of NPCs.
    bool enablePointLight = true;
    float pointLightRangeMin = 2;
    float pointLightRangeMax = 5.6f;
    float pointLightIntensity = 1;
    engine::Color pointLightColor;
    engine::Vector3 rolePointLightPostion{-100.12f, -12.86f, 270.2f};  // from the eye
    engine::Color rolePointLightColor;
    float rolePointLightRange = 19.7f;
    float rolePointLightIntensity = 2.68f;
    engine::Color npcLightColor;
    float npcLightIntensity = 1;
    engine::Vector3 npcLightPostion{0};
    engine::Quaternion npcLightRotation{0.9f, 0.4f, 0, 0};
    float npcLightAmbientIntensity = 1;
    engine::Color npcLightAmbientColor;

    // Fog.
    bool fog = false;
    int fogMode = 1;  // an `engine::FogMode`
    engine::Color fogColor{0, 0, 0, 0};
    float fogDensity = 0;
    float fogStartDistance = 0;
    float fogEndDistance = 0;

    // Weather.
    int weather = 0;
    int appendWeather = 0;
    float appendWeatherAgonyTint = 2;
    float appendWeatherLifeTime = 1;
    float appendWeatherMinTime = 10;
    float appendWeatherMaxTime = 60;
    std::string appendWeatherAudioId;
};

}  // namespace game
