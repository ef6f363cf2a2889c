#pragma once

#include <cstdint>
#include <filesystem>
#include <glm/vec2.hpp>
#include <string_view>
#include <vector>

#include "map/Ground.h"
#include "map/Props.h"
#include "map/Shape.h"
#include "map/Statement.h"

namespace mapsource {

constexpr int kCellsPerUnit = 4;

/// A map as its source describes it; docs/maps.md has the statements. The packer and the local
/// server both ask this class, so that they agree on every cell.
///
/// Cell (0, 0) is the north-west corner, x runs east and y south. The middle of the map is the
/// world's origin.
class MapSource {
public:
    /// Throws `std::runtime_error`, which names the file and the line.
    static MapSource Load(const std::filesystem::path& file);

    /// In cells.
    int Width() const { return size_.x * kCellsPerUnit; }
    int Height() const { return size_.y * kCellsPerUnit; }
    /// False outside the map and in invisible walls.
    bool IsWalkable(int x, int y) const { return CellAt(x, y) == Cell::Free; }
    /// The height that the client's grid holds: 0 for a blocked cell, and the floor's height below
    /// an invisible wall, which a script raises there.
    float HeightAt(int x, int y) const { return static_cast<float>(CentimetresAt(x, y)) * 0.01f; }
    int CentimetresAt(int x, int y) const;

    /// The id that names the folder of the map's files.
    int Scene() const { return scene_; }
    /// In units, as are all places below.
    glm::ivec2 Size() const { return size_; }
    const Ground& GetGround() const { return ground_; }
    /// The height of the ground, or of a deck above it.
    float FloorHeight(glm::vec2 at) const;
    /// Whether the floor there is a deck.
    bool IsDeck(glm::vec2 at) const { return FloorHeight(at) > ground_.Height(at); }
    /// Places all scenery anew on each call.
    std::vector<Prop> PlaceProps() const;

    const std::vector<Statement>& Statements() const { return statements_; }
    /// Returns the last statement with that verb; null when there is none.
    const Statement* Find(std::string_view verb) const;
    /// Throws when there is none.
    const Statement& Require(std::string_view verb) const;
    Mask MaskOf(const Statement& statement, std::size_t index) const {
        return {statement, index, shapes_};
    }

private:
    enum class Cell : std::uint8_t { Blocked, Free, Wall };
    struct Deck {
        float height;
        Mask mask;
    };

    MapSource() = default;
    bool Contains(int x, int y) const { return x >= 0 && y >= 0 && x < Width() && y < Height(); }
    Cell CellAt(int x, int y) const {
        return Contains(x, y) ? cells_[y * Width() + x] : Cell::Blocked;
    }
    void ReadSize();
    /// Refuses things that would stand where there is no terrain.
    void CheckPlaces(const Statement& statement) const;
    /// Returns the distance to the edge of the walkable area for each whole unit, negative inside.
    std::vector<float> WalkDistances() const;
    void FillCells(const std::vector<float>& distances);
    void BlockFootprint(const Prop& prop);
    void RaiseWall(const Statement& statement);

    std::filesystem::path file_;
    std::vector<Statement> statements_;
    int scene_ = 0;
    glm::ivec2 size_{0};
    Shapes shapes_;
    Ground ground_;
    std::vector<Deck> decks_;
    std::vector<Cell> cells_;  // row by row
};

}  // namespace mapsource
