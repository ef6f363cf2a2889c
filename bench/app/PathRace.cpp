/*
 * Times a batch of path requests through the engine's PathFinder and the same trips through plain
 * Detour, and hands both times to scripts. PathRace::Run draws random trips on the loaded map,
 * sends them through a Seeker, checks that nearly all were answered without error, and then gives
 * them to BareDetour. Both sides go through BestOf, so they are timed alike. The map must be
 * loaded first, because the trips and the path finder come from GameMapManager.
 */
#include <recastnavigation/DetourNavMeshBuilder.h>
#include <recastnavigation/DetourNavMeshQuery.h>

#include <algorithm>
#include <array>
#include <ctime>
#include <stdexcept>

#include "engine/asset/Asset.h"
#include "engine/base/Random.h"
#include "engine/base/Time.h"
#include "engine/lua/Describe.h"
#include "engine/path/NavMeshFile.h"
#include "engine/path/PathFinder.h"
#include "engine/scene/SceneObject.h"
#include "resource/bundles/ResourceManager.h"
#include "world/map/ClientAndServerCoordinateConverter.h"
#include "world/map/GameMapManager.h"

// Linked into the client for the benchmark "path": the player's path requests against Detour alone.
namespace game {
namespace {

using engine::Vector3;
using Trip = std::array<Vector3, 2>;

// Draws logical map coordinates again and again until a point has ground below the air wall, so
// the map needs such ground for this to return.
Vector3 RandomGround(engine::Random& random) {
    const GameMapManager& map = *GameMapManager::Instance();
    for (bool hasGround = false;;) {
        const Vector3 at = ClientAndServerCoordinateConverter::ServerToClient(
            {random.Range(0, map.mLogicWidth), random.Range(0, map.mLogicHeight)}, hasGround);
        if (hasGround && at.y < GameMapManager::AirWallHeight) return at;
    }
}

/// What the least user of Detour does: two nearest polygons, the corridor, and its corners.
class BareDetour {
public:
    explicit BareDetour(std::string_view bytes) {
        // The parameters of Detour point to arrays elsewhere, so file has to live until
        // dtCreateNavMeshData has copied them into the tile.
        const engine::NavMeshFile file(bytes);
        dtNavMeshCreateParams parameters = file.Parameters();
        unsigned char* tile = nullptr;
        int size = 0;
        dtCreateNavMeshData(&parameters, &tile, &size);
        // DT_TILE_FREE_DATA passes the tile's memory to mesh_, which frees it.
        mesh_.init(tile, size, DT_TILE_FREE_DATA);
        // A search takes about one node per polygon, so this many keep it from running out of
        // nodes on long trips.
        query_.init(&mesh_, parameters.polyCount + 1);
    }

    void Find(const Trip& trip) {
        // Half the size of the search box: polygons are looked for up to 2 to the sides and 4 up
        // and down.
        const Vector3 reach(2, 4, 2);
        std::array<dtPolyRef, 2> ends{};
        Trip on{};
        for (const std::size_t i : {0, 1}) {
            query_.findNearestPoly(&trip[i].x, &reach.x, &filter_, &ends[i], &on[i].x);
        }
        int length = 0;
        query_.findPath(ends[0], ends[1], &on[0].x, &on[1].x, &filter_, corridor_.data(), &length,
                        kLongest);
        // length goes in by value as the corridor's length and comes back as the number of
        // corners.
        query_.findStraightPath(&on[0].x, &on[1].x, corridor_.data(), length, &corners_[0].x,
                                nullptr, nullptr, &length, kLongest);
    }

private:
    static constexpr int kLongest = 1024;

    // query_ keeps a pointer to mesh_, so mesh_ stands first and is destroyed after it.
    dtNavMesh mesh_;
    dtNavMeshQuery query_;
    dtQueryFilter filter_;
    std::array<dtPolyRef, kLongest> corridor_{};
    std::array<Vector3, kLongest> corners_{};
};

/// Returns the milliseconds of the thread's processor time in the best of seven runs.
double BestOf(const auto& work) {
    const auto now = [] {
        timespec time{};
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
        return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
    };
    // Larger than a real run, so the first one replaces it. The minimum is taken because
    // disturbances only add time.
    double best = 1e9;
    for (int run = 0; run < 7; ++run) {
        const double start = now();
        work();
        best = std::min(best, now() - start);
    }
    return best;
}

struct PathRace {
    /// Returns the milliseconds of the requests, and those of Detour alone.
    static std::vector<double> Run(const std::string& navFile, int count) {
        engine::Random random;
        std::vector<Trip> trips;
        while (std::ssize(trips) < count)
            trips.push_back({RandomGround(random), RandomGround(random)});

        engine::PathFinder& finder = *GameMapManager::Instance()->MapNav();
        int found = 0;
        const auto done = engine::PathCallback::Closure(
            [&](const std::shared_ptr<engine::Path>& path) { found += path->error ? 0 : 1; });
        auto& seeker = engine::SceneObject::Create().Add<engine::Seeker>();
        const double requests = BestOf([&] {
            // Reset in each run, so that the check below sees the last run's answers and not the
            // sum of seven.
            found = 0;
            for (const Trip& trip : trips) seeker.StartPath(trip[0], trip[1], done);
            engine::Time::NextFrame();  // requests are answered in a later frame
            finder.OnFrame();
        });
        // Failed requests could end early and look fast. With a count of 200, at least 198 paths
        // must be found.
        if (found < count * 99 / 100) throw std::runtime_error("too many requests have failed");

        BareDetour detour(
            ResourceManager::Instance().LoadBundle<engine::TextAsset>(navFile)->Bytes());
        return {requests, BestOf([&] {
                    for (const Trip& trip : trips) detour.Find(trip);
                })};
    }
};

[[maybe_unused]] const bool isReady = [] {
    engine::Describe<PathRace>("PathRace").Static<&PathRace::Run>("Run");
    return true;
}();

}  // namespace
}  // namespace game
