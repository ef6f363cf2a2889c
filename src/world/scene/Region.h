#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"
#include "engine/base/Object.h"

namespace game {

class BinaryReader;
class GameObjectUnit;
class GameScene;
class Tile;

/// One of the 3 x 3 squares of a scene. It owns its tiles, and offers the scene those that come
/// near the eye.
class Region {
public:
    Region();
    ~Region();

    /// A region of empty tiles, for authoring.
    static std::shared_ptr<Region> Create(GameScene& scene, int regionX, int regionY);
    /// Reads a region file for the main scene. When the file is damaged it throws
    /// `engine::DataError`, and the tiles from there on are empty.
    Region& Read(std::string_view bytes);

    /// Null when there is none.
    Tile* GetTile(engine::Vector3 worldPosition) const;
    /// By column and row, each from 0.
    Tile* GetTile(int tileX, int tileY) const;
    GameObjectUnit* FindUint(int createID) const;

    void UpdateViewRange();
    void Update(engine::Vector3 eyePos);
    void Destroy();

    engine::Handle<GameScene> scene;
    int regionX = -1;
    int regionY = -1;
    // The centre in the world, and its x and z.
    engine::Vector3 postion{0};
    float actualX = 0;
    float actualY = 0;
    int lightmapCount = 0;
    std::vector<std::unique_ptr<Tile>> tiles;  // row by row

private:
    void Place(GameScene& owner, int x, int y);
    void ReadTiles(BinaryReader& reader);
    void FillEmptySlots();
    std::size_t SlotOf(int column, int row) const {
        return static_cast<std::size_t>(column + row * tilesPerSide_);
    }

    int tilesPerSide_ = 0;
};

}  // namespace game
