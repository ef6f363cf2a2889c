#include "world/scene/Bindings.h"

#include "engine/draw/Camera.h"
#include "engine/draw/Light.h"
#include "engine/lua/Describe.h"
#include "engine/scene/SceneObject.h"
#include "render/environment/Water.h"
#include "world/scene/GameScene.h"
#include "world/terrain/LODTerrain.h"
#include "world/terrain/Tile.h"
#include "world/units/DynamicUnit.h"

namespace game {

using engine::Describe;
using engine::Vector3;

namespace {

// One of several operations of a name.
float GroundHeight(const GameScene& scene, Vector3 point, bool interpolation) {
    return scene.SampleHeight(point, interpolation);
}
bool IsFree(const GameScene& scene, Vector3 point, int collisionSize) {
    return scene.IsValidForWalk(point, collisionSize);
}
GameObjectUnit* UnitById(const GameScene& scene, int id) { return scene.FindUnit(id); }
GameObjectUnit* UnitByName(const GameScene& scene, const std::string& name) {
    return scene.FindUnit(name);
}
GameObjectUnit* CreateUnit(GameScene& scene, Vector3 pos, const std::string& prePath,
                           bool isStatic) {
    return scene.CreateUnit(pos, prePath, isStatic);
}
DynamicUnit& CreateShownUnit(GameScene& scene, Vector3 pos, const std::string& prePath,
                             float radius, int type, float cullingDistance) {
    return scene.CreateDynamicUnitImmediately(pos, prePath, radius, type, cullingDistance);
}
std::vector<Vector3> RequestPaths(const GameScene& scene, Vector3 start, Vector3 end, int size) {
    std::vector<Vector3> points;
    scene.RequestPaths(start, end, size, points);
    return points;
}

/// Scripts only read these: the scene relies on them.
template <auto Member, class T>
auto Read(const T& object) {
    return object.*Member;
}
template <auto Member>
constexpr auto kOfScene = &Read<Member, GameScene>;
template <auto Member>
constexpr auto kOfTile = &Read<Member, Tile>;

engine::Renderer* TerrainRenderer(const Tile& tile) {
    return tile.terrain ? tile.terrain->terrainRenderer.get() : nullptr;
}
GameQuality Quality(const GameScene& scene) { return scene.gameQuality(); }
GameScene* MainScene() { return GameScene::mainScene.get(); }

}  // namespace

void DescribeGameScene() {
    Describe<GameQuality>("GameQuality")
        .Enumerator("SUPER_LOW", GameQuality::SUPER_LOW)
        .Enumerator("LOW", GameQuality::LOW)
        .Enumerator("MIDDLE", GameQuality::MIDDLE)
        .Enumerator("HIGH", GameQuality::HIGH);
    Describe<Tile>("Tile")
        .Property<kOfTile<&Tile::key>>("key")
        .Property<kOfTile<&Tile::position>>("position")
        .Property<kOfTile<&Tile::visible>>("visible")
        .Property<kOfTile<&Tile::units>>("units")
        .Property<kOfTile<&Tile::water>>("water")
        .Property<&TerrainRenderer>("terrainRenderer");
    Describe<GameScene>("GameScene")
        .StaticProperty<&MainScene>("mainScene")
        .StaticProperty<&GameScene::dontCullUnit>("dontCullUnit")
        .StaticProperty<&GameScene::IsNewDynamicUnit>("IsNewDynamicUnit")
        .StaticProperty<&GameScene::lightmapCorrectOn>("lightmapCorrectOn")
        .Static<&GameScene::Create>("Create")
        .Static<&GameScene::FindScene>("FindScene")
        .Property<kOfScene<&GameScene::sceneID>>("sceneID")
        .Property<kOfScene<&GameScene::tick>>("tick")
        .Property<kOfScene<&GameScene::time>>("time")
        .Property<kOfScene<&GameScene::loadSceneComplate>>("loadSceneComplate")
        .Property<kOfScene<&GameScene::eyePos>>("eyePos")
        .Property<kOfScene<&GameScene::tiles>>("tiles")
        .Property<kOfScene<&GameScene::units>>("units")
        .Property<kOfScene<&GameScene::mainUnit>>("mainUnit")
        .Property<kOfScene<&GameScene::mainCamera>>("mainCamera")
        .Property<kOfScene<&GameScene::sunLight>>("sunLight")
        .Property<&Quality>("gameQuality")
        .Property<kOfScene<&GameScene::waterHeight>>("waterHeight")
        .Property<&GameScene::unitCount>("unitCount")
        .Property<&GameScene::enableDynamicGrid>("enableDynamicGrid")
        .Method<&GameScene::ActivePostEffect>("ActivePostEffect")
        .Method<&GameScene::LoadPostEffectConfig>("LoadPostEffectConfig")
        .Method<&GameScene::UpdateShaderConstant>("UpdateShaderConstant")
        .Method<&CreateUnit>("CreateUnit")
        .Method<&GameScene::CreateDynamicUnit>("CreateDynamicUnit")
        .Method<&CreateShownUnit>("CreateDynamicUnitImmediately")
        .Method<&GameScene::RemoveDynamicUnit>("RemoveDynamicUnit", false)
        .Method<&UnitById>("FindUnit")
        .Method<&UnitByName>("FindUnit")
        .Method<&GameScene::FindFirstUnit>("FindFirstUnit")
        .Method<&GameScene::FindUnitInRegions>("FindUnitInRegions")
        .Method<&GameScene::GetTouchDynamicUnit>("GetTouchDynamicUnit")
        .Method<&GameScene::GetTileAt>("GetTileAt")
        .Method<&GroundHeight>("SampleHeight")
        .Method<&GameScene::SampleMainHeight>("SampleMainHeight")
        .Method<&GameScene::Underwater>("Underwater")
        .Method<&IsFree>("IsValidForWalk")
        .Method<&RequestPaths>("RequestPaths");
}

}  // namespace game
