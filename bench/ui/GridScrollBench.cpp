/*
 * Builds a scroll view over a pooled list, moves its content a quarter of a row per iteration and
 * runs the view's late frame by hand. The Lua function `Fill` counts its own calls, which shows
 * how many rows are refilled per row scrolled. The benchmark's argument is the number of
 * `InitList` calls made beforehand, so a cost that grows with them shows up between 1 and 100.
 */
#include <benchmark/benchmark.h>

#include <cmath>

#include "engine/Bindings.h"
#include "engine/scene/World.h"
#include "engine/ui/Label.h"
#include "engine/ui/controls/ScrollView.h"
#include "script/lua/LuaComponent.h"
#include "ui/framework/lists/GridScroll.h"

// One scroll step of a list of 500 rows in a pool of ten, after one `InitList` and after many.
namespace game {
namespace {

using engine::RectTransform;
using engine::SceneObject;

constexpr int kRows = 500;
constexpr int kPool = 10;
constexpr float kRowHeight = 72;
// Eight rows are in view, 576 units, so the pool of ten has two to spare.
constexpr float kViewHeight = 8 * kRowHeight;

constexpr const char* kModule = R"(
fills = 0
function Fill(row, slot, index)
    fills = fills + 1
    row:Get("Label").text = "Row " .. index
end
)";

GridScroll& MakeList(SceneObject& view, const LuaTable& module) {
    view.Add<RectTransform>().SetSize({700, kViewHeight});
    view.Add<LuaComponent>().SetLuaModule(module);
    SceneObject& content = SceneObject::Create("Content", &view.GetTransform());
    auto& rect = content.Add<RectTransform>();
    rect.SetAnchorMin({0, 1});
    rect.SetAnchorMax({0, 1});
    rect.SetAnchoredPosition({0, 0});
    auto& scroll = view.Add<engine::ScrollView>();
    scroll.horizontal = false;
    scroll.content = &rect;
    for (int i = 0; i < kPool; ++i) {
        SceneObject::Create("Row", &content.GetTransform()).Add<engine::Label>();
    }
    auto& grid = content.Add<GridScroll>();
    grid.cell_y_y = kRowHeight;
    grid.ClassFuncName = &view;
    grid.ActionFuncName = "Fill";
    // Comes last, once the rows, the row height and the callback's object and name are in place.
    grid.SetGridNum(kRows);
    return grid;
}

void ScrollStep(benchmark::State& state) {
    [[maybe_unused]] static const bool isDescribed = (engine::DescribeEngine(), true);
    const LuaTable module = LuaComponent::BeforeDoString();
    LuaComponent::luaEnv().Run(kModule, "list", module.get());
    SceneObject& view = SceneObject::Create("View");
    GridScroll& grid = MakeList(view, module);
    for (std::int64_t i = 0; i < state.range(0); ++i) grid.InitList();
    // Forgets the fills made during setup, so the counter covers the scrolling alone.
    module->Set("fills", 0);
    auto& scroll = *view.Get<engine::ScrollView>();
    const int objects = engine::World::ObjectCount();

    // To the end and back, again and again.
    constexpr float kStep = kRowHeight / 4;
    constexpr double kLength = kRows * kRowHeight - kViewHeight;
    double travelled = 0;
    for (auto _ : state) {
        travelled += kStep;
        // A triangle wave between 0 and 35424 (500 * 72 - 576): y is 18 after one step, 35424 at
        // the far end, and 0 again after 70848.
        const double y = kLength - std::abs(std::fmod(travelled, 2 * kLength) - kLength);
        scroll.content->SetAnchoredPosition({0, y});
        scroll.OnLateFrame();
    }
    state.counters["objects"] = engine::World::ObjectCount() - objects;
    // Fills per row of distance: 40 fills over 2880 units, or 40 rows, give 1.
    state.counters["fills"] = module->Get("fills").Number<double>() / (travelled / kRowHeight);
    engine::DestroyNow(&view);
    engine::DeletePending();
}
BENCHMARK(ScrollStep)->Arg(1)->Arg(100);

}  // namespace
}  // namespace game
