/*
 * Turns a finished land into the bytes of its files: a textured mesh and two images for a tile,
 * and the heights of the whole map. Each function returns its bytes and leaves the writing to its
 * caller. TerrainFile and SplatImage go by the same list of the tile's layers, so the order of the
 * textures in one is the order of the channels in the other. Both images take their texels through
 * TileImage.
 */
#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <glm/geometric.hpp>
#include <numeric>
#include <utility>
#include <vector>

#include "pack/map/Image.h"
#include "pack/map/MapFiles.h"
#include "pack/map/Stream.h"

namespace game::pack {

using mapsource::kCellsPerUnit;
using mapsource::kTileSize;
using mapsource::kVertexStep;

namespace {

constexpr int kGeometryTag = 10016;
constexpr int kHeightRunsTag = 1000001;
constexpr int kQuads = kTileSize / kVertexStep;  // along a side of a tile
constexpr int kImageSide = 64;

/// Returns an image of the tile. Its outer texels lie on the tile's edges, so neighbours agree.
template <class F>
std::string TileImage(const Land::Tile& tile, int channels, const F& colorAt) {
    Image image(glm::ivec2(kImageSide), channels);
    for (int y = 0; y < kImageSide; ++y) {
        for (int x = 0; x < kImageSide; ++x) {
            // Dividing by one less than the side puts texel 63 at 63 / 63 of the tile, right on
            // the far edge.
            image.Set({x, y},
                      colorAt(tile.corner + glm::vec2(x, y) * (kTileSize / (kImageSide - 1.0f))));
        }
    }
    return image.Png();
}

}  // namespace

std::string TerrainFile(const Land& land, const Land::Tile& tile) {
    const TileLayers::Layers& layers = land.Layers().Of(tile.index);
    Stream out;
    out.Add(kGeometryTag, static_cast<int>(layers.size()));
    for (const std::size_t index : layers) {
        const mapsource::Ground::Layer& layer = land.Ground().Layers()[index];
        out.Add(layer.texture, glm::vec4(layer.repeat, layer.repeat, 0, 0));
    }

    std::vector<glm::vec3> vertices, normals;
    std::vector<glm::vec2> uvs;
    std::vector<glm::vec4> tangents;
    std::vector<int> triangles;
    for (int row = 0; row <= kQuads; ++row) {  // from the south
        for (int column = 0; column <= kQuads; ++column) {
            // Rows run against the land's y: row 0 lies at the tile's largest y but gets the
            // smallest z. The mesh is centred on the tile in x and z.
            const glm::vec2 step(column, kQuads - row);
            const glm::vec2 at = tile.corner + step * float{kVertexStep};
            const glm::vec3 normal = land.GroundNormal(at);
            const int i = static_cast<int>(vertices.size());
            vertices.emplace_back(column * kVertexStep - kTileSize / 2, land.Ground().Height(at),
                                  row * kVertexStep - kTileSize / 2);
            normals.push_back(normal);
            // The tile's corner gets (0, 0), which is also where TileImage takes texel (0, 0).
            uvs.push_back(step / float{kQuads});
            // At right angles to the normal: level ground with (0, 1, 0) gives (1, 0, 0). A normal
            // along z would leave nothing to normalize.
            tangents.emplace_back(glm::normalize(glm::vec3(normal.y, -normal.x, 0)), -1);
            // The last row and column only close the quads before them.
            if (row == kQuads || column == kQuads) continue;
            // A row has kQuads + 1 vertices. With 4 quads along a side, vertex 0 would make the
            // triangles 0, 5, 6 and 0, 6, 1.
            const int north = i + kQuads + 1;
            triangles.insert(triangles.end(), {i, north, north + 1, i, north + 1, i + 1});
        }
    }
    const int count = static_cast<int>(vertices.size());
    out.Add(count, vertices, static_cast<int>(triangles.size()), triangles);
    out.Add(count, uvs, count, normals, count, tangents);
    return out.Bytes();
}

std::string SplatImage(const Land& land, const Land::Tile& tile) {
    return TileImage(tile, 4, [&](glm::vec2 at) {
        return TileLayers::SharesAt(land.Ground(), at, land.Layers().Of(tile.index));
    });
}

std::string WaterDepthImage(const Land& land, const Land::Tile& tile) {
    const float visible = VisibleDepth(land);
    return TileImage(
        tile, 1, [&](glm::vec2 at) { return glm::vec4(land.Ground().WaterDepth(at) / visible); });
}

std::string HeightFile(const Land& land) {
    const mapsource::MapSource& map = land.Map();
    Stream out;
    out.Add(kHeightRunsTag, map.Height(), map.Width());
    for (int y = 0; y < map.Height(); ++y) {
        // One entry for each run of equal heights within a row: its length, the index of its first
        // cell, its height. In a map 100 wide, cells 5 to 7 of row 2 at 250 become 3, 205, 250.
        for (int x = 0, end = 0; x < map.Width(); x = end) {
            const int height = map.CentimetresAt(x, y);
            for (end = x + 1; end < map.Width() && map.CentimetresAt(end, y) == height;) ++end;
            // Cells at 0 are left out, so a reader must take whatever no run covers as 0.
            if (height == 0) continue;
            // Heights are centimetres in 16 bits with a sign, which end at 327.67 units.
            if (height < 200 || height > INT16_MAX) {
                map.Require("size").Fail("walkable ground must lie between the heights 2 and 327");
            }
            out.Add(static_cast<std::uint16_t>(end - x), y * map.Width() + x,
                    static_cast<std::int16_t>(height));
        }
    }
    return out.Bytes();
}

}  // namespace game::pack
