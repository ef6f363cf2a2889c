#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/base/Object.h"
#include "world/terrain/Array2D.h"

namespace engine {
class SceneObject;
}

namespace game {

/// One height per logic cell, by column and row.
using HeightGrid = Array2D<float>;
/// Not 0 where an extra block covers the cell.
using BlockGrid = Array2D<std::uint8_t>;

/// The cells of the answer to "onGetMapData".
enum class GetMapDataIdx : std::int16_t {
    Width = 0,
    Height = 1,
    Resource = 2,
    ResExt = 3,
    LogicSubX = 4,
    LogicSubY = 5,
    MapName = 6,
    CameraDis = 7,
    CameraH = 8,
    FarPlane = 9,
    ShowAdjustLV = 10,
    CameraAngle = 11,
    SkyboxName = 12,
    Alpha = 13,
    FubenX = 14,
    FubenY = 15,
};

/// A strip of cells that an actor blocks, centred on (x, y).
struct ExBlockData {
    std::int32_t sid = 0;
    std::int16_t x = 0;
    std::int16_t y = 0;
    std::int16_t dir = 0;                                       // degrees
    std::vector<engine::Handle<engine::SceneObject>> testList;  // its debug markers
};

/// A way from one map to another, as the world map shows it.
struct NetMapConn {
    std::int32_t mStaticID = 0;
    std::int32_t mMapID = 0;
    std::int32_t mFromX = 0;
    std::int32_t mFromY = 0;
    std::int32_t mDesMapID = 0;
    std::string mDesMapName;
    std::int32_t mDesX = 0;
    std::int32_t mDesY = 0;
    std::int32_t mSize = 0;
    std::int32_t tag = 0;
};

struct MapNode {
    std::string name;
    std::int32_t parent = 0;
    std::int32_t id = 0;
};

}  // namespace game
