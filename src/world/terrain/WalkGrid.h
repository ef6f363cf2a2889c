#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <string>

#include "engine/base/Math.h"
#include "engine/base/Object.h"
#include "world/assets/BinaryReader.h"
#include "world/terrain/Array2D.h"

namespace engine {
class Mesh;
class SceneObject;
}  // namespace engine

// What the walk grids of scenes and tiles, and the path grid, have in common.
namespace game {

/// Per cell: bit 0 blocked, bit 1 a blocked cell is adjacent, from bit 5 on the blocker's type.
using MarkerGrid = Array2D<std::int32_t>;

inline constexpr int kMaxCollisionSize = 2;  // the low bits that describe blocking
inline constexpr int kMarkerTypeShift = 5;
/// The height of a floor where it has no surface, and the headroom below the open sky.
inline constexpr float kNoFloor = 100000000;

/// Throws `engine::DataError` for sizes that the rest of the stream cannot hold.
template <class T>
Array2D<T> ReadGrid(BinaryReader& reader, std::int32_t width, std::int32_t height) {
    return {width, height, reader.ReadArray<T>(reader.CheckCount({width, height}, sizeof(T)))};
}

/// Sets the clearance bits and the type of a cell that is not 0 and lies near a blocked one. Far
/// from any, the cell becomes 0 unless it has one of `keptBits`.
void MarkClearance(MarkerGrid& grid, int x, int y, std::int32_t type, std::int32_t keptBits);

/// Appends a level square to a debug mesh, from its lower corner on.
void AppendCell(engine::Mesh& mesh, engine::Vector3 corner, float size);

/// The debug view of a walk grid: coloured quads just above the floor, in numbered pieces.
class WalkGridView {
public:
    struct Piece {
        std::string name;
        engine::Vector3 position{0};
        float cellSize = 1;
        float origin = 0;  // of the first cell inside the piece, along x and z
        int width = 0;
        int height = 0;
        // Of the piece's own cells.
        std::function<float(int, int)> floorAt;
        std::function<engine::Color(int, int)> colorAt;
    };

    /// Red for a marked cell, else green on the default floor and blue on the others.
    static engine::Color ColorOf(std::int32_t marker, bool isDefaultFloor);

    /// Makes the piece of that number, or redraws it.
    void Draw(int index, const Piece& piece);

private:
    std::map<int, engine::Handle<engine::SceneObject>> pieces_;
};

}  // namespace game
