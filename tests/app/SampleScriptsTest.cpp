#include <map>

#include "combat/commands/ActionFacade.h"
#include "combat/commands/HandleBehaviours.h"
#include "script/lua/ScriptCalls.h"
#include "tests/support/ClientTest.h"

namespace game {
namespace {

using SampleScripts = ClientTest;

TEST_F(SampleScripts, QueriesAcceptUnknownIds) {
    const LuaTable data =
        LuaComponent::DoLuaContext(LuaComponent::BeforeDoString(), GameDataLoad::LUA_FILE_PATH);
    int queries = 0;
    for (const auto& [name, function] : data->Entries()) {
        const auto* query = function.If<std::shared_ptr<engine::LuaFunction>>();
        if (query == nullptr) continue;
        ++queries;
        for (const int number : {0, 1, 101, 1001, 1102}) {
            SCOPED_TRACE(name.Text() + " " + std::to_string(number));
            GameDataLoad::Data()->Clear();
            for (int i = 0; i < 6; ++i) GameDataLoad::Data()->SetInt(number);
            EXPECT_NO_THROW(engine::Invoke<DataPacket::Pointer>(**query, GameDataLoad::Data()));
        }
    }
    EXPECT_GE(queries, 168);
}

TEST_F(SampleScripts, TablesAreReadAgainInPlace) {
    EXPECT_EQ(Eval("require('LuaLogic/Data/Maps')[1001].name"), "Lanternfall");
    RunScript(R"(held = require("LuaLogic/Data/Maps") held[1001] = nil overloaded())");
    EXPECT_EQ(Eval("held[1001].name"), "Lanternfall");
}

TEST_F(SampleScripts, TheIdsOfATableDiffer) {
    for (const char* table : {"EntityProp", "SkillProp", "SceneProp", "CombatProp", "ItemProp",
                              "FuncProp", "EntityPK", "BuffEffectType", "FuncEnum", "gdEffectID"}) {
        const engine::Value ids = LuaComponent::GetLuaVariables(table);
        ASSERT_TRUE(ids.Is<LuaTable>()) << table;
        std::map<std::string, std::string> names;
        for (const auto& [name, id] : (*ids.If<LuaTable>())->Entries()) {
            const auto [other, isNew] = names.emplace(id.Text(), name.Text());
            EXPECT_TRUE(isNew) << table << ": " << other->second << " and " << name.Text();
        }
    }
}

/// A module of which every call fails, but `Entry`, until it is told to stop.
constexpr const char* kFailingEntry = R"(
local Entry = class("Hotfix.HotfixEntry")
local isFailing = true
function Entry.Stop() isFailing = false end
local function fail() if isFailing then error("as asked") end end
function Entry.Entry() PutListeners() end
function Entry.ApplicationInitialize(step) fail() end
for _, name in ipairs {"OnUpdate", "OnLateUpdate", "LoginGame", "LogoutGame", "OnApplicationQuit"} do
    Entry[name] = function() fail() end
end
local Find = class("Hotfix.FindTargetAction", "ILActionDerive")
function Find:Execute() end
function Find:Update() fail() end
)";

struct FailingModule : ClientTest {
    FailingModule()
        : ClientTest(Stage::InGame, {{"hot_fix_file/Res/Code/HotfixEntry.part.lua", kFailingEntry},
                                     {"hot_fix_file/Res/Code/FindTargetAction.part.lua", ""}}) {}
};

TEST_F(FailingModule, StopsNeitherTheGameNorTheQueueOfCommands) {
    ActionFacade::FindTargetByCurMapPosition(2, 2, 0);
    EXPECT_NE(HandleBehaviours::Instance().GetCurrentAction(), nullptr);
    RunFrames();
    EXPECT_EQ(HandleBehaviours::Instance().GetCurrentAction(), nullptr);
    RunScript("Core.ILMethodHelper.GetILStaticMethod('Hotfix.HotfixEntry', 'Stop', 0):Run()");
    EXPECT_FALSE(TakeErrors().empty());
}

}  // namespace
}  // namespace game
