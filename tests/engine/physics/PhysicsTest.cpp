/*
 * Tests ray casts, overlaps and trigger messages against box and mesh colliders in a live scene.
 * Tests add colliders through the fixture, change their objects and ask Physics at once; queries
 * must follow such changes without a frame in between. Trigger messages are different: they arise
 * in Physics::RunFrame, which compares the present overlaps with those of the frame before. The
 * fixture empties the world after each test, because Physics and World are shared by all of them.
 */
#include <gtest/gtest.h>

#include <glm/geometric.hpp>
#include <string>
#include <vector>

#include "engine/asset/Template.h"
#include "engine/physics/BoxCollider.h"
#include "engine/physics/MeshCollider.h"
#include "engine/physics/Physics.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"
#include "tests/engine/Allocations.h"

namespace engine {
namespace {

class PhysicsTest : public testing::Test {
protected:
    // The order matters: objects are cleared and really deleted first, then a physics frame runs
    // on the empty world, so that no pair of the old test is left for the next one.
    ~PhysicsTest() override {
        World::Clear();
        DeletePending();
        Physics::RunFrame();
    }

    // The box keeps its default size, 1 unit along each axis, so its faces are 0.5 from the given
    // position. The callers' distances build on this.
    static BoxCollider& AddBox(const char* name, Vector3 position, int layer = 0) {
        SceneObject& object = SceneObject::Create(name);
        object.SetLayer(layer);
        object.GetTransform().SetPosition(position);
        return object.Add<BoxCollider>();
    }

