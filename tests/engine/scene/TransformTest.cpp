/*
 * Checks the placement arithmetic of transforms against numbers worked out by hand, and the tree
 * they form. The fixture gives each test a fresh root object and ends the world afterwards, so
 * nothing carries over between tests. Most tests change a parent or child and read the result back
 * in world or local terms, which covers both directions of the conversion.
 */
#include <gtest/gtest.h>

#include <glm/geometric.hpp>

#include "engine/base/Log.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"

namespace engine {
namespace {

void ExpectNear(Vector3 value, Vector3 expected) {
    EXPECT_LT(glm::distance(value, expected), 1e-4f)
        << value.x << ", " << value.y << ", " << value.z << " instead of " << expected.x << ", "
        << expected.y << ", " << expected.z;
}

// The test library builds a new fixture for each test, so the root is made before the test body
// and goes with the world in TearDown.
class TransformTest : public testing::Test {
protected:
    void TearDown() override { World::Quit(); }

    static Transform& Make(const char* name, Transform* under = nullptr) {
        return SceneObject::Create(name, under).GetTransform();
    }
    // Joins the names of the direct children in order, so one string comparison checks both
    // membership and order.
    static std::string Children(const Transform& parent) {
        std::string names;
        for (std::size_t i = 0; i < parent.ChildCount(); ++i) {
            names += parent.Child(i)->Owner().Name();
        }
        return names;
    }

