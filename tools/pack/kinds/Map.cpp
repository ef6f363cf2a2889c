/*
 * Lists the jobs that write the bundles of one map. The land is read and its seams are reported at
 * once, but an entry is written only when its job is called. The jobs share one land and one
 * baker, and two small helpers wrap most writers: addEntry makes a job of one entry, and add does
 * the same for writers that return plain bytes.
 */
#include <fmt/format.h>

#include <functional>
#include <memory>
#include <utility>

#include "pack/Kinds.h"
#include "pack/Package.h"
#include "pack/map/LightBaker.h"
#include "pack/map/MapFiles.h"

namespace game::pack {

std::vector<BundleJob> PackMap(const Source& source) {
    // The jobs keep both alive, and with them the tiles and units that they refer to.
    const auto land = std::make_shared<const Land>(source.file, source.root / kDownloadable);
    for (const TileLayers::Seam& seam : land->Layers().Seams()) {
        fmt::print("{}: {} ends in a straight line at {} {}, since more than four layers meet\n",
                   source.file.string(), land->Ground().Layers()[seam.layer].name, seam.at.x,
                   seam.at.y);
    }
    const auto baker = std::make_shared<const LightBaker>(*land);
    std::vector<BundleJob> jobs;
    const auto addEntry = [&](const std::string& path,
                              std::function<BundleEntry(const Land&)> write) {
        // The job outlives this call, so it copies the path, the writer and the shared pointer to
        // the land. The entry is named by what follows the last slash; without a slash, rfind
        // gives npos, npos + 1 is 0, and the whole path is the name.
        jobs.push_back({path, [=]() -> Entries {
                            return {{path.substr(path.rfind('/') + 1), write(*land)}};
                        }});
    };
    const auto add = [&](const std::string& path, const char* kind,
                         std::function<std::string(const Land&)> write) {
        addEntry(path, [=](const Land& whole) { return BundleEntry{kind, write(whole)}; });
    };

    // The long jobs come first.
    const std::string folder = land->Folder();
    const auto lightmap = [&](int number) {
        return fmt::format("{}Lightmap/Lightmap-{}_comp_light", folder, number);
    };
    add(lightmap(kGroundLightmap), "texture",
        [=](const Land&) { return baker->BakeGround().Png(); });
    add(lightmap(kPropLightmap), "texture", [=](const Land&) { return baker->BakeProps().Png(); });
    add(folder + "AStar", "text", NavMeshFile);
    add(folder + "height", "text", HeightFile);
    // The scene carries requests besides its text, so it builds its entry itself.
    addEntry(folder + "Scene", [](const Land& whole) {
        return BundleEntry{"text", SceneFile(whole), {}, whole.Requests()};
    });
    add(folder + "Prefab/GameSceneCamera", "template", CameraTemplate);
    // HitLayer returns the whole result of the job, not the bytes of one entry.
    jobs.push_back({folder + "hit", [land] { return HitLayer(*land); }});
    for (int x = -1; x <= 1; ++x) {
        for (int y = -1; y <= 1; ++y) {
            add(fmt::format("{}{}_{}/Region", folder, x, y), "text", [x, y](const Land& whole) {
                return RegionFile(whole, {x, y});
            });
        }
    }
    for (const Land::Tile& tile : land->Tiles()) {
        // Fits a writer that also needs the tile to the form that add expects. The captured
        // reference is to the tile inside the land, not to the loop's variable, so it holds as
        // long as the job holds the land.
        const auto of = [&tile](auto write) {
            return [&tile, write](const Land& whole) { return write(whole, tile); };
        };
        add("ResFile/" + tile.path + "_terrainData", "text", of(TerrainFile));
        add(tile.path + "Splats", "texture", of(SplatImage));  // not below "ResFile/"
        if (tile.hasWater) add("ResFile/" + tile.path + "Depth", "texture", of(WaterDepthImage));
        for (const Land::Unit& unit : tile.units) {
            if (!unit.isGroup) continue;
            addEntry(unit.path, [&unit](const Land& whole) { return GroupTemplate(whole, unit); });
        }
    }
    return jobs;
}

}  // namespace game::pack
