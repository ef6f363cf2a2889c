#include <benchmark/benchmark.h>

#include "engine/lua/Describe.h"
#include "engine/lua/Lua.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"

// Each call between scripts and the client stands beside the same call written by hand against the
// bare Lua interface. It may take 1.3 times as long.
namespace engine {
namespace {

constexpr int kCalls = 1000;  // per run of a script, so that entering it does not count

class Counter : public Component {
public:
    float Add(float amount, int times) { return sum += amount * static_cast<float>(times); }
    float sum = 0;
};

int AddByHand(lua_State* state) {
    auto* counter = *static_cast<Counter**>(luaL_checkudata(state, 1, "Counter"));
    const auto amount = static_cast<float>(luaL_checknumber(state, 2));
    const auto times = static_cast<int>(luaL_checkinteger(state, 3));
    lua_pushnumber(state, static_cast<lua_Number>(counter->Add(amount, times)));
    return 1;
}

class LuaBench : public benchmark::Fixture {
public:
    void SetUp(benchmark::State&) override {
        static const bool described = [] {
            Describe<Counter>("Counter").Method<&Counter::Add>("Add").Field<&Counter::sum>("sum");
            return true;
        }();
        benchmark::DoNotOptimize(described);
        lua = std::make_unique<Lua>();
        counter = &SceneObject::Create("counter").Add<Counter>();

        lua_State* state = lua->State();
        *static_cast<Counter**>(lua_newuserdatauv(state, sizeof(Counter*), 0)) = counter;
        luaL_newmetatable(state, "Counter");
        lua_newtable(state);
        lua_pushcfunction(state, &AddByHand);
        lua_setfield(state, -2, "Add");
        lua_setfield(state, -2, "__index");
        lua_setmetatable(state, -2);
        lua_setglobal(state, "byHand");
        lua->Globals()->Set("bound", counter);
    }
    void TearDown(benchmark::State&) override {
        lua.reset();
        World::Quit();
    }

    std::shared_ptr<LuaFunction> Function(const std::string& text) const {
        return *lua->Run("return " + text, "bench")[0].If<std::shared_ptr<LuaFunction>>();
    }

    void CallMany(benchmark::State& state, const std::string& receiver) const {
        const auto loop = Function("function() local counter = " + receiver + " for i = 1, " +
                                   std::to_string(kCalls) + " do counter:Add(0.5, i) end end");
        for (auto _ : state) Invoke<void>(*loop);
        state.SetItemsProcessed(state.iterations() * kCalls);
    }

    std::unique_ptr<Lua> lua;
    Counter* counter = nullptr;
};

BENCHMARK_F(LuaBench, ScriptToClientByHand)(benchmark::State& state) { CallMany(state, "byHand"); }
BENCHMARK_F(LuaBench, ScriptToClient)(benchmark::State& state) { CallMany(state, "bound"); }

constexpr const char* kScale = "function(amount, times) return amount * times end";

BENCHMARK_F(LuaBench, ClientToScriptByHand)(benchmark::State& state) {
    lua_State* stack = lua->State();
    Function(kScale)->Push(stack);
    const int reference = luaL_ref(stack, LUA_REGISTRYINDEX);
    for (auto _ : state) {
        lua_rawgeti(stack, LUA_REGISTRYINDEX, reference);
        lua_pushnumber(stack, 0.5);
        lua_pushinteger(stack, 3);
        if (lua_pcall(stack, 2, 1, 0) != LUA_OK) state.SkipWithError("the script failed");
        benchmark::DoNotOptimize(static_cast<float>(lua_tonumber(stack, -1)));
        lua_pop(stack, 1);
    }
}

BENCHMARK_F(LuaBench, ClientToScript)(benchmark::State& state) {
    const auto scale = Function(kScale);
    for (auto _ : state) benchmark::DoNotOptimize(Invoke<float>(*scale, 0.5f, 3));
}

}  // namespace
}  // namespace engine