    Transform& root = Make("root");
};

TEST_F(TransformTest, WorldPlacementsCombineThoseOfTheParents) {
    root.SetLocalPosition({10, 0, 0});
    root.SetLocalEulerDegrees({0, 90, 0});
    root.SetLocalScale({2, 2, 2});
    Transform& child = Make("child", &root);
    child.SetLocalPosition({0, 0, 3});
    child.SetLocalEulerDegrees({0, 90, 0});
    // The child's 3 forward is doubled to 6 and turned from forward to right by the root, and 10
    // is added: 16. The two quarter turns make a half turn, hence the reversed forward.
    ExpectNear(child.Position(), {16, 0, 0});
    ExpectNear(child.Forward(), -kForward);
    ExpectNear(child.WorldScale(), {2, 2, 2});
    ExpectNear(child.ToWorld({0, 0, 1}), {16, 0, -2});
    ExpectNear(child.ToLocal({16, 0, -2}), {0, 0, 1});

    root.SetLocalPosition({0, 0, 0});
    ExpectNear(child.Position(), {6, 0, 0});
    child.SetPosition({6, 0, -4});
    // Undoing the root's turn makes 6 along the world's x a local z of 6, and -4 along z a local x
    // of 4. Halving by the scale gives 2 and 3.
    ExpectNear(child.LocalPosition(), {2, 0, 3});
    child.SetEulerDegrees({0, 0, 0});
    ExpectNear(child.LocalEulerDegrees(), {0, 270, 0});
}

TEST_F(TransformTest, NewParentKeepsTheWorldOrTheLocalPlace) {
    root.SetLocalPosition({5, 0, 0});
    root.SetLocalEulerDegrees({0, 90, 0});
    root.SetLocalScale({2, 2, 2});
    Transform& child = Make("child");
    child.SetLocalPosition({5, 0, 4});
    child.SetParent(&root);
    ExpectNear(child.Position(), {5, 0, 4});
    // The offset from the root is 4 along z, which is -4 along its turned x axis, and -2 after the
    // scale of 2.
    ExpectNear(child.LocalPosition(), {-2, 0, 0});
    ExpectNear(child.LocalScale(), {0.5f, 0.5f, 0.5f});
    ExpectNear(child.Forward(), kForward);
    // With false the local numbers stay and the world place gives way, so -2 is now read without a
    // parent.
    child.SetParent(nullptr, false);
    ExpectNear(child.Position(), {-2, 0, 0});
}

TEST_F(TransformTest, TheVersionChangesWhenAParentMoves) {
    Transform& child = Make("child", &root);
    const unsigned before = child.Version();
    EXPECT_EQ(child.Version(), before);
    root.SetLocalPosition({1, 0, 0});
    root.SetLocalPosition({2, 0, 0});
    // Only a difference is asked for, not how far the version moves after two changes without a
    // read in between.
    EXPECT_NE(child.Version(), before);
    ExpectNear(child.Position(), {2, 0, 0});
}

TEST_F(TransformTest, HiddenByScaleZeroNothingBreaks) {
    // With two axes scaled to zero, world values cannot be divided back into local ones, yet what
    // is stored has to remain finite.
    root.SetLocalScale({0, 1, 0});
    Transform& child = Make("child");
    child.SetLocalPosition({1, 2, 3});
    child.SetParent(&root);
    child.SetPosition({4, 5, 6});
    for (const Vector3 each : {child.LocalPosition(), child.LocalScale(), child.Position()}) {
        EXPECT_TRUE(std::isfinite(each.x) && std::isfinite(each.y) && std::isfinite(each.z));
    }
    root.SetLocalScale({1, 1, 1});
    // The child's own scale has survived under the hidden parent, so it reappears at its old size.
    ExpectNear(child.LocalScale(), {1, 1, 1});
}

TEST_F(TransformTest, ChildrenKeepTheirOrder) {
    Transform& a = Make("a", &root);
    Make("b", &root);
    Transform& c = Make("c", &root);
    EXPECT_EQ(Children(root), "abc");
    // An index past the end counts as the last place: "bca". Moving c to the front then gives
    // "cba".
    a.SetSiblingIndex(99);
    c.SetSiblingIndex(0);
    EXPECT_EQ(Children(root), "cba");
    EXPECT_EQ(a.SiblingIndex(), 2u);
    // Leaving and coming back loses the old place, as a new child goes to the end.
    c.SetParent(nullptr);
    c.SetParent(&root);
    EXPECT_EQ(Children(root), "bac");

    LogCapture log;
    root.SetParent(&c);
    EXPECT_EQ(root.Parent(), nullptr);
    EXPECT_EQ(log.Take().size(), 1u) << "a loop is refused";
}

TEST_F(TransformTest, PathsLeadThroughNames) {
    Make("a", &root);
    Transform& second = Make("a", &root);  // the first "a" has no such child
    Transform& odd = Make("b (1)", &second);
    odd.Owner().SetActive(false);
    // The search has to go on to the second "a" after the first one leads nowhere, and it finds
    // inactive objects too.
    EXPECT_EQ(root.FindChild("a/b (1)"), &odd);
    EXPECT_EQ(root.FindChild(""), &root);
    // In turn: a grandchild without its parent, part of a name, a leading slash, and the starting
    // object's own name.
    for (const char* path : {"b (1)", "a/b", "/a", "root"}) {
        EXPECT_EQ(root.FindChild(path), nullptr) << path;
    }
}

TEST_F(TransformTest, TurnsAndMoves) {
    root.SetPosition({1, 0, 0});
    root.SetEulerDegrees({0, 30, 0});
    const Quaternion before = root.Rotation();
    root.LookAt({1, 0, 0});
    root.SetForward({0, 0, 0});
    // Exact equality holds because the rotation is left untouched, not computed again.
    EXPECT_EQ(root.Rotation(), before) << "its own place is no direction";
    root.SetForward({0, 0, -2});
    ExpectNear(root.Forward(), -kForward);
    // Steps follow the object's own axes unless false is passed. It faces backwards here, so one
    // step forward lowers z.
    root.Translate({0, 0, 1});
    ExpectNear(root.Position(), {1, 0, -1});
    root.Translate({0, 0, 1}, false);
    ExpectNear(root.Position(), {1, 0, 0});
    root.RotateAround({0, 0, 0}, kUp, 90);
    ExpectNear(root.Position(), {0, 0, -1});
    ExpectNear(root.Forward(), -kRight);
    root.SetRotation(EulerRotation({90, 0, 0}));
    root.Rotate(kUp, 90);
    // Pitched by 90 degrees, the object's own up axis lies along the world's forward, so a turn
    // about it lifts the right side up. About the world's up, below, the right side swings
    // backwards instead.
    ExpectNear(root.Right(), kUp);
    root.SetRotation(EulerRotation({90, 0, 0}));
    root.Rotate(kUp, 90, false);
    ExpectNear(root.Right(), -kForward);
}

}  // namespace
}  // namespace engine
