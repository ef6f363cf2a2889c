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
    EXPECT_EQ(results, (ValueList{true, ScriptNumber::Real(2), true}));
    EXPECT_EQ(box.Name(), "crate");
    DestroyNow(&box);
    FreeBuried();
}

}  // namespace
}  // namespace engine
