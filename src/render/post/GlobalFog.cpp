#include "render/post/GlobalFog.h"

#include <algorithm>
#include <cmath>
#include <glm/matrix.hpp>
#include <glm/trigonometric.hpp>

#include "engine/draw/Camera.h"
#include "engine/draw/RenderSettings.h"
#include "engine/post/Graphics.h"
#include "engine/scene/Transform.h"

namespace game {

using engine::Vector3;
using engine::Vector4;

namespace {

enum Pass { kDistanceAndHeight = 0, kDistance = 1, kHeight = 2 };

/// The rays to the far plane's corners, a row each: top left, top right, bottom right, bottom left.
engine::Matrix4 FrustumCorners(const engine::Camera& camera) {
    const engine::Transform& place = camera.GetTransform();
    const float halfHeight = camera.farPlane * std::tan(glm::radians(camera.fieldOfView) / 2);
    const Vector3 forward = place.Forward() * camera.farPlane;
    const Vector3 right = place.Right() * halfHeight * camera.Aspect();
    const Vector3 up = place.Up() * halfHeight;
    return glm::transpose(
        engine::Matrix4(Vector4(forward - right + up, 0), Vector4(forward + right + up, 0),
                        Vector4(forward + right - up, 0), Vector4(forward - right - up, 0)));
}

/// The densities for powers of 2, squared and plain, and the linear ramp.
Vector4 SceneFogParams(const engine::RenderSettings& settings) {
    const engine::FogRange range = settings.CurrentFogRange();
    const float length = range.end - range.start;
    const bool hasRamp = settings.fogMode == engine::FogMode::Linear && std::abs(length) > 0.0001f;
    const float inverse = hasRamp ? 1 / length : 0;
    return {range.density * 1.2011224f, range.density * 1.442695f, -inverse, range.end * inverse};
}

}  // namespace

GlobalFog::GlobalFog() {
    AddParam("_pFogColor", fogColor);
    AddParam("_pHeight", height);
    AddParam("_pHeightDensity", heightDensity);
    AddParam("_pStartDistance", startDistance);
}

bool GlobalFog::OnRenderImage(engine::RenderTexture& source,
                              const engine::RenderTarget& destination) {
    engine::Material* material =
        CreateMaterial(engine::Shader::Find("QOMB/Effect/GlobalFog"), material_);
    if (material == nullptr || !RequestDepth()) return false;
    const engine::RenderSettings& settings = engine::RenderSettings::Current();
    if (syncSysFogColor) fogColor = settings.fogColor;
    StoreParams();

    const engine::Camera& camera = *engine::Camera::Current();
    const Vector3 eye = camera.GetTransform().Position();
    material->SetMatrix("_FrustumCornersWS", FrustumCorners(camera));
    material->SetVector("_CameraWS", {eye, 0});
    material->SetVector("_HeightParams",
                        {height, eye.y - height, eye.y <= height ? 1 : 0, heightDensity * 0.5f});
    material->SetVector("_DistanceParams",
                        {-std::max(startDistance, 0.0f), excludeFarPixels ? 1 : 2, 0, 0});
    material->SetColor("_pFogColor", fogColor);
    material->SetVector("_SceneFogParams", SceneFogParams(settings));
    material->SetVector("_SceneFogMode",
                        {static_cast<int>(settings.fogMode), useRadialDistance ? 1 : 0, 0, 0});
    const int pass = !distanceFog ? kHeight : heightFog ? kDistanceAndHeight : kDistance;
    return CustomGraphicsBlit(source, destination, *material, pass);
}

bool GlobalFog::CustomGraphicsBlit(engine::RenderTexture& source,
                                   const engine::RenderTarget& destination,
                                   engine::Material& material, int pass) {
    return engine::Graphics::Blit(source, destination, material, pass);
}

}  // namespace game