    /// A slope of two triangles, 2 units wide, that rises by 2 towards +x.
    static MeshCollider& AddSlope() {
        Mesh& mesh = Asset::Make<Mesh>("slope");
        mesh.vertices = {{-1, -1, -1}, {-1, -1, 1}, {1, 1, 1}, {1, 1, -1}};
        // The third triangle names vertex 99, which does not exist; the collider has to cope with
        // it and still offer the other two.
        mesh.triangles = {{0, 1, 2, 0, 2, 3, 0, 1, 99}};
        mesh.Apply();
        auto& collider = SceneObject::Create("slope").Add<MeshCollider>();
        collider.SetMesh(&mesh);
        DestroyNow(&mesh);  // it has taken what it needs
        return collider;
    }
};

// A blank follows every name, the last one too, so expected strings end with a blank.
std::string NamesOf(const std::vector<RayHit>& hits) {
    std::string names;
    for (const RayHit& hit : hits) names += hit.object->Name() + " ";
    return names;
}

void ExpectNear(Vector3 a, Vector3 b) {
    EXPECT_NEAR(glm::distance(a, b), 0, 1e-3f) << a.x << ' ' << a.y << ' ' << a.z;
}

constexpr Ray kAlongZ{{0, 0, -10}, {0, 0, 5}};  // directions may have any length

TEST_F(PhysicsTest, RaysMeetShapesWhereTheyAreSeen) {
    // Turned by 45 degrees, the box has its edge at z = -0.7071, and 0.2 to the side the face is
    // met 0.2 later, at -0.5071. The stretched box is scaled before it is turned: its upper face
    // stays 0.5 from the centre and is met at 0.5 / cos 45 = 0.7071. Mirroring must not turn the
    // normal inwards.
    const struct {
        const char* name;
        void (*place)(Transform&);
        Ray ray;
        Vector3 point;
        Vector3 normal;
    } cases[] = {
        {"moved",
         [](Transform& t) {
             t.SetPosition({0, 0, 3});
         },
         kAlongZ,
         {0, 0, 2.5f},
         -kForward},
        {"turned",
         [](Transform& t) {
             t.SetEulerDegrees({0, 45, 0});
         },
         {{-0.2f, 0, -10}, kForward},
         {-0.2f, 0, -0.5071f},
         {-0.7071f, 0, -0.7071f}},
        {"stretched while turned",
         [](Transform& t) {
             t.SetLocalScale({4, 1, 1});
             t.SetEulerDegrees({0, 0, 45});
         },
         {{0, 10, 0}, -kUp},
         {0, 0.7071f, 0},
         {-0.7071f, 0.7071f, 0}},
        {"mirrored, far from the origin",
         [](Transform& t) {
             t.SetLocalScale({-2, 2, 2});
             t.SetPosition({4000, 0, 0});
         },
         {{0, 0, 0}, kRight},
         {3999, 0, 0},
         -kRight},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        BoxCollider& box = AddBox("box", {});
        // The collider exists before its object is moved, so the ray also proves that later
        // changes are taken up.
        c.place(box.GetTransform());
        const auto hit = Physics::RayCast(c.ray);
        ASSERT_TRUE(hit);
        ExpectNear(hit->point, c.point);
        ExpectNear(hit->normal, c.normal);
        // Distance is in world units, whatever the direction's length: kAlongZ has length 5.
        EXPECT_NEAR(hit->distance, glm::distance(c.ray.origin, c.point), 1e-3f);
        EXPECT_EQ(hit->collider.get(), &box);
        EXPECT_EQ(hit->object.get(), &box.Owner());
        // Otherwise the next case's ray could meet this box.
        DestroyNow(&box.Owner());
    }
}

TEST_F(PhysicsTest, TheGroundIsMetFromItsFrontOnly) {
    MeshCollider& slope = AddSlope();
    // The slope now spans x and z from -10 to 10 and rises from y = 4 to 6. At x = 5 it is at 5.5,
    // and a rise of 2 over 20 gives the normal (-0.1, 1, 0) before scaling to length 1.
    slope.GetTransform().SetLocalScale({10, 1, 10});
    slope.GetTransform().SetPosition({0, 5, 0});
    auto hit = Physics::RayCast({{5, 500, 10}, -kUp}, 2000);  // the very edge
    ASSERT_TRUE(hit);
    ExpectNear(hit->point, {5, 5.5f, 10});
    ExpectNear(hit->normal, Normalized({-0.1f, 1, 0}));
    EXPECT_FALSE(Physics::RayCast({{5, -500, 0}, kUp}));
    // The surface is 500 - 5.5 = 494.5 away, just beyond the limit.
    EXPECT_FALSE(Physics::RayCast({{5, 500, 0}, -kUp}, 494));
    EXPECT_FALSE(Physics::RayCast({{10.1f, 500, 0}, -kUp}));
    // From where a ray ended, another one goes on.
    AddBox("roof", {5, 9, 0});
    // The second ray starts on the slope itself and must not meet it again. The roof's underside
    // is at 8.5, 3 above 5.5.
    hit = Physics::RayCast({Physics::RayCast({{5, 8, 0}, -kUp})->point, kUp});
    ASSERT_TRUE(hit);
    EXPECT_NEAR(hit->distance, 3, 1e-3f);
}

TEST_F(PhysicsTest, TemplatesBringTheirShapes) {
    SceneObject* made = ParseTemplate(R"({"components": [
        {"class": "BoxCollider", "center": [0, 0, 2], "size": [1, 1, 2]},
        {"class": "BoxCollider", "isTrigger": true},
        {"class": "MeshCollider", "mesh": null}]})",
                                      "box");
    // The template itself is not part of the scene, so its colliders stay out of reach.
    EXPECT_FALSE(Physics::RayCast(kAlongZ));
    SceneObject& copy = Instantiate(*made);
    // A copy shares the shape that was made for the template.
    made->Get<MeshCollider>()->SetMesh(&Mesh::Square());
    Instantiate(*made).GetTransform().SetPosition({0, 0, -5});
    // The second copy, at z = -5, is met at its square after 5 and at its box after 6. The first
    // copy has no mesh; its box reaches from z = 1 to 3 and is met after 11. The trigger boxes
    // give no hits.
    const auto hits = Physics::RayCastAll(kAlongZ);
    ASSERT_EQ(hits.size(), 3u);
    EXPECT_NEAR(hits[0].distance, 5, 1e-4f);
    EXPECT_EQ(hits[2].object.get(), &copy);
    EXPECT_NEAR(hits[2].distance, 11, 1e-4f);
    DestroyNow(made);
}

