#include "world/terrain/Terrainmapping.h"

#include "engine/draw/Camera.h"
#include "engine/scene/Layers.h"
#include "engine/scene/SceneObject.h"
#include "world/terrain/LODTerrain.h"

namespace game {

namespace {

constexpr int kBakeLayer = 30;
constexpr float kCameraHeight = 400;
constexpr float kTileSize = 32;

}  // namespace

engine::Camera& Terrainmapping::BakeCamera() {
    if (camera_) return *camera_;
    auto& camera = engine::SceneObject::Create("SplatsNormalmapCamera1").Add<engine::Camera>();
    camera.SetEnabled(false);
    camera.cullingMask = engine::Layers::Mask(kBakeLayer);
    camera.clearFlags = engine::ClearFlags::SolidColor;
    camera.backgroundColor = {1, 0, 0, 1};
    camera.nearPlane = 0;
    camera.farPlane = 1000;
    camera.orthographic = true;
    camera.GetTransform().SetEulerDegrees({90, 0, 0});
    camera_ = &camera;
    return camera;
}

void Terrainmapping::Bake(LODTerrain& terrain, GameQuality quality, int part, int parts) {
    if (quality < GameQuality::SUPER_LOW) return;
    engine::Camera& camera = BakeCamera();
    const float share = 1 / static_cast<float>(parts);
    const engine::Vector2 corner = engine::Vector2(part % parts, part / parts) * share;
    const engine::Vector2 center = (corner + share / 2 - 0.5f) * kTileSize;
    camera.GetTransform().SetPosition(terrain.GetTransform().Position() +
                                      engine::Vector3(center.x, kCameraHeight, center.y));
    camera.viewport = {corner.x, corner.y, share, share};
    camera.orthographicSize = kTileSize * share / 2;
    camera.targetTexture = terrain.bakeRT.get();
    const int layer = terrain.Owner().Layer();
    terrain.Owner().SetLayer(kBakeLayer);
    camera.Render();
    terrain.Owner().SetLayer(layer);
}

}  // namespace game
