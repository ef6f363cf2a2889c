#include <gtest/gtest.h>

#include "core/config/AppConst.h"
#include "core/events/EventConnLua.h"
#include "core/events/EventNameDefine.h"
#include "engine/base/Log.h"
#include "engine/scene/SceneObject.h"
#include "script/lua/LuaComponent.h"
#include "script/lua/LuaRequireManager.h"
#include "tests/engine/Frame.h"
#include "tests/script/Scripts.h"

namespace game {
namespace {

constexpr const char* kBell = R"(
sound = sound or "ding"
function Awake() calls = calls .. "awake " end
function OnEnable() calls = calls .. "enable " end
function Start() calls = calls .. "start " end
function Update() frames = (frames or 0) + 1 end
function OnDisable() calls = calls .. "disable " end
function OnDestroy() calls = calls .. "destroy" end
function Ring(times) return sound:rep(times), gameObject.name end
function onEvent(id, text) heard = id .. text end
)";

/// What a window gives to its module.
class Window : public engine::Component, public LuaModuleSource {
public:
    void FillModule(const engine::LuaTable& module) override { module.Set("sound", "dong"); }
};

struct LuaComponentTest : testing::Test {
    const Package package{{{kScripts + "Thing.velt3d/Bell.lua", kBell},
                           {kScripts + "Thing.velt3d/Bad.lua", "error('no good')"}}};
    const std::string path = "LuaLogic/Thing/Bell.lua";
    engine::LogCapture log;
};

TEST_F(LuaComponentTest, AModuleFollowsTheLifeOfItsObject) {
    RunScript("calls = '' function print_calls() return calls end");
    engine::SceneObject& object = engine::SceneObject::Create("bell");
    object.SetActive(false);
    object.Add<Window>();
    auto& component = object.Add<LuaComponent>();
    component.filePath = path;
    object.SetActive(true);
    const LuaTable module = LuaComponent::GetLuaComponent(&object);
    ASSERT_NE(module, nullptr);
    engine::RunFrames(3);
    EXPECT_EQ(module->Get("frames").Text(), "3");

    const auto rung = component.CallLuaFunction("Ring", {2});
    ASSERT_TRUE(rung);
    EXPECT_EQ(rung->at(0), "dongdong");
    EXPECT_EQ(rung->at(1), "bell");
    EXPECT_FALSE(component.CallLuaFunction("Toll", {}));
    object.SendMessage("onEvent", std::array{engine::Value::List({7, "x"})});
    EXPECT_EQ(module->Get("heard"), "7x");
    RunScript("function soundOf(it) return Core.LuaComponent.GetLuaVariables(it, 'sound') end");
    EXPECT_EQ(component.CallLuaFunction("soundOf", {&object})->at(0), "dong");

    object.SetActive(false);
    engine::DestroyNow(&object);
    // The globals of a file are its own; it sees those of the game.
    EXPECT_EQ(module->Get("calls"), "awake enable start disable destroy");
    EXPECT_EQ(Eval("calls"), "");
    EXPECT_EQ(log.Take(), std::vector<std::string>());
}

TEST_F(LuaComponentTest, AddedInPlayItHasMissedItsCreation) {
    RunScript("calls = ''");
    engine::SceneObject& object = engine::SceneObject::Create("bell");
    const LuaTable module = LuaComponent::AddLuaComponent(object, path);
    engine::RunFrames();
    EXPECT_EQ(module->Get("calls"), "start ");

    // Loaded anew in place; whoever holds the old module is told.
    static int told;
    told = 0;
    const auto tell = EventConnLuaHandler::Closure([](const DataPacket::Pointer&) { ++told; });
    EventConnLua::Instance().RegistEvent(EventNameDefine::EVENT_REFRESH_LUA_SCRIPTS, "test", tell);
    object.Get<LuaComponent>()->RefreshScripts();
    EXPECT_EQ(told, 1);
    EXPECT_NE(LuaComponent::GetLuaComponent(&object), module);
    engine::RunFrames();
    EXPECT_EQ(module->Get("frames").Text(), "1");
    EventConnLua::Instance().RemoveEvent(EventNameDefine::EVENT_REFRESH_LUA_SCRIPTS, "test", tell);
    engine::DestroyNow(&object);
}

TEST_F(LuaComponentTest, AFaultyFileLeavesTheObjectAlone) {
    for (const char* file : {"LuaLogic/Thing/Bad", "LuaLogic/Thing/None"}) {
        engine::SceneObject& object = engine::SceneObject::Create("bad");
        object.SetActive(false);
        object.Add<LuaComponent>().filePath = file;
        object.SetActive(true);
        engine::RunFrames(2);
        const std::string told = testing::PrintToString(log.Take());
        EXPECT_NE(told.find(file[15] == 'B' ? "Bad:1: no good" : file), std::string::npos) << told;
        engine::DestroyNow(&object);
    }
}

TEST(LuaRequireManager, NamesOfFiles) {
    const struct {
        const char* path;
        const char* chunk;
        const char* file;
    } cases[] = {
        {"LuaLogic/Manager/other_data/GameDataLoad.lua", "GameDataLoad",
         "LuaLogic/Manager/other_data/GameDataLoad.lua"},
        {"a/b", "b", "a/b.lua"},
        {"plain.lua", "plain.lua", "plain.lua"},
        {"a/b.c.lua", "b.c", "a/b.c.lua"},
        {"a/b.lua.txt", "b.lua", "a/b.lua.txt"},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.path);
        EXPECT_EQ(LuaRequireManager::GetPathFileName(c.path), c.chunk);
        EXPECT_EQ(LuaRequireManager::WithEnding(c.path), c.file);
    }
    // Scripts of activities lie in the data folder and are never scrambled.
    const TemporaryFolder folder;
    engine::Device::SetPaths(folder.Path(), folder.Path());
    folder.Write("quennadrel/ActivityScript/Spring.lua", "return 'blossom'");
    const std::string path = AppConst::LocalActivityDir() + "Spring";
    EXPECT_EQ(LuaRequireManager::Instance().GetLuaContextByte(path), "return 'blossom'");
    EXPECT_EQ(LuaRequireManager::GetLuaContext(path), "return 'blossom'");

    folder.Write("Outside.lua", "return 'secret'");
    const std::string activities = AppConst::LocalActivityDir();
    for (const std::string& escape :
         {activities + "../../Outside", activities + "..\\..\\Outside",
          "/" + activities + "../../Outside", folder / "Outside.lua" + '\0' + activities,
          activities + "../../Outside.lua" + '\0'}) {
        SCOPED_TRACE(escape);
        EXPECT_THROW(LuaRequireManager::Instance().GetLuaContextByte(escape),
                     std::invalid_argument);
        EXPECT_THROW(LuaRequireManager::GetLuaContext(escape), std::invalid_argument);
    }
}

}  // namespace
}  // namespace game
