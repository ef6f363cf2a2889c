#include <gtest/gtest.h>

#include "engine/base/Log.h"
#include "script/queries/DataFacade.h"
#include "script/queries/GeneDataFunc.h"
#include "script/queries/Query.h"
#include "tests/script/Scripts.h"

namespace game {
namespace {

GameDataLoad& Queries() { return GameDataLoad::Instance(); }

TEST(GameDataLoad, FacadesReadTheScriptsTables) {
    EXPECT_EQ(DataFacade::GetMapName(7), "Reed Fen");
    EXPECT_EQ(DataFacade::GetMapSize(7, 0.5f), engine::Vector2(20, 15));
    EXPECT_EQ(DataFacade::GetMapName(8), "");
    EXPECT_EQ(DataFacade::GetMapSize(8, 1), engine::Vector2(0, 0));
    EXPECT_EQ(DataFacade::GetItemModelPath(3, true), "UI/3");
    EXPECT_EQ(Eval("Core.DataFacade.GetMapName(7)"), "Reed Fen");
}

TEST(GameDataLoad, TheAnswerLiesInTheSharedPacketUntilItIsReadAnew) {
    GameDataLoad::Data()->SetInt(7);
    const DataPacket::Pointer answer = Queries().GetDataForLua("onGetMapData");
    EXPECT_EQ(answer->GetString(6), "Reed Fen");
    GameDataLoad::Data()->SetInt(8);
    EXPECT_EQ(answer->GetString(6), std::nullopt);
    EXPECT_EQ(answer->GetInt(0), 8);
    EXPECT_EQ(Queries().GetDataForLua("onGetMapData"), nullptr);
}

TEST(GameDataLoad, FunctionsOfAnotherTableAndNone) {
    engine::LogCapture log;
    RunScript(R"(other = {
        onGetMapData = function() return nil end,
        twice = function(arguments)
            local number = arguments:GetInt(0)
            return Core.GameDataLoad.Data:SetInt(number * 2)
        end,
        number = function() return 5 end,
        nothing = function() end})");
    const engine::Value other = LuaComponent::GetLuaVariables("other");
    const auto ask = [&](const char* query) {
        GameDataLoad::Data()->SetInt(7);
        return Queries().GetDataForLua(query, *other.If<LuaTable>());
    };
    EXPECT_EQ(ask("twice")->GetInt(0), 14);
    EXPECT_EQ(ask("onGetMapData")->GetString(6), "Reed Fen");  // the data module comes first
    EXPECT_EQ(ask("nothing"), nullptr);
    EXPECT_EQ(log.Take(), std::vector<std::string>());
    EXPECT_EQ(ask("number"), nullptr);
    EXPECT_EQ(ask("neither"), nullptr);
    EXPECT_EQ(log.Take(), (std::vector<std::string>{"参数不是数据包形式",
                                                    "调用的GameDataLoad函数不存在:neither"}));
}

TEST(GameDataLoad, AnAnswerThatIsNoPacketIsLoggedEachTime) {
    Queries().GameDataLoadTab()->Set(
        "wrongAnswer", LuaComponent::luaEnv().Run("return function() return {} end", "test")[0]);
    engine::LogCapture log;
    EXPECT_EQ(Queries().GetDataForLua("wrongAnswer"), nullptr);
    EXPECT_EQ(Queries().GetDataForLua("wrongAnswer"), nullptr);
    EXPECT_EQ(log.Take(), std::vector<std::string>(2, "参数不是数据包形式"));
}

TEST(GameDataLoad, AQueryThatFailsLeavesNothingToTheNext) {
    RunScript("other = {half = function() Core.GameDataLoad.Data:SetInt(8) error('no') end}");
    const engine::Value other = LuaComponent::GetLuaVariables("other");
    EXPECT_THROW(Queries().GetDataForLua("half", *other.If<LuaTable>()), engine::LuaError);
    EXPECT_EQ(DataFacade::GetMapName(7), "Reed Fen");
}

TEST(Query, AnErrorCostsTheAnswerOnly) {
    Queries().GameDataLoadTab()->Set(
        "failing", LuaComponent::luaEnv().Run("return function() error('no') end", "test")[0]);
    engine::LogCapture log;
    EXPECT_EQ(Query("failing", 7), nullptr);
    EXPECT_EQ(QueryInt("failing"), 0);
    EXPECT_EQ(log.Take().size(), 2u);
    EXPECT_EQ(Query("onGetMapData", 7)->GetString(6), "Reed Fen");
}

TEST(GameDataLoad, AModuleThatFailsIsTriedAgain) {
    const LuaTable loaded = Queries().GameDataLoadTab();
    Queries().SetGameDataLoadTab(nullptr);
    const std::string file = kScripts + "Manager/other_data.velt3d/GameDataLoad.lua";
    {
        const Package faulty({{file, "function halfway() end error('not yet')"}});
        EXPECT_THROW(Queries().GetDataForLua("onGetLateData"), engine::LuaError);
    }
    const Package package({{file, "function onGetLateData(packet) return packet end"}});
    EXPECT_NE(Queries().GetDataForLua("onGetLateData"), nullptr);
    Queries().SetGameDataLoadTab(loaded);
}

TEST(GeneDataFunc, ListsTheSpentOnes) {
    GeneDataFunc parser;
    const engine::Value genes = GeneDataFunc::Boxed({{4, {}}, {9, {}}});
    const engine::Value list = engine::Value::List({"GetClearData", genes});
    parser.SetParam(UIParsingKey::GeneDataFunc, *list.If<engine::Args>());
    const engine::Args answer = parser.GetData();
    ASSERT_EQ(answer->size(), 1u);
    EXPECT_EQ(**answer->front().If<engine::Args>(), engine::ValueList{9});
    parser.SetParam(UIParsingKey::GeneDataFunc,
                    std::make_shared<engine::ValueList>(engine::ValueList{"Other"}));
    EXPECT_EQ(parser.GetData(), nullptr);
}

}  // namespace
}  // namespace game
