// Takes any bytes for a scene file, a region file or a model stream; the first byte says which. As
// a test it reads the files in scene/; to search for more, build with the preset "asan" and run
//     fuzz_scene <a new folder> tests/fuzz/scene
#include <cstddef>
#include <cstdint>
#include <memory>
#include <string_view>

#include "engine/base/Log.h"
#include "engine/scene/SceneObject.h"
#include "tests/world/scene/SceneFiles.h"
#include "world/assets/models/MeshParser.h"
#include "world/assets/models/SkinnedMeshParser.h"
#include "world/scene/GameScene.h"
#include "world/scene/Region.h"
#include "world/terrain/Tile.h"

namespace game {
namespace {

void ReadScene(GameScene& scene, std::string_view bytes) {
    scene.Read(bytes);
    scene.addRegion(Region::Create(scene, 0, 0));
    for (const engine::Vector3 point : {engine::Vector3(0), engine::Vector3(-1, 3, 2)}) {
        scene.SampleHeight(point, /*interpolation=*/true);
        scene.IsValidForWalk(point, 1);
        scene.IsValidForWalk({}, point, /*canMoveHeight=*/5, 0, 1);
    }
}

void ReadRegion(GameScene& scene, std::string_view bytes) {
    // Small tiles, so that short inputs hold whole grids.
    scene.Read(SceneFile{.sizes = Bytes(7, 6, 2)}.Write());
    const auto region = std::make_shared<Region>();
    try {
        region->Read(bytes);
    } catch (const engine::DataError&) {
        if (region->tiles.empty()) return;
    }
    scene.addRegion(region);
    region->Update(region->postion);
    for (const auto& tile : scene.tiles) tile->Update(region->postion);
    scene.UpdateViewRange();
}

void ReadModel(const std::shared_ptr<ParserBase>& parser, std::string_view bytes) {
    parser->ParseAsync(std::string(bytes), 1);
    while (!parser->parsingComplete() && !parser->parsingFailure()) parser->Update();
    parser->Abandon();
}

void Read(int kind, std::string_view bytes) {
    GameScene& scene = GameScene::Create(/*createNew=*/false);
    GameScene::SampleMode = kind == 2;  // keeps the lights
    try {
        if (kind == 0) ReadScene(scene, bytes);
        if (kind == 1 || kind == 2) ReadRegion(scene, bytes);
        if (kind == 3) ReadModel(std::make_shared<MeshParser>(), bytes);
        if (kind == 4) ReadModel(std::make_shared<SkinnedMeshParser>(), bytes);
    } catch (const engine::DataError&) {
        // Refused, as it should be.
    }
    scene.OnDestroy();
    GameScene::shareIns.Clear();
    engine::DeletePending();
}

}  // namespace
}  // namespace game

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    if (size == 0) return 0;
    const engine::LogCapture log;
    game::Read(data[0] % 5, {reinterpret_cast<const char*>(data) + 1, size - 1});
    return 0;
}
