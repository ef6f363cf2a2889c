#include "world/scene/GameScene.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

#include "core/config/GameLayer.h"
#include "core/util/Debuger.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Light.h"
#include "engine/draw/Quality.h"
#include "engine/draw/RenderSettings.h"
#include "engine/scene/SceneObject.h"
#include "render/environment/LightmapCorrection.h"
#include "resource/bundles/ResLoadDataManager.h"
#include "resource/pools/SpawnPool.h"
#include "session/Global.h"
#include "world/assets/AssetLibrary.h"
#include "world/map/GameMapManager.h"
#include "world/scene/Region.h"
#include "world/terrain/LODTerrain.h"
#include "world/terrain/Tile.h"
#include "world/units/GameObjectUnit.h"

namespace game {

using engine::Quality;
using engine::RenderSettings;
using engine::SceneObject;
using engine::Shader;

namespace {

constexpr int kCorrectedLightmapSize = 1024;

void SetKeywordPair(const char* on, const char* off, bool isOn) {
    Shader::SetKeyword(on, isOn);
    Shader::SetKeyword(off, !isOn);
}

/// Whether that post effect may run at that quality.
bool IsAffordable(std::string_view effect, GameQuality quality) {
    if (effect == "Vignetting" || effect == "DepthOfField" || effect == "Antialiasing")
        return false;
    if (effect == "CorvaneFogPro" || effect == "TopGradualColor") {
        return quality >= GameQuality::MIDDLE;
    }
    return quality == GameQuality::HIGH;
}

}  // namespace

void GameScene::SetData() {
    const TerrainConfig& config = *terrainConfig_;
    // What the file leaves out is not that of the map or the title before.
    static const RenderSettings kPlain;
    RenderSettings& settings = RenderSettings::Current();
    settings.fog = config.fog;
    if (config.fog) {
        settings.fogMode = static_cast<engine::FogMode>(std::clamp(config.fogMode, 1, 3));
        settings.fogColor = config.fogColor;
        settings.fogDensity = config.fogDensity;
        settings.fogStart = config.fogStartDistance;
        settings.fogEnd = config.fogEndDistance;
    }
    settings.ambientMode =
        config.ambient ? static_cast<engine::AmbientMode>(config.ambientMode) : kPlain.ambientMode;
    settings.ambientEquator = config.ambient ? config.ambientEquatorColor : kPlain.ambientEquator;
    settings.ambientGround = config.ambient ? config.ambientGroundColor : kPlain.ambientGround;
    settings.ambientIntensity = config.ambient ? config.ambientIntensity : kPlain.ambientIntensity;
    settings.ambientLight = {1, 1, 1, 1};  // whatever the file says; it is the sky's colour too

    engine::Destroy(sunLightObj.get());
    sunLightObj = &SceneObject::Create("sunLight", GameMapManager::tMapRoot.get());
    sunLightObj->GetTransform().SetRotation(config.sunlightRotation);
    auto& sun = sunLightObj->Add<engine::Light>();
    sun.kind = engine::LightKind::Directional;
    sun.color = config.sunlightColor;
    sun.intensity = config.sunlightIntensity;
    if (isPlaying) {
        const std::string lit[] = {"Player", "NPC", "Monster", "Ground", "Default"};
        sun.cullingMask = static_cast<unsigned>(GameLayer::GetCombineMask(lit));
    }
    sun.shadows = engine::LightShadows::Soft;
    sun.shadowStrength = config.shadowStrength;
    sun.shadowBias = config.shadowBias;
    sun.SetEnabled(false);  // its light is in the lightmaps
    settings.bakedSun = sunLight = &sun;
    SetTintColors();
}

void GameScene::SetTintColors() const {
    Shader::SetGlobalColor("coolColor", terrainConfig_->coolColor);
    Shader::SetGlobalColor("warmColor", terrainConfig_->warmColor);
}

void GameScene::RemoveLighting() {
    RenderSettings& settings = RenderSettings::Current();
    settings.sky = nullptr;
    settings.lightmaps.clear();
    if (sunLightObj) {
        // `SetData` has run. The next scene may have none of these, and would keep this one's.
        settings.fog = false;
        SetKeywordPair("REALTIME_LIGHTING_ON", "REALTIME_LIGHTING_OFF", false);
        Shader::SetGlobalColor("coolColor", {});
        Shader::SetGlobalColor("warmColor", {});
        if (isPlaying) {
            engine::Destroy(sunLightObj.get());
        } else {
            engine::DestroyNow(sunLightObj.get());
        }
    }
    lightAssets.reset();
    DestroyCorrectedLightmaps();
    LightmapCorrection::Clear();
    for (const std::string& path : std::exchange(lightmapPath, {})) {
        ResLoadDataManager::Instance().Unload(BundlePath::Of(path), /*unloadRelyRes=*/true);
    }
}

void GameScene::DestroyCorrectedLightmaps() {
    for (const auto& map : std::exchange(correctedLightmaps_, {})) engine::DestroyNow(map.get());
}

void GameScene::LoadLightmap() {
    lightAssets.emplace();
    lightmapPath.clear();
    for (int i = 0; i < lightmapCount; ++i) {
        const std::string& path = lightmapPath.emplace_back(
            fmt::format("ResFile/Scenes/{}/Lightmap/Lightmap-{}_comp_light", sceneID, i));
        lightAssets->push_back(AssetLibrary::Load(path, AssetType::Texture2D, StreamLoadType()));
    }
}

void GameScene::CheckLightMap() {
    if (!lightAssets || std::cmp_less(lightAssets->size(), lightmapCount) ||
        !std::ranges::all_of(*lightAssets, &Asset::texture2D)) {
        return;
    }
    auto& installed = RenderSettings::Current().lightmaps;
    installed.clear();
    DestroyCorrectedLightmaps();
    for (const auto& asset : *lightAssets) {
        engine::Texture* map = asset->texture2D();
        if (lightmapCorrectOn) {
            LightmapCorrection::SetMapsCount(LightmapCorrection::mapsCount() + 1);
            map = LightmapCorrection::Bake(*map, kCorrectedLightmapSize);
            correctedLightmaps_.emplace_back(map);
            AssetLibrary::RemoveAsset(asset.get());
        }
        installed.emplace_back(map);
    }
    if (lightmapCorrectOn) LightmapCorrection::Clear();
    lightAssets.reset();
}

void GameScene::UpdateShaderConstant() {
    const TerrainConfig& config = *terrainConfig_;
    const bool isRealtime = IsLitInRealTime();
    SetKeywordPair("REALTIME_LIGHTING_ON", "REALTIME_LIGHTING_OFF", isRealtime);
    if (isRealtime) {
        // In the editor the author may have turned the sun.
        const engine::Light* edited = isPlaying ? nullptr : sunLight.get();
        const engine::Vector3 direction =
            edited != nullptr ? edited->GetTransform().Forward() : config.sunlightRotationVector3;
        Shader::SetGlobalVector(id_WorldSpaceLight, {-direction, 0});
        Shader::SetGlobalColor(id_WorldSpaceLightColor,
                               edited != nullptr ? edited->color : config.sunlightColor);
    }
    if (std::exchange(oldLightmapCorrectOn_, lightmapCorrectOn) != lightmapCorrectOn) {
        SetKeywordPair("LightmapCorrectOn", "LightmapCorrectOff", lightmapCorrectOn);
    }
    SetTintColors();
    worldSpaceLightPosition = {config.rolePointLightPostion + eyePos, 1};
}

// `GameQuality` counts the levels from 1; its 0 is as low as the lowest.
GameQuality GameScene::gameQuality() { return static_cast<GameQuality>(Quality::Level() + 1); }

bool GameScene::realtimeOpen() { return gameQuality() == GameQuality::HIGH; }

void GameScene::ActivePostEffect(GameQuality quality) {
    if (!isPlaying) return;
    if (quality == gameQuality()) return FollowQuality();
    Quality::SetLevel(static_cast<int>(quality) - 1);
}

void GameScene::FollowQuality() {
    if (destroyed || !isPlaying) return;
    UpdateShaderConstant();
    for (const auto& unit : units) unit->ResetMaterial();
    for (const auto& region : regions) {
        for (const auto& tile : region->tiles) {
            if (tile->terrain) tile->terrain->ResetTerrainNormal();
        }
    }
    for (const auto& terrain : std::exchange(lodTerrainList, {})) {
        if (terrain) terrain->CancelBake();
    }
    SwitchPostEffects();
    SpawnPool::ClearSystem();
}

void GameScene::SwitchPostEffects() const {
    const engine::Camera* camera = postEffectsList.empty() ? nullptr : m_mainCamera();
    for (const std::string& name : postEffectsList) {
        if (camera == nullptr || GetEffectType(name) == nullptr) continue;
        engine::Component* effect = camera->Owner().Get(name);
        if (effect == nullptr) continue;
        const auto wanted = peConfig.find(name);
        effect->SetEnabled(imageEffect && wanted != peConfig.end() && wanted->second &&
                           IsAffordable(name, gameQuality()));
    }
}

void GameScene::LoadPostEffectConfig() {
    if (isPlaying && !std::exchange(peConfigLoaded, true)) SwitchPostEffects();
}

const engine::Class* GameScene::GetEffectType(std::string_view name) {
    return engine::Class::Find(name);
}

int GameScene::GetMainRTSize(GameQuality quality) {
    return quality >= GameQuality::MIDDLE ? 2048 : 1024;
}

void GameScene::OnLoadSkyBoxComp(engine::Object* obj, DataPacket*) {
    RenderSettings::Current().sky = dynamic_cast<engine::Material*>(obj);
}

engine::Camera* GameScene::m_mainCamera() {
    if (engine::Camera* camera = engine::Camera::Main()) return camera;
    if (const SceneObject* object = Global::Instance().Camera_Game()) {
        return object->Get<engine::Camera>();
    }
    Debuger::LogError("场景内没有主摄像机！");
    return nullptr;
}

SceneObject& GameScene::staticBatchRoot() {
    if (staticBatchRoot_) return *staticBatchRoot_;
    constexpr const char* kName = "StaticBatchRoot";
    staticBatchRoot_ = SceneObject::Find(kName);
    if (!staticBatchRoot_) staticBatchRoot_ = &SceneObject::Create(kName);
    staticBatchRoot_->SetActive(true);
    staticBatchRoot_->SetStatic(true);
    return *staticBatchRoot_;
}

}  // namespace game
