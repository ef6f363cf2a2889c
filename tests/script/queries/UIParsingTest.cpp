#include <gtest/gtest.h>

#include "script/queries/MapWindowFunc.h"
#include "script/queries/UIParsing.h"
#include "tests/script/Scripts.h"

namespace game {
namespace {

// All answers come in the same packet. The second scene has no level, the third needs none.
constexpr const char* kQueries = R"(
local function answer() return Core.GameDataLoad.Data end
function onGetMapGuaJiCountData() return answer():SetInt(2) end
function onGetMapGuaJiInfoData(arguments)
    if arguments:GetInt(0) == 1 then return nil end
    return answer():SetString("Reeds"):SetInt(1):SetInt(2):SetInt(3):SetInt(2):SetString("tea")
        :SetString(""):SetString("90"):SetInt(8):SetInt(77)
end
function onGetMapGuaJiInfoPossData(arguments)
    local place = arguments:GetInt(1)
    return answer():SetFloat(place * 10):SetFloat(place)
end
function gdWorldMapDataCount() return answer():SetInt(3) end
function gdWorldMapDataInfo(arguments)
    local index = arguments:GetInt(0)
    return answer():SetInt(index):SetString("Scene " .. index):SetString(""):SetFloat(0):SetFloat(0)
        :SetInt(index):SetBool(index == 3):SetInt(0)
end
function getDuplicateInfoById(arguments)
    if arguments:GetInt(0) == 1 then return answer():SetInt(12) end
end
)";

engine::Args Ask(engine::ValueList request) {
    return UIParsing::Instance().GetParsingData(
        UIParsingKey::MapWindow, std::make_shared<engine::ValueList>(std::move(request)));
}

TEST(UIParsing, GathersTheMapFromManyAnswers) {
    LuaComponent::luaEnv().Run(kQueries, "queries",
                               GameDataLoad::Instance().GameDataLoadTab().get());

    const engine::Args spots = Ask({"GetMonsterData", 1001});
    ASSERT_EQ(spots->size(), 1u);
    const auto& found = MapWindowFunc::SpotsOf(spots->front());
    ASSERT_EQ(found.size(), 1u) << "one has no data";
    EXPECT_EQ(found[0].reward1, "tea");
    EXPECT_EQ(found[0].maxLv, 8);
    EXPECT_EQ(found[0].monsterid, 77);
    ASSERT_EQ(found[0].Pos.size(), 2u);
    EXPECT_EQ(found[0].Pos[1], engine::Vector2(20, 2));

    const engine::Args world = Ask({"GetWorldMapData"});
    ASSERT_EQ(world->size(), 1u) << "each request begins anew";
    const auto& scenes = MapWindowFunc::WorldOf(world->front());
    ASSERT_EQ(scenes.size(), 2u);
    EXPECT_EQ(scenes.at(1).needLvl, 12);
    EXPECT_EQ(scenes.at(3).mapName, "Scene 3");

    EXPECT_EQ(Ask({"GetTreasure"}), nullptr);
    EXPECT_ANY_THROW(UIParsing::Instance().GetParsingData(UIParsingKey::GodPopWindow, nullptr));
}

}  // namespace
}  // namespace game
