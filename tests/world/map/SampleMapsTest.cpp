#include <fmt/format.h>

#include <random>
#include <sstream>
#include <vector>

#include "engine/path/NavMesh.h"
#include "engine/path/PathFinder.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Layers.h"
#include "tests/world/map/MapTest.h"
#include "world/map/ClientAndServerCoordinateConverter.h"

namespace game {
namespace {

using Cells = ClientAndServerCoordinateConverter;
using engine::Vector2;
using engine::Vector3;

constexpr float kWalkingSpeed = 4.75f;

/// The parameter is a scene id.
struct SampleMapsTest : MapTest, testing::WithParamInterface<int> {
    void SetUp() override {
        if (GetParam() != kTown) Travel(GetParam());
    }

    /// Returns the cells that Lua code adds with `add(x, y)`; `map` is the scene's row of the
    /// table.
    static std::vector<Vector2> Places(const std::string& code) {
        std::istringstream numbers(RunScript(fmt::format(R"(
            local maps, scene, found = require("LuaLogic/Data/Maps"), {}, ""
            local map = maps[scene]
            local function add(x, y) found = found .. x .. " " .. y .. " " end
            {}
            return found)",
                                                         GetParam(), code))
                                       .Text());
        std::vector<Vector2> places;
        for (Vector2 cell; numbers >> cell.x >> cell.y;) places.push_back(cell);
        return places;
    }

    /// The height at which a ray meets the floor of that point's cell, in the corner where the
    /// height grid has its value.
    static float FloorOfTaps(Vector3 point) {
        const Vector2 cell = glm::floor(Cells::ClientToServer(point));
        Vector3 above = Cells::ServerToClient(cell + 0.05f);
        above.y = 500;
        const auto hit = engine::Physics::RayCast({above, -engine::kUp}, 1000,
                                                  engine::Layers::Mask(Map().m_HitLayer->Layer()));
        return hit ? hit->point.y : 0;
    }

    /// Returns the length of the path, which must arrive and must not leave the floor.
    static float Walk(Vector2 from, Vector2 to) {
        SCOPED_TRACE(fmt::format("from {} {} to {} {}", from.x, from.y, to.x, to.y));
        std::vector<Vector3> way;
        const Vector3 goal = Cells::ServerToClient(to);
        if (!Map().MapNav()->data->FindPath(Cells::ServerToClient(from), goal, way)) {
            ADD_FAILURE() << "no path";
            return 0;
        }
        EXPECT_LT(glm::distance(way.back(), goal), 1);
        float length = 0;
        for (std::size_t i = 1; i < way.size(); ++i) {
            length += glm::distance(way[i - 1], way[i]);
            for (const float part : {0.25f, 0.5f, 0.75f, 1.0f}) {
                const Vector3 at = glm::mix(way[i - 1], way[i], part);
                EXPECT_NEAR(Map().SampleHeight(at.x, at.z), at.y, 0.5f) << at.x << " " << at.z;
            }
        }
        return length;
    }
};

TEST_P(SampleMapsTest, ClientAndServerAndTapsAgreeOnTheGround) {
    std::mt19937 dice(7);
    std::uniform_real_distribution<float> across(-0.51f, 0.51f);  // also beyond the edges
    const Vector2 size = Places("add(map.size[1], map.size[2])").at(0);
    std::vector<Vector3> points;
    while (points.size() < 10'000) {
        points.emplace_back(across(dice) * size.x / 4, 0, across(dice) * size.y / 4);
    }
    // Chance would hardly hit the invisible walls.
    for (const Vector2 cell : Places(R"(for _, wall in ipairs(map.walls or {}) do
            for x = wall[1] - 3, wall[3] + 3 do for y = wall[2] - 3, wall[4] + 3 do add(x, y) end end
        end)")) {
        points.push_back(Cells::ServerToClient(cell + 0.5f));
    }

    int walkable = 0;
    for (std::size_t first = 0; first < points.size(); first += 200) {
        const std::size_t end = std::min(first + 200, points.size());
        std::string order = fmt::format("ground {}", GetParam());
        for (std::size_t i = first; i < end; ++i) {
            const glm::ivec2 cell = glm::floor(Cells::ClientToServer(points[i]));
            order += fmt::format(" {} {}", cell.x, cell.y);
        }
        std::istringstream answer(Server(order));
        for (std::size_t i = first; i < end; ++i) {
            SCOPED_TRACE(fmt::format("at {} {}", points[i].x, points[i].z));
            bool isFree = false;
            float serverHeight = 0;
            char sign = 0;
            ASSERT_TRUE(answer >> isFree >> sign >> serverHeight >> sign);
            const float height = Map().SampleHeight(points[i].x, points[i].z);
            const bool isWall = height == GameMapManager::AirWallHeight;
            ASSERT_EQ(height > 0 && !isWall, isFree);
            if (!isWall) ASSERT_NEAR(height, serverHeight, 0.002f);
            if (isFree) ASSERT_NEAR(FloorOfTaps(points[i]), height, 0.03f);
            walkable += isFree;
        }
    }
    EXPECT_GT(walkable, 1000);
}

TEST_P(SampleMapsTest, EveryListedPlaceIsReachable) {
    const std::vector<Vector2> places = Places(R"(
        add(map.arrival[1], map.arrival[2])
        for _, it in ipairs(map.portals) do add(it[1], it[2]) end
        for _, it in ipairs(map.people) do add(it[2], it[3]) end
        for _, it in pairs(map.marks) do add(it[1], it[2]) end
        for _, spot in ipairs(map.spots) do
            for _, it in ipairs(spot.at) do add(it[1], it[2]) end
        end
        for _, other in pairs(maps) do
            for _, it in ipairs(other.portals) do
                if it.to == scene then add(it.at[1], it.at[2]) end
            end
        end)");
    ASSERT_GT(places.size(), 4u);
    for (const Vector2 place : places) {
        EXPECT_LT(Walk(places.front(), place) / kWalkingSpeed, 35) << place.x << " " << place.y;
    }

    // Simulated players walk the legs of a stroll straight.
    for (const Vector2 cell : Places(R"(for _, stroll in ipairs(map.strolls) do
            for i, from in ipairs(stroll) do
                local to = stroll[i % #stroll + 1]
                for t = 0, 1, 1 / 128 do add(from[1] + (to[1] - from[1]) * t, from[2] + (to[2] - from[2]) * t) end
            end
        end)")) {
        bool hasFloor = false;
        Cells::ServerToClient(cell, hasFloor);
        ASSERT_TRUE(hasFloor) << cell.x << " " << cell.y;
    }
}

INSTANTIATE_TEST_SUITE_P(Scenes, SampleMapsTest, testing::Values(1001, 1002, 1003, 1004));

}  // namespace
}  // namespace game
