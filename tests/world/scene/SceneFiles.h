#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"
#include "tests/world/Bytes.h"

// Small scene, region and model files, written without the client's code.
namespace game {

/// Of fewer than 128 bytes.
inline std::string Text(std::string_view text) {
    return static_cast<char>(text.size()) + std::string(text);
}
inline std::string Floats(int count) { return std::string(4 * count, '\0'); }

/// Scene 7, with regions of 160 units, tiles of 32 and no terrain. Each member goes where the
/// optional sections of that name belong.
struct SceneFile {
    std::string sizes = Bytes(7, 160, 32);
    std::string camera = {};
    std::string atmosphere = Bytes(13001, false);
    std::string ambient = Floats(4);
    std::string water = {};
    std::string lights = {};
    std::string baseSplat = Text("Grass");
    std::string culling = {};
    std::string lightmaps = Bytes(0);
    std::string grids = {};

    std::string Write() const {
        const std::string sun =
            Bytes(1.f, .5f, .25f, 1.f, /*east*/ 0.f, .70711f, 0.f, .70711f, 2.f);
        return sizes + Bytes(/*height*/ 20.f, 200.f) + Floats(4) + camera + atmosphere + ambient +
               sun + Floats(4) + water + Floats(12) + lights + baseSplat +
               Bytes(4.f, 4.f, 0.f, 0.f, /*first id*/ 1000, /*culling*/ 200.f, 30.f, 10.f) +
               culling + lightmaps + grids;
    }
};

/// An entry of a tile's unit list. It shows within 20.5 + 0.7 * `factor`.
struct UnitEntry {
    int id;
    engine::Vector3 at{0};
    float factor = 5;
    std::string model = "Assets/ResFile/Scenery/Barrels";
    std::string type = {};
    std::string lightmaps = Bytes(0);
    std::string combination = {};
    std::string share = {};

    std::string Write() const {
        return Text("GameObject") + Bytes(id) + Text(model) + type + Bytes(1, 99) + lightmaps +
               Bytes(0.f, at, 0.f, 0.f, 0.f, 1.f, 1.f, 2.f, 3.f) + combination + Bytes(factor) +
               share + Floats(5);
    }
};

struct TileEntry {
    int x = 0;
    int y = 0;
    std::vector<UnitEntry> units = {};
    std::string grids = Bytes(false);
    std::string water = {};
    std::string lightmap = Bytes(false);

    std::string Write() const {
        std::string bytes =
            Text("Tile") + Bytes(x, y) + Floats(3) + grids + Bytes(static_cast<int>(units.size()));
        for (const UnitEntry& unit : units) bytes += unit.Write();
        return bytes + water + lightmap;
    }
};

inline std::string RegionFile(int x, int y, const std::vector<TileEntry>& tiles = {}) {
    std::string bytes = Bytes(10013, 7, x, y, 0);
    for (const TileEntry& tile : tiles) bytes += tile.Write();
    return bytes;
}

/// Without textures.
inline std::string WaterRecord(float height) {
    return Bytes(10011, 1, 0, height) + Floats(11) + Text("") + Text("") + Text("");
}

}  // namespace game
