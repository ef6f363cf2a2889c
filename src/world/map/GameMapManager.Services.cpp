#include "world/map/GameMapManager.h"

#include <cctype>
#include <glm/geometric.hpp>
#include <string_view>

#include "control/player/PlayerDeriveFacade.h"
#include "core/events/DataPacketPool.h"
#include "core/util/Debuger.h"
#include "engine/draw/Light.h"
#include "engine/draw/Renderer.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"
#include "render/effects/MiscEffect.h"
#include "render/post/FastBloomEffect.h"
#include "render/post/FogEffect.h"
#include "resource/bundles/ResourceManager.h"
#include "resource/pools/CacheObjects.h"
#include "script/queries/Query.h"
#include "session/Global.h"
#include "ui/framework/windows/UIMgr.h"
#include "world/map/ClientAndServerCoordinateConverter.h"
#include "world/map/GameSceneManager.h"

namespace game {

namespace {

constexpr float kSafeAreaSpacing = 3;  // cells
constexpr float kLampIntensity = 1;    // of the player's, without a bloom that sets it

bool HasProperty(const engine::Renderer& renderer, engine::ShaderName property) {
    const engine::Material* material = renderer.SharedMaterial();
    return material != nullptr && material->Has(property);
}

/// Holds for all scenery, also for what comes into view later.
void AdjustScenery(float contrast, float saturation, float brightness) {
    engine::Shader::SetGlobalFloat("_Contrast", contrast);
    engine::Shader::SetGlobalFloat("_Saturation", saturation);
    engine::Shader::SetGlobalFloat("_Brightness", brightness);
}

engine::Object* LoadShared(const char* path) {
    return ResourceManager::Instance().LoadBundle(path);
}

engine::Light* PlayerLight() {
    const engine::SceneObject* player = PlayerDeriveFacade::GetGhostGameObject();
    return player != nullptr ? player->GetInChildren<engine::Light>(/*includeInactive=*/true)
                             : nullptr;
}

/// Switches the light off without an atmosphere.
void ApplyPointLight(engine::Light& light, const MiscEffect* atmosphere) {
    light.SetEnabled(atmosphere != nullptr && atmosphere->m_bIsEnablePointLight);
    if (atmosphere == nullptr) return;
    light.color = atmosphere->m_PointLightColor;
    light.range = atmosphere->m_fPointLightRange;
}

void ApplyDarkFrame(const MiscEffect* atmosphere) {
    engine::Image* frame = UIMgr::Instance().m_DarkFrame.get();
    if (frame == nullptr) return;
    frame->SetEnabled(atmosphere != nullptr && atmosphere->m_bIsEnableDarkFrame);
    if (atmosphere == nullptr) return;
    if (engine::Material* material = frame->GetMaterial()) {
        material->SetColor("_TintColor", atmosphere->m_DarkFrameColor);
    } else {
        frame->SetColor(atmosphere->m_DarkFrameColor);
    }
}

/// Gives the camera the effect that `source` has, or switches its own off.
template <class Effect>
void CopyEffect(const engine::SceneObject* source, engine::SceneObject& camera) {
    const Effect* original = source != nullptr ? source->Get<Effect>() : nullptr;
    if (original == nullptr) {
        if (Effect* old = camera.Get<Effect>()) old->SetEnabled(false);
        return;
    }
    Effect& copy = camera.GetOrAdd<Effect>();
    copy.CopyFrom(*original);
    copy.SetEnabled(original->Enabled());
}

}  // namespace

// ---- brightness, saturation and contrast ----

void GameMapManager::getLightmap() {
    skybox_ = nullptr;
    if (const engine::Transform* root = tMapRoot.get()) {
        const engine::Transform* sky =
            m_strSkyboxName.empty() ? nullptr : root->FindChild(m_strSkyboxName);
        const auto* renderer = sky != nullptr ? sky->Owner().Get<engine::Renderer>() : nullptr;
        if (renderer != nullptr && HasProperty(*renderer, "_MainColor")) {
            skybox_ = renderer;
            skyboxColor_ = renderer->SharedMaterial()->GetColor("_MainColor");
        }
    }
    if (const engine::Camera* camera = Global::Instance().MainCamera()) {
        cameraColor_ = camera->backgroundColor;
    }
}

void GameMapManager::UpdateLightmap(float contrast, float saturation, float brightness) {
    getLightmap();
    if (!plainColors_) plainColors_ = {skyboxColor_, cameraColor_};
    AdjustScenery(contrast, saturation, brightness);
    const auto adjusted = [&](engine::Color color) {
        return adjustBrightnessAndSaturationAndContrast(color, brightness, saturation, contrast);
    };
    if (skybox_) skybox_->OwnMaterial()->SetColor("_MainColor", adjusted(skyboxColor_));
    if (engine::Camera* camera = Global::Instance().MainCamera()) {
        camera->backgroundColor = adjusted(cameraColor_);
    }
}

void GameMapManager::releaseLightmap() {
    AdjustScenery(1, 1, 1);
    const auto plain = std::exchange(plainColors_, {});
    if (!plain) return;
    if (skybox_) skybox_->OwnMaterial()->SetColor("_MainColor", plain->first);
    if (engine::Camera* camera = Global::Instance().MainCamera())
        camera->backgroundColor = plain->second;
}

engine::Color GameMapManager::adjustBrightnessAndSaturationAndContrast(engine::Color input,
                                                                       float brightness,
                                                                       float saturation,
                                                                       float contrast) {
    const float luminance = 0.2125f * input.r + 0.7154f * input.g + 0.0721f * input.b;
    const auto adjusted = [&](float channel) {
        return engine::Lerp(0.5f, engine::Lerp(luminance, channel * brightness, saturation),
                            contrast);
    };
    return {adjusted(input.r), adjusted(input.g), adjusted(input.b), input.a * brightness};
}

// ---- safe areas ----

void GameMapManager::CreateSafeAreaEffect(engine::Vector2 pos) {
    if (!areaEffect) {
        areaEffect = dynamic_cast<engine::SceneObject*>(LoadShared("ResFile/Effect/E6000601_03"));
    }
    OnLoadSafeAreaCompHandle(pos);
}

void GameMapManager::OnLoadSafeAreaCompHandle(engine::Vector2 pos) {
    if (!areaEffect) return Debuger::LogError("区域特效丢失 Effect/E6000601_03");
    const engine::SceneObject& effect = engine::Instantiate(*areaEffect, tMapRoot.get());
    effect.GetTransform().SetPosition(ClientAndServerCoordinateConverter::ServerToClient(pos));
    mSafeAreaEft.emplace_back(&effect);
}

void GameMapManager::CreateLineSafeAreaEffect(engine::Vector2 pos1, engine::Vector2 pos2) {
    CreateSafeAreaEffect(pos1);
    const float length = glm::distance(pos1, pos2);
    for (int i = 1; i < engine::ToInt(length / kSafeAreaSpacing); ++i) {
        CreateSafeAreaEffect(pos2 +
                             (pos1 - pos2) / length * kSafeAreaSpacing * static_cast<float>(i));
    }
}

// ---- small services ----

void GameMapManager::InitUnitNoVisibleLimit(std::int32_t /*unitCreateID*/) {
    unitsWithoutLimit_.clear();
    const std::int32_t scene = GameSceneManager::Instance().SceneId();
    const std::int32_t count = QueryInt("getUnitNoVisibleLimitCount", scene);
    for (std::int32_t number = 1; number <= count; ++number) {
        if (const auto id = Query("getUnitNoVisibleLimitCreateID", scene, number)) {
            unitsWithoutLimit_.insert(id->GetInt(0));
        }
    }
}

engine::Color GameMapManager::string2Color(const std::string& str) {
    const auto isDigit = [](char letter) { return hex2int({letter}) >= 0; };
    if (str.size() != 8 || !std::ranges::all_of(str, isDigit)) {
        Debuger::LogError("必须为8位16进制数！");
        return {};
    }
    const auto channel = [&](std::size_t at) {
        return static_cast<float>(hex2int({str[at]}) * 16 + hex2int({str[at + 1]})) / 255;
    };
    return {channel(0), channel(2), channel(4), channel(6)};
}

std::int32_t GameMapManager::hex2int(const std::string& c) {
    if (c.size() != 1) return -1;
    const auto upper = static_cast<char>(std::toupper(static_cast<unsigned char>(c[0])));
    const std::size_t value = std::string_view("0123456789ABCDEF").find(upper);
    return value != std::string_view::npos ? static_cast<std::int32_t>(value) : -1;
}

void GameMapManager::OnItemModelLoaded(engine::Object* obj, int dataPacketIdx) {
    const std::string name = DataPacketPool::GetString(dataPacketIdx, 0).value_or("");
    DataPacketPool::destroyDataPacket(dataPacketIdx);
    if (obj != nullptr) CacheObjects::PushCache(name, obj);
}

// ---- the atmosphere ----

void GameMapManager::OnDataFileLoaded(engine::Object* obj, const DataPacket& param) {
    engine::SceneObject* camera = param.GetGo(2);
    if (camera == nullptr) return;
    OnSetPostProcessing(obj, camera);
    ApplyAtmosphere(param.GetGo(1), *camera);
}

void GameMapManager::ApplyAtmosphere(const engine::SceneObject* settings,
                                     engine::SceneObject& camera) {
    const MiscEffect* atmosphere = settings != nullptr ? settings->Get<MiscEffect>() : nullptr;
    ApplyDarkFrame(atmosphere);
    CopyEffect<FogEffect>(settings, camera);
    CopyEffect<FastBloomEffect>(settings, camera);
    FastBloomEffect* bloom = camera.Get<FastBloomEffect>();
    // One that an earlier map has left goes on setting the lamp, also while it is off.
    const bool hasBloom = settings != nullptr && settings->Get<FastBloomEffect>() != nullptr;
    if (bloom != nullptr && !hasBloom) bloom->lightIntensity0 = kLampIntensity;

    if (PlayerDeriveFacade::GetGhostGameObject() == nullptr) return;
    if (PlayerLight() == nullptr) OnCandleLoaded(LoadShared("ResFile/Model/MyCandle"), atmosphere);
    engine::Light* light = PlayerLight();
    if (light == nullptr) return;
    ApplyPointLight(*light, atmosphere);
    light->intensity = bloom == nullptr   ? kLampIntensity
                       : bloom->Enabled() ? bloom->lightIntensity1
                                          : bloom->lightIntensity0;
}

void GameMapManager::OnCandleLoaded(engine::Object* obj, const MiscEffect* atmosphere) {
    const auto* source = dynamic_cast<engine::SceneObject*>(obj);
    const engine::SceneObject* player = PlayerDeriveFacade::GetGhostGameObject();
    if (source == nullptr || player == nullptr) return;
    const engine::SceneObject& candle = engine::Instantiate(*source, &player->GetTransform());
    candle.GetTransform().SetLocalPosition({0, 2, 0});
    if (auto* light = candle.GetInChildren<engine::Light>()) ApplyPointLight(*light, atmosphere);
}

}  // namespace game