TEST_F(PhysicsTest, AllHitsComeNearestFirst) {
    AddBox("far", {0, 0, 9}, 3);
    AddBox("near", {0, 0, 1});
    AddBox("middle", {0, 0, 5}, 3);
    AddBox("aside", {2, 0, 5});
    // A ray that starts inside a box does not report that box.
    AddBox("around the start", {0, 0, -10});
    AddBox("trigger", {0, 0, 2}).isTrigger = true;
    // Scaled to nothing along two axes, this box has no volume and is passed over.
    AddBox("flat", {0, 0, 3}).GetTransform().SetLocalScale({0, 1, 0});
    EXPECT_EQ(NamesOf(Physics::RayCastAll(kAlongZ)), "near middle far ");
    // The front faces are 10.5, 14.5 and 18.5 away, so a limit of 15 drops the last one.
    EXPECT_EQ(NamesOf(Physics::RayCastAll(kAlongZ, 15)), "near middle ");
    EXPECT_EQ(NamesOf(Physics::RayCastAll(kAlongZ, Physics::kUnlimited, 1 << 3)), "middle far ");
    EXPECT_EQ(Physics::RayCast(kAlongZ)->object->Name(), "near");
    EXPECT_EQ(Physics::RayCast(kAlongZ, Physics::kUnlimited, 1 << 3)->object->Name(), "middle");
    // A direction of zero length leads nowhere and gives no hits instead of dividing by zero.
    EXPECT_TRUE(Physics::RayCastAll({{0, 0, -10}, {0, 0, 0}}).empty());
}

TEST_F(PhysicsTest, AnswersFollowWhatBecomesOfTheObject) {
    SceneObject& parent = SceneObject::Create();
    BoxCollider& box = AddBox("box", {});
    box.GetTransform().SetParent(&parent.GetTransform());
    const auto isHit = [] { return Physics::RayCast(kAlongZ).has_value(); };
    EXPECT_TRUE(isHit());
    parent.GetTransform().SetPosition({5, 0, 0});
    EXPECT_FALSE(isHit());
    // The centre's shift of -5 cancels the parent's 5, which brings the box back into the ray.
    box.SetCenter({-5, 0, 0});
    EXPECT_TRUE(isHit());
    EXPECT_EQ(box.WorldBounds().center, Vector3(0));
    box.SetEnabled(false);
    EXPECT_FALSE(isHit());
    box.SetEnabled(true);
    EXPECT_TRUE(isHit());
    parent.SetActive(false);
    EXPECT_FALSE(isHit());
    parent.SetActive(true);
    EXPECT_TRUE(isHit());
    DestroyNow(&parent);
    EXPECT_FALSE(isHit());
}

TEST_F(PhysicsTest, CollidersMayGoBeforeAnybodyHasAsked) {
    // The collider is gone before a query or frame could take it in, so it must not turn up later.
    DestroyNow(&AddBox("first", {0, 0, -4}).Owner());
    BoxCollider& second = AddBox("second", {0, 0, -2});
    AddBox("third", {});
    EXPECT_EQ(NamesOf(Physics::RayCastAll(kAlongZ)), "second third ");
    // One collider leaves and another arrives between two queries; the next query has to apply
    // both changes.
    DestroyNow(&second.Owner());
    AddBox("fourth", {0, 0, 2});
    EXPECT_EQ(NamesOf(Physics::RayCastAll(kAlongZ)), "third fourth ");
}

