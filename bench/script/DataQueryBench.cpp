/*
 * Times round trips from C++ into Lua. A query writes its id into `GameDataLoad::Data()`,
 * `GetDataForLua` calls the handler of the given name, and the handler's answer is read back by
 * cell index. `Prepare` sets up the one Lua environment that the three benchmarks share.
 */
#include <benchmark/benchmark.h>

#include "core/Bindings.h"
#include "engine/Bindings.h"
#include "script/Bindings.h"
#include "script/lua/LuaComponent.h"
#include "script/queries/GameDataLoad.h"
#include "script/queries/LanguageMnager.h"

// A question to the scripts' tables and back may take 2 microseconds.
namespace game {
namespace {

// The order of the `Set` calls fixes the cell indexes the C++ side reads: in `onGetMapData` width
// is cell 0, the name cell 6 and the sky cell 9.
constexpr const char* kData = R"(
local GameDataLoad = Core.GameDataLoad
local maps, monsters = {}, {}
for id = 1, 500 do
    maps[id] = {
        width = 400, height = 300, scene = "1001", ending = "", name = "Reed Fen " .. id,
        distance = 12.5, far = 300, sky = "evening"
    }
    monsters[id] = {radius = 1.5}
end
function onGetMapData(arguments)
    local map = maps[arguments:GetInt(0)]
    local answer = GameDataLoad.Data
    answer:SetInt(map.width)
    answer:SetInt(map.height)
    answer:SetString(map.scene)
    answer:SetString(map.ending)
    answer:SetInt(0)
    answer:SetInt(0)
    answer:SetString(map.name)
    answer:SetFloat(map.distance)
    answer:SetFloat(map.far)
    answer:SetString(map.sky)
    return answer
end
function onGetRadius(arguments)
    local monster = monsters[arguments:GetInt(0)]
    local answer = GameDataLoad.Data
    answer:SetFloat(monster.radius)
    return answer
end
)";

// The static's initializer runs once, so whichever benchmark comes first does the setup. Classes
// are described before the script runs, because its first line already reads `Core.GameDataLoad`.
void Prepare() {
    static const bool isReady = [] {
        engine::DescribeEngine();
        DescribeCore();
        DescribeScript();
        const LuaTable module = LuaComponent::BeforeDoString();
        LuaComponent::luaEnv().Run(kData, "data", module.get());
        GameDataLoad::Instance().SetGameDataLoadTab(module);
        LuaComponent::luaEnv().Run("LanguageMnager = {Get = function(id) return 'text' .. id end}",
                                   "data");
        return true;
    }();
    benchmark::DoNotOptimize(isReady);
}

void OneNumber(benchmark::State& state) {
    Prepare();
    int id = 0;
    for (auto _ : state) {
        // The remainder is taken first, so ids stay within the tables' 1 to 500: the first query
        // asks for 2, the 499th for 500 and the 500th for 1.
        GameDataLoad::Data()->SetInt(++id % 500 + 1);
        benchmark::DoNotOptimize(
            GameDataLoad::Instance().GetDataForLua("onGetRadius")->GetFloat(0));
    }
}
BENCHMARK(OneNumber);

void TenCells(benchmark::State& state) {
    Prepare();
    int id = 0;
    for (auto _ : state) {
        GameDataLoad::Data()->SetInt(++id % 500 + 1);
        // Cell 6 holds the name, such as "Reed Fen 2" for the first query.
        benchmark::DoNotOptimize(
            GameDataLoad::Instance().GetDataForLua("onGetMapData")->GetString(6));
    }
}
BENCHMARK(TenCells);

void LanguageText(benchmark::State& state) {
    Prepare();
    for (auto _ : state) benchmark::DoNotOptimize(LanguageMnager::Get(89819));
}
BENCHMARK(LanguageText);

}  // namespace
}  // namespace game
