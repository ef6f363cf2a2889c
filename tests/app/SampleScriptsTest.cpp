#include <map>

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

}  // namespace
}  // namespace game
