#include "world/terrain/LODTerrain.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

#include "engine/base/Time.h"
#include "engine/draw/Quality.h"
#include "engine/scene/SceneObject.h"
#include "world/assets/AssetLibrary.h"
#include "world/scene/GameScene.h"
#include "world/terrain/LODTerrainData.h"
#include "world/terrain/Splat.h"
#include "world/terrain/Terrainmapping.h"

namespace game {

namespace {

constexpr const char* kBakeShader = "Corvane/TerrainBake";
// The side of a bake in pixels, by the quality.
constexpr int kLowBakeSize = 512;
constexpr int kMiddleBakeSize = 1024;
constexpr int kBakePartSize = 512;  // what is drawn in one frame
// Of all bakes together: 43 MB, with two bytes a pixel and the mipmaps.
constexpr int kMaxBakedPixels = 16 * kMiddleBakeSize * kMiddleBakeSize;

const engine::ShaderName kShininess = "_Shininess";
const engine::ShaderName kGlossiness = "_Glossiness";
const engine::ShaderName kRealtimeOn = "REALTIME_LIGHTING_ON";
const engine::ShaderName kRealtimeOff = "REALTIME_LIGHTING_OFF";

bool IsLitInRealTime() {
    const GameScene* scene = GameScene::mainScene.get();
    return scene != nullptr && scene->IsLitInRealTime();
}

engine::Shader* SplatShader(const GameScene& scene) {
    if (scene.realtimeLight) return engine::Shader::Find("Corvane/TerrainSplat4_Normal_Specular");
    const bool isLightmapped = scene.lightmapCount > 0 || GameScene::isPlaying;
    return engine::Shader::Find(isLightmapped ? "Corvane/TerrainMobile" : "Corvane/TerrainSplat4");
}

void SetBakeKeywords(engine::Material& material, bool isBaking) {
    material.SetKeyword("_SPEC_FORBAKE_OFF", isBaking);
    material.SetKeyword("_SPEC_FORBAKE_ON", !isBaking);
}

/// Drops the oldest bake that is out of sight when there is no room for one more of that size.
/// False when all are in sight.
bool MakeRoomForBake(GameScene& scene, int size) {
    auto& baked = scene.lodTerrainList;
    std::erase_if(baked, [](const auto& terrain) { return !terrain || !terrain->bakeRT; });
    if (std::ssize(baked) < kMaxBakedPixels / (size * size)) return true;
    const auto hidden =
        std::ranges::find_if(baked, [](const auto& terrain) { return !terrain->mbVisible; });
    if (hidden == baked.end()) return false;
    (*hidden)->CancelBake();
    return true;
}

/// The normal map, which repeats like the first layer, the shininess and the gloss.
void SetSurface(engine::Material& material, const LODTerrainData& data) {
    const std::string& normalMap = GameScene::mainScene->BumpSplat0Name;
    material.SetTexture(normalMap, data.normalmap0.get());
    if (!data.splats.empty() && data.splats[0]) {
        material.SetTextureScale(normalMap, engine::Vector2(data.splats[0]->tilingOffset));
    }
    material.SetFloat(kShininess, data.shininess);
    material.SetFloat(kGlossiness, data.glossiness);
}

}  // namespace

void LODTerrain::BuildMaterial() {
    if (!GameScene::mainScene || !terrainData) return;
    engine::Material& material = matrial.Make("terrain", SplatShader(*GameScene::mainScene));
    splatsmapTex = GameScene::isPlaying
                       ? AssetLibrary::LoadTexture(splatsMapPath, LoadType::Type_Auto)
                       : terrainData->splatsmapTex();
    // Repeated, it would blend the tile's far edge into the near one.
    if (splatsmapTex) splatsmapTex->SetWrap(engine::TextureWrap::Clamp);
    material.SetTexture("_Control", splatsmapTex.get());

    const auto& splats = terrainData->splats;
    for (std::size_t i = 0; i < splats.size(); ++i) {
        Splat* layer = (splats[i] ? splats[i] : terrainConfig->baseSplat).get();
        const Splat* tiled = (splats[i] ? splats[i] : splats[0]).get();
        if (layer == nullptr || tiled == nullptr) continue;
        if (!layer->texture)  // the scene's own layer is loaded by the first tile that needs it
            layer->texture = AssetLibrary::LoadTexture(layer->key, LoadType::Type_Auto);
        const std::string name = fmt::format("_Splat{}", i);
        material.SetTexture(name, layer->texture.get());
        material.SetTextureScale(name, engine::Vector2(tiled->tilingOffset));
        material.SetVector("m_uv" + name, tiled->tilingOffset);
    }
    terrainData->LoadTerrainNormal();
    SetSurface(material, *terrainData);
    terrainRenderer->SetSharedMaterial(&material);
}

void LODTerrain::ResetTerrainNormal() {
    if (!matrial || !terrainData || !GameScene::mainScene) return;
    terrainData->LoadTerrainNormal();
    matrial->SetTexture(GameScene::mainScene->BumpSplat0Name, terrainData->normalmap0.get());
}

// Both run in every frame, and a material forgets its cached state whenever something is set.

void LODTerrain::UpdateKeywords() {
    engine::Material* material = terrainRenderer ? terrainRenderer->SharedMaterial() : nullptr;
    const bool isRealtime = IsLitInRealTime();
    if (material == nullptr || material->IsKeywordOn(isRealtime ? kRealtimeOn : kRealtimeOff))
        return;
    material->SetKeyword(kRealtimeOn, isRealtime);
    material->SetKeyword(kRealtimeOff, !isRealtime);
}

void LODTerrain::UpdateGloss() {
    const auto update = [&](engine::ShaderName property, float value) {
        if (matrial->Has(property) && matrial->GetFloat(property) != value)
            matrial->SetFloat(property, value);
    };
    if (!matrial) return;
    update(kShininess, terrainConfig->terrainShininess);
    update(kGlossiness, terrainConfig->terrainGloss);
}

void LODTerrain::FollowQuality() {
    if (bakeRT && bakeRT->IsLost()) CancelBake();
    const int level = engine::Quality::Level();
    const bool isLow = level == engine::Quality::kLow;
    if (std::exchange(isAtLowQuality_, isLow) != isLow) enableLOD = isLow;
    if (level == engine::Quality::kHigh || IsBaked() ||
        lastBakeFrame_ == engine::Time::FrameCount()) {
        return;
    }
    if (!bakeRT) {
        const int size = isLow ? kLowBakeSize : kMiddleBakeSize;
        if (!mbVisible || !MakeRoomForBake(*GameScene::mainScene, size) ||
            !StartBake(GameScene::gameQuality(), size)) {
            return;
        }
    }
    lastBakeFrame_ = engine::Time::FrameCount();
    ContinueBake();
}

void LODTerrain::WithoutShadow() { SetShadowed(false); }

void LODTerrain::ReceiveShadow() { SetShadowed(true); }

void LODTerrain::SetShadowed(bool isShadowed) {
    if (terrainRenderer) terrainRenderer->receiveShadows = isShadowed;
    if (!bakeMat) return;
    engine::Shader* shader =
        engine::Shader::Find(isShadowed ? kBakeShader : "Corvane/TerrainBakeNoShadow");
    if (bakeMat->GetShader() != shader) bakeMat->SetShader(shader);
}

void LODTerrain::Bake(GameQuality quality, int rtSize) {
    if (!StartBake(quality, rtSize)) return;
    while (!IsBaked()) ContinueBake();
}

bool LODTerrain::StartBake(GameQuality quality, int rtSize) {
    GameScene* scene = GameScene::mainScene.get();
    if (scene == nullptr || !matrial) return false;
    CancelBake();
    gameQuality = quality;
    bakedParts_ = 0;
    bakeRT.Make("terrain bake", rtSize, rtSize, /*depthBits=*/0,
                IsLitInRealTime() ? engine::TextureFormat::Rgba32 : engine::TextureFormat::Rgb565,
                /*mipmaps=*/true);
    terrainRenderer->SetSharedMaterial(matrial.get());
    std::erase(scene->lodTerrainList, nullptr);
    if (std::ranges::find(scene->lodTerrainList, engine::Handle(this)) ==
        scene->lodTerrainList.end()) {
        scene->lodTerrainList.emplace_back(this);
    }
    return true;
}

void LODTerrain::ContinueBake() {
    const int parts = std::max(bakeRT->Width() / kBakePartSize, 1);
    SetBakeKeywords(*matrial, true);
    Terrainmapping::Bake(*this, gameQuality, bakedParts_, parts);
    SetBakeKeywords(*matrial, false);
    if (++bakedParts_ == parts * parts) ShowBake();
}

void LODTerrain::ShowBake() {
    const bool hasSurface =
        IsLitInRealTime() && gameQuality >= GameQuality::HIGH && terrainData->splats[0] != nullptr;
    engine::Material& baked = bakeMat.Make(
        "terrain bake",
        engine::Shader::Find(hasSurface ? "Corvane/TerrainBaked_Normal_Specular" : kBakeShader));
    if (hasSurface) {
        SetSurface(baked, *terrainData);
        baked.SetTexture("_Control", splatsmapTex.get());
    }
    baked.SetMainTexture(bakeRT.get());
    // The camera has north at the top of its image, where the patch has v = 0.
    baked.SetTextureScale("_MainTex", {1, -1});
    baked.SetTextureOffset("_MainTex", {0, 1});
    terrainRenderer->SetSharedMaterial(&baked);
}

void LODTerrain::CancelBake() {
    if (!bakeRT) return;
    terrainRenderer->SetSharedMaterial(matrial.get());
    bakeRT.Reset();
    bakeMat.Reset();
}

}  // namespace game
