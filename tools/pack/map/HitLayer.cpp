/*
 * Builds a map's floor layer: a collision mesh of the walkable floors and a wide trigger box below
 * them. FloorMesh collects ground and decks into the same lists of vertices and triangles, both
 * through AddBox, and Bytes writes these lists out, so it has to be called last. HitLayer then
 * wraps the mesh in a template that refers to it by path.
 */
#include <cstdint>
#include <map>
#include <nlohmann/json.hpp>
#include <tuple>
#include <vector>

#include "pack/map/MapFiles.h"
#include "pack/map/Stream.h"

namespace game::pack {

namespace {

using mapsource::kCellsPerUnit;

constexpr int kSquare = mapsource::kVertexStep * kCellsPerUnit;  // of the terrain, in cells

constexpr float kCoverTop = 1;
constexpr float kCoverDepth = 100;

/// All walkable floors, as the height grid has them. Places are in cells.
class FloorMesh {
public:
    explicit FloorMesh(const Land& land) : land_(land), map_(land.Map()) {}

    /// The terrain's own triangles, wherever part of a square is walkable. They continue below the
    /// decks, so that no ray slips through the step in between.
    void AddGround() {
        const auto height = [&](glm::vec2 at) { return land_.Ground().Height(at); };
        for (int y = 0; y < map_.Height(); y += kSquare) {
            for (int x = 0; x < map_.Width(); x += kSquare) {
                // One walkable cell is enough for the whole square, so the mesh may reach over
                // cells that are not walkable.
                if (HasGround({x, y})) AddBox({x, y}, glm::ivec2(x, y) + kSquare, height);
            }
        }
    }

    /// A strip for each row of cells: ground beside a deck is lower.
    void AddDecks() {
        for (int y = 0; y < map_.Height(); ++y) {
            for (int x = 0, end = 0; x < map_.Width(); x = end) {
                const float height = map_.FloorHeight(ToUnits({x, y}));
                const bool isDeck = map_.IsDeck(ToUnits({x, y}));
                // Grows the strip while the height is exactly equal. Deck cells 4, 5 and 6 with
                // heights 2, 2 and 3 give one strip from 4 to 6 and one from 6 to 7. Without a
                // deck `end` stays x + 1, so the outer loop still moves on.
                for (end = x + 1; isDeck && end < map_.Width(); ++end) {
                    if (map_.FloorHeight(ToUnits({end, y})) != height) break;
                }
                if (isDeck) AddBox({x, y}, {end, y + 1}, [&](glm::vec2) { return height; });
            }
        }
    }

    std::string Bytes() const {
        Stream mesh;  // positions only, one part, no bones
        // The second count is of indices, three to a triangle: a single box gives 4 vertices and 6
        // indices.
        mesh.Add(static_cast<int>(vertices_.size()), 0, vertices_, std::uint16_t{1},
                 static_cast<int>(triangles_.size()), triangles_, std::uint16_t{0});
        return mesh.Bytes();
    }

private:
    static glm::vec2 ToUnits(glm::ivec2 cell) { return glm::vec2(cell) / float{kCellsPerUnit}; }

    bool HasGround(glm::ivec2 corner) const {
        for (int y = corner.y; y < corner.y + kSquare; ++y) {
            for (int x = corner.x; x < corner.x + kSquare; ++x) {
                if (map_.CentimetresAt(x, y) != 0 && !map_.IsDeck(ToUnits({x, y}))) return true;
            }
        }
        return false;
    }

    template <class F>
    void AddBox(glm::ivec2 northWest, glm::ivec2 southEast, const F& heightAt) {
        const auto vertex = [&](int x, int y) {
            const glm::vec2 at = ToUnits({x, y});
            const float height = heightAt(at);
            // The size before `push_back` is the new vertex's number. With the height in the key,
            // a deck's edge and the ground under it stay apart.
            const auto [found, isNew] =
                known_.try_emplace({x, y, height}, static_cast<int>(vertices_.size()));
            if (isNew) vertices_.push_back(land_.ToWorld(at, height));
            return found->second;
        };
        const int southWestern = vertex(northWest.x, southEast.y);
        const int northEastern = vertex(southEast.x, northWest.y);
        // Both triangles run clockwise as seen from above and share the diagonal from south-west
        // to north-east. The other diagonal would bend uneven ground differently.
        triangles_.insert(triangles_.end(),
                          {southWestern, vertex(northWest.x, northWest.y), northEastern,
                           southWestern, northEastern, vertex(southEast.x, southEast.y)});
    }

    const Land& land_;
    const mapsource::MapSource& map_;
    std::map<std::tuple<int, int, float>, int> known_;  // the vertices
    std::vector<glm::vec3> vertices_;
    std::vector<int> triangles_;
};

}  // namespace

Entries HitLayer(const Land& land) {
    FloorMesh floor(land);
    floor.AddGround();
    floor.AddDecks();
    // The path must end in the name under which the mesh is returned below.
    const nlohmann::json collider = {{"class", "MeshCollider"},
                                     {"mesh", {{"$asset", land.Folder() + "hit/hit.floor"}}}};
    // Below all floors, which are higher than `kCoverTop`.
    const glm::ivec2 size = land.Map().Size();
    // The box is centred at 1 - 50 = -49 and so reaches from -99 up to 1. It lies around x = z =
    // 0, where ToWorld puts the map's middle.
    const nlohmann::json cover = {{"name", "MapBottomCover"},
                                  {"components",
                                   {{{"class", "BoxCollider"},
                                     {"isTrigger", true},
                                     {"center", {0, kCoverTop - kCoverDepth / 2, 0}},
                                     {"size", {size.x, kCoverDepth, size.y}}},
                                    {{"class", "MapBottomCoverMgr"}}}}};
    // `array` is spelled out, since braces around a single value may copy it instead of making a
    // list.
    const nlohmann::json layer = {{"layer", "Floor"},
                                  {"components", nlohmann::json::array({collider})},
                                  {"children", nlohmann::json::array({cover})}};
    return {{"hit", {"template", layer.dump()}}, {"hit.floor", {"mesh", floor.Bytes()}}};
}

}  // namespace game::pack
