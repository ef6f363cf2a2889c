#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <iterator>

#include "engine/base/Log.h"
#include "script/hotfix/HotfixBase.h"
#include "script/lua/ScriptCalls.h"
#include "tests/script/LuaStart.h"

// The scripts that come with the client.
namespace game {
namespace {

Package::Files SampleScripts() {
    Package::Files files;
    for (const char* folder : {"hot_fix_file/ResFile/Lua", "hot_fix_file/Res/Code"}) {
        const std::filesystem::recursive_directory_iterator all(std::string("sample/") + folder);
        for (const auto& entry : all) {
            if (!entry.is_regular_file()) continue;
            std::ifstream file(entry.path());
            files.emplace_back(entry.path().lexically_relative("sample").string(),
                               std::string(std::istreambuf_iterator(file), {}));
        }
    }
    return files;
}

TEST(Sample, ScriptsStartAndAnswerWithoutAFault) {
    engine::LogCapture log;
    const Package package(SampleScripts());
    HotfixBase::Instance().ReloadHotfix();
    LuaPreLoadStepTest start;
    start.Start();
    EXPECT_EQ(start.thrown, std::vector<std::string>());
    EXPECT_EQ(log.Take(), std::vector<std::string>());

    // A query may come with an id that nobody knows.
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

    // Tables are read again in place.
    EXPECT_EQ(Eval("require('LuaLogic/Data/Maps')[1001].name"), "Lanternfall Clearing");
    RunScript(R"(held = require("LuaLogic/Data/Maps") held[1001] = nil overloaded())");
    EXPECT_EQ(Eval("held[1001].name"), "Lanternfall Clearing");

    // Numbers of one table mean different things.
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
