/*
 * Tests path finding on small navigation meshes that NavFile builds in memory from a plan of
 * characters. The mesh tests read such a file and ask for a path directly, checking its length,
 * its height and where it ends, or they damage the bytes and expect a refusal. The Seeker test
 * goes through the scene instead: requests wait until frames run, and their callbacks add letters
 * to a string that shows order and number of the answers.
 */
#include <gtest/gtest.h>

#include <cmath>
#include <cstring>
#include <glm/geometric.hpp>

#include "engine/base/ByteReader.h"
#include "engine/path/NavMesh.h"
#include "engine/path/PathFinder.h"
#include "engine/scene/SceneObject.h"
#include "tests/engine/Frame.h"
#include "tests/engine/path/TestMesh.h"

namespace engine {
namespace {

// A way round a wall, and an island beside it.
const std::vector<std::string> kPlan = {".#.#.",  //
                                        ".#.##",  //
                                        "...##"};

// Read throws DataError for bad data, which the damage test relies on. The mesh is shared because
// a PathFinder holds it too.
std::shared_ptr<NavMesh> MeshOf(const std::string& file) {
    auto mesh = std::make_shared<NavMesh>();
    mesh->Read(file);
    return mesh;
}

TEST(NavMesh, APathLeadsRoundWallsInStepsOfAUnit) {
    std::vector<Vector3> points;
    // The start floats at y = 125, yet the path has to begin on the ground below it.
    ASSERT_TRUE(MeshOf(NavFile(kPlan))->FindPath({2, 125, 1}, {10, 0, 1}, points));
    EXPECT_EQ(points.front(), Vector3(2, 0, 1));
    EXPECT_EQ(points.back(), Vector3(10, 0, 1));
    float length = 0;
    for (std::size_t i = 1; i < points.size(); ++i) {
        const float step = glm::distance(points[i - 1], points[i]);
        EXPECT_LE(step, 1.001f);
        // The wall covers x from 4 to 8 and z from 0 to 8. The shortest way touches its corners,
        // so the limits are drawn in by 0.001.
        EXPECT_FALSE(points[i].x > 4.001f && points[i].x < 7.999f && points[i].z < 7.999f)
            << "in the wall";
        length += step;
    }
    // The way runs from (2, 1) to the corner (4, 8), along the wall to (8, 8) and down to (10, 1):
    // two slanted parts of 2 by 7 and 4 units between them.
    EXPECT_NEAR(length, 2 * std::hypot(2, 7) + 4, 0.01);
}

TEST(NavMesh, WaypointsFollowTheGroundOverAHill) {
    std::vector<Vector3> points;
    // Corner 2 lies at x = 8, so the ground rises from 0 at x = 4 to 4 at x = 8 and falls again to
    // 0 at x = 12.
    const auto ridge = [](int x, int) { return x == 2 ? 4 : 0; };
    ASSERT_TRUE(MeshOf(NavFile({"...."}, ridge))->FindPath({1, 0, 2}, {15, 0, 2}, points));
    // From x = 1 to 15 are 14 units on the plan, hence 15 points. Steps measured along the slope
    // would give more.
    ASSERT_EQ(points.size(), 15u);
    for (const Vector3 at : points)
        EXPECT_NEAR(at.y, std::max(4 - std::abs(at.x - 8), 0.0f), 0.01) << at.x;
}

TEST(NavMesh, APathEndsAsNearToItsGoalAsItCan) {
    // A goal off the reachable ground moves to the nearest point of it: x = 5 in the wall becomes
    // 4, and the island at x = 16 to 20 leaves the path at the edge x = 12. A goal far from any
    // ground, or one that is not a number, gives no path.
    const struct {
        const char* name;
        Vector3 goal;
        std::optional<Vector3> end;
    } cases[] = {
        {"the start itself", {2, 0, 2}, Vector3(2, 0, 2)},
        {"inside the wall", {5, 0, 2}, Vector3(4, 0, 2)},
        {"on the island", {18, 0, 2}, Vector3(12, 0, 2)},
        {"far from all ground", {60, 0, 2}, std::nullopt},
        {"not a number", {NAN, 0, 2}, std::nullopt},
    };
    const auto mesh = MeshOf(NavFile(kPlan));
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        std::vector<Vector3> points;
        // A refused request must also leave `points` empty, which the next check compares with the
        // missing end.
        ASSERT_EQ(mesh->FindPath({2, 0, 2}, c.goal, points), c.end.has_value());
        EXPECT_EQ(points.empty() ? std::nullopt : std::optional(points.back()), c.end);
    }
}

TEST(NavMesh, ADamagedFileIsRefused) {
    const std::string whole = NavFile({".."});
    // Every shorter beginning of the file, the empty one included, has to be refused rather than
    // read past its end.
    for (std::size_t size = 0; size < whole.size(); ++size) {
        EXPECT_THROW(MeshOf(whole.substr(0, size)), DataError) << size;
    }
    // The header takes 56 bytes, and the plan of two squares has 6 corners of 6 bytes. A polygon
    // takes 24 bytes: six corner slots, then six neighbour slots of two bytes, so neighbours start
    // at 12.
    constexpr std::size_t kPolygons = 56 + 6 * 6;
    const struct {
        const char* name;
        std::size_t at;
        std::uint32_t value;
    } cases[] = {
        {"a voxel without size", 32, 0},
        {"billions of detail vertices", 48, 0xFFFFFFFF},
        {"a vertex that does not exist", kPolygons, 600},
        {"a neighbour that does not exist", kPolygons + 12, 7},
        {"detail beyond the end", kPolygons + 2 * 24, 100},
        {"a detail triangle beyond its vertices", whole.size() - 4, 0x14000009},
    };
    for (const auto& c : cases) {
        std::string file = whole;
        // Four bytes are replaced even where the file has two-byte fields, so the neighbouring
        // field changes as well.
        std::memcpy(&file[c.at], &c.value, sizeof c.value);
        EXPECT_THROW(MeshOf(file), DataError) << c.name;
    }
}

TEST(Seeker, EveryRequestIsAnsweredOnceInALaterFrame) {
    SceneObject& map = SceneObject::Create();
    auto& first = map.Add<PathFinder>();
    first.data = MeshOf(NavFile(kPlan));
    auto& seeker = SceneObject::Create().Add<Seeker>();
    std::string answers;
    // The closure keeps its own copy of the letter but refers to `answers`, which must outlive all
    // requests. A path with an error adds '-' in place of the letter.
    const auto note = [&](char name) {
        return PathCallback::Closure([&answers, name](const std::shared_ptr<Path>& path) {
            answers += path->error ? '-' : name;
        });
    };

    seeker.StartPath({2, 0, 2}, {10, 0, 2}, note('a'));
    // This callback makes a new request while an answer is being delivered, so the finder's queue
    // must bear growing at that moment.
    seeker.StartPath({2, 0, 2}, {2, 0, 9}, PathCallback::Closure([&](const std::shared_ptr<Path>&) {
                         seeker.StartPath({2, 0, 2}, {2, 0, 9}, note('b'));
                     }));
    // Switching the seeker off does not cancel what it has already asked for.
    seeker.Owner().SetActive(false);
    EXPECT_EQ(answers, "");
    RunFrames(1);
    EXPECT_EQ(answers, "a");
    RunFrames(3);
    EXPECT_EQ(answers, "ab");

    seeker.StartPath({2, 0, 2}, {10, 0, 2}, note('c'));
    // The finder goes away with request 'c' still open. The request has to survive until another
    // finder appears, and is then answered with an error.
    DestroyNow(&first);
    map.Add<PathFinder>();
    RunFrames(3);
    EXPECT_EQ(answers, "ab-") << "the next map's finder answers, without a mesh so far";
}

}  // namespace
}  // namespace engine
