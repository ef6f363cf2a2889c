#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>

#include "engine/base/Log.h"
#include "world/assets/AssetLibrary.h"
#include "world/map/jobs/ThreadLoadHeightEvent.h"
#include "world/path/MapPath.h"
#include "world/scene/GameScene.h"
#include "world/terrain/LODTerrainData.h"
#include "world/terrain/TerrainWalkableData.h"
#include "world/terrain/TileWalkableData.h"

namespace game {
namespace {

template <class Data>
void ReadFloors(Data& data, BinaryReader& reader) {
    data.ReadWalkMarker(reader);
    data.ReadFloorHeight(reader);
    data.ReadSpaceHeight(reader);
}

/// True for a height file whose grid would only cost the fuzzer time.
bool IsLargeButAllowed(std::string_view heightFile) {
    BinaryReader reader(heightFile);
    reader.ReadTag(1000001);
    const std::int64_t rows = reader.ReadInt32();
    const std::int64_t cells = rows * reader.ReadInt32();
    return cells > 100000 && cells <= ThreadLoadHeightEvent::kMaxCells;
}

void Read(char kind, std::string_view bytes) {
    BinaryReader reader(bytes);
    if (kind == 'h') {
        if (!IsLargeButAllowed(bytes)) ThreadLoadHeightEvent::Load({.bytes = std::string(bytes)});
    } else if (kind == 't' || kind == 'e') {
        GameScene::isPlaying = kind == 't';
        LODTerrainData().Read(bytes);
    } else if (kind == 'p') {
        MapPath path(1, 0, 0);
        path.Read(reader);
        path.SetDynamicCollision(engine::Vector3(0), 2, false, 1);
        path.IsValidForWalk(engine::Vector3(1), 1);
    } else if (kind == 's') {
        const auto sizes = reader.ReadArray<std::int32_t>(3);
        TerrainWalkableData scene(1, sizes[2], sizes[0], sizes[1]);
        ReadFloors(scene, reader);
        scene.GetFloorHeight(1, 1, 1);
    } else if (kind == 'w') {
        const auto config = std::make_shared<TerrainConfig>();
        config->heightmapResolution = 2;
        TileWalkableData tile("", engine::Vector3(0), config);
        tile.ReadFloorInfo(reader);
        ReadFloors(tile, reader);
    }
}

}  // namespace
}  // namespace game

// The first byte says what the others are: a height file, a terrain tile for play or for editing, a
// path grid, or the walk grid of a scene or of a tile.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    if (size == 0) return 0;
    const engine::LogCapture missingTextures;
    try {
        game::Read(static_cast<char>(data[0]), {reinterpret_cast<const char*>(data) + 1, size - 1});
    } catch (const engine::DataError&) {
    }
    game::AssetLibrary::RemoveAllAsset();
    engine::DeletePending();
    return 0;
}
