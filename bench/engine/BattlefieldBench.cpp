#include <GLES3/gl32.h>
#include <benchmark/benchmark.h>

#include <cstdlib>

#include "bench/engine/Battlefield.h"
#include "engine/Engine.h"
#include "engine/draw/Quality.h"
#include "engine/draw/frame/Drawing.h"
#include "engine/system/Window.h"

namespace engine {
namespace {

/// A window of 1280 by 720 as a player gets it, on the fixed clock, with every triangle sent.
class GameWindow {
public:
    explicit GameWindow(int quality) {
        EngineOptions options;
        options.fixedClock = true;
        options.offscreen = true;
        Engine::Start(options);
        Window::Open({.title = "bench", .offscreen = true});
        Quality::SetLevel(quality);
    }
    ~GameWindow() {
        Engine::Stop();
        Quality::SetLevel(Quality::kHigh);
    }
};

/// With BENCH_PICTURE set, the last frame is saved under that name.
void Run(benchmark::State& state, const Battlefield& field, int warriors, int framesBefore) {
    for (int i = 0; i < framesBefore; ++i) Engine::RunFrame();
    glFinish();
    for (auto _ : state) {
        Engine::RunFrame();
        glFinish();
    }
    const DrawList::Counts& counts = Drawing::LastCounts();
    state.counters["calls"] = counts.calls;
    state.counters["triangles"] = counts.triangles;
    if (field.VisibleWarriors() < warriors || counts.triangles < field.FewestTriangles()) {
        state.SkipWithError("not all warriors are drawn");
    }
    if (const char* file = std::getenv("BENCH_PICTURE")) Window::SaveScreenshot(file);
}

/// For a driver that does nothing.
void BM_Battlefield(benchmark::State& state) {
    const GameWindow window(Quality::kMiddle);
    Battlefield field;
    field.AddWarriors(300);
    if (state.range(0) != 0) field.AddNamePlates();
    field.AddEffects(60);
    Run(state, field, 300, /*framesBefore=*/70);
}
BENCHMARK(BM_Battlefield)->ArgName("plates")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);

/// For the software renderer. The processor time is that of all its threads.
void BM_Software(benchmark::State& state) {
    const GameWindow window(static_cast<int>(state.range(0)));
    const auto warriors = static_cast<int>(state.range(1));
    Battlefield field;
    field.AddWarriors(warriors);
    if (state.range(2) != 0) field.BakeGround();
    Run(state, field, warriors, /*framesBefore=*/3);
    if (!Window::IsSoftwareRenderer()) state.SkipWithError("this is no software renderer");
}
BENCHMARK(BM_Software)
    ->ArgNames({"quality", "warriors", "baked"})
    ->Args({Quality::kLow, 41, 1})
    ->Args({Quality::kLow, 41, 0})
    ->Args({Quality::kLow, 300, 1})
    ->Args({Quality::kMiddle, 41, 0})
    ->Iterations(20)
    ->MeasureProcessCPUTime()
    ->Unit(benchmark::kMillisecond);

/// 300 figures with all their triangles, for the software renderer.
void BM_SoftwareFigures(benchmark::State& state) {
    const GameWindow window(static_cast<int>(state.range(0)));
    Battlefield field;
    field.AddWarriors(300);
    field.DropCoarseForms();
    field.BakeGround();
    Run(state, field, 300, /*framesBefore=*/3);
    if (!Window::IsSoftwareRenderer()) state.SkipWithError("this is no software renderer");
}
BENCHMARK(BM_SoftwareFigures)
    ->ArgName("quality")
    ->Arg(Quality::kLow)
    ->Arg(Quality::kMiddle)
    ->Iterations(20)
    ->MeasureProcessCPUTime()
    ->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace engine
