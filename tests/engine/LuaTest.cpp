/*
 * Runs scripts against C++ classes that have been described to Lua and compares what they return.
 * One test finds, moves and renames an object of the scene; the other describes a small class of
 * its own and checks which overload the arguments choose.
 */
#include <gtest/gtest.h>

#include "engine/lua/Describe.h"
#include "engine/lua/Lua.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"

namespace engine {
namespace {

TEST(Lua, ScriptsReachDescribedClasses) {
    Lua lua;
    lua.ExposeClasses("Core", "UIMgr");
    SceneObject& box = SceneObject::Create("box");
    const ValueList results = lua.Run(R"(
        local Core = Core.UIMgr
        local box = Core.SceneObject.Find("box")
        box.transform.position = Core.Vector3(1, 2, 3) + Core.Vector3(1, 0, 0)
        box.name = "crate"
        return box == Core.SceneObject.Find("crate"), box.transform.position.x, box.transform.gameObject == box
    )",
                                      "test");
    // The two vectors are added before the assignment, so x is 1 + 1 = 2. Comparing objects in the
    // script compares the C++ object behind them, whichever way it was reached.
    EXPECT_EQ(results, (ValueList{true, ScriptNumber::Real(2), true}));
    EXPECT_EQ(box.Name(), "crate");
    DestroyNow(&box);
    FreeBuried();
}

struct Chooser {
    static std::string Whole(std::int64_t) { return "whole"; }
    static std::string Boxed(const Value& value) { return std::string(value.KindName()); }
    static bool IsLeftOut(Object* object) { return object == nullptr; }
};

TEST(Lua, ArgumentsChooseAmongOverloads) {
    // Both functions get the same name, so the argument decides. 3 and 6 / 2 are whole in value
    // and choose the integer one; true and 0.5 fall to the boxed one, which names their kind.
    Describe<Chooser>("Chooser")
        .Static<&Chooser::Whole>("Choose")
        .Static<&Chooser::Boxed>("Choose")
        .Static<&Chooser::IsLeftOut>("IsLeftOut", nullptr);
    Lua lua;
    lua.ExposeClasses("Core", "UIMgr");
    const ValueList results = lua.Run(R"(
        local Choose = Core.UIMgr.Chooser.Choose
        return Choose(3), Choose(6 / 2), Choose(true), Choose(0.5), Core.UIMgr.Chooser.IsLeftOut()
    )",
                                      "test");
    EXPECT_EQ(results, (ValueList{"whole", "whole", "bool", "number", true}));
}

}  // namespace
}  // namespace engine