TEST_F(PhysicsTest, OverlapsAreExact) {
    BoxCollider& box = AddBox("box", {}, 3);
    box.GetTransform().SetEulerDegrees({0, 0, 45});
    MeshCollider& slope = AddSlope();
    slope.GetTransform().SetPosition({10, 0, 0});
    const auto count = [](Vector3 center, unsigned mask = ~0u) {
        return Physics::Overlap({center, Vector3(0.1f)}, mask).size();
    };
    // Turned by 45 degrees, the box reaches 0.7071 along x, so 0.6 is inside. At (0.5, 0.5) even a
    // point 0.1 nearer on both axes has the sum 0.8, still above 0.7071.
    EXPECT_EQ(count({0.6f, 0, 0}), 1u);
    EXPECT_EQ(count({0.5f, 0.5f, 0}), 0u);  // in its bounds only
    EXPECT_EQ(count({0.6f, 0, 0}, 1), 0u);
    EXPECT_EQ(count({10.5f, 0.5f, 0}), 1u);
    // A mesh counts as a surface without an inside: a place 1 unit below the slope touches
    // nothing.
    EXPECT_EQ(count({10.5f, -0.5f, 0}), 0u);
    EXPECT_EQ(Physics::Overlap({{5, 0, 0}, Vector3(100)}).size(), 2u);
}

// Writes each trigger message as a sign and a name: + for entering, = for staying, - for leaving.
// Thus a test can compare a whole frame, order included, with one string.
struct Watcher : Component {
    void OnTriggerEnter(Collider& other) override { seen += "+" + other.Owner().Name(); }
    void OnTriggerStay(Collider& other) override { seen += "=" + other.Owner().Name(); }
    // The other collider may have been destroyed since the last frame; the pointer is then null
    // and there is no name to ask for.
    void OnTriggerExit(Collider* other) override {
        seen += "-" + (other != nullptr ? other->Owner().Name() : "gone");
    }
    std::string AfterFrame() {
        seen.clear();
        Physics::RunFrame();
        return seen;
    }
    std::string seen;
};

TEST_F(PhysicsTest, TriggersTellWhoComesAndGoes) {
    BoxCollider& trigger = AddBox("trigger", {});
    trigger.isTrigger = true;
    auto& watcher = trigger.Owner().Add<Watcher>();
    trigger.Owner().Add<BoxCollider>();  // its own does not count
    // Two unit boxes touch while their centres are less than 1 apart along x: 0.9 is in, 1.1 is
    // out.
    BoxCollider& a = AddBox("a", {0.9f, 0, 0});
    BoxCollider& b = AddBox("b", {5, 0, 0});
    EXPECT_EQ(watcher.AfterFrame(), "+a");
    EXPECT_EQ(watcher.AfterFrame(), "=a");
    a.GetTransform().SetPosition({1.1f, 0, 0});
    b.GetTransform().SetPosition({0, 0.5f, 0});
    // Within one frame, leaving is told before entering.
    EXPECT_EQ(watcher.AfterFrame(), "-a+b");
    // Switching the trigger off ends its overlaps like moving away does, and switching it on
    // starts them anew with an enter.
    trigger.SetEnabled(false);
    EXPECT_EQ(watcher.AfterFrame(), "-b");
    trigger.SetEnabled(true);
    EXPECT_EQ(watcher.AfterFrame(), "+b");
    DestroyNow(&b.Owner());
    EXPECT_EQ(watcher.AfterFrame(), "-gone");
    EXPECT_EQ(watcher.AfterFrame(), "");
}

TEST_F(PhysicsTest, AQuietFrameAllocatesNothing) {
    BoxCollider& trigger = AddBox("trigger", {});
    trigger.isTrigger = true;
    trigger.Owner().Add<Watcher>();
    AddBox("a", {0.5f, 0, 0});
    // The first frames bring the enter message and let the internal lists grow to their size.
    for (int i = 0; i < 3; ++i) Physics::RunFrame();
    // The watcher adds "=a" in every frame, 200 characters in 100 frames. Reserving room keeps its
    // own string from allocating.
    trigger.Owner().Get<Watcher>()->seen.reserve(1000);
    const int before = Allocations();
    for (int i = 0; i < 100; ++i) {
        Physics::RunFrame();
        Physics::RayCast(kAlongZ);
    }
    EXPECT_EQ(Allocations(), before);
}

}  // namespace
}  // namespace engine
