#include <benchmark/benchmark.h>

#include "engine/Engine.h"
#include "engine/base/Time.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"

namespace engine {
namespace {

struct Idle : Component {};

struct Hooked : Component {
    void OnFrame() override { benchmark::DoNotOptimize(++frames); }
    int frames = 0;
};

/// A frame of a scene with ten thousand components in which nothing happens.
template <class T>
void BM_Frame(benchmark::State& state) {
    Time::Start(1.0f / 60);
    for (int i = 0; i < 10'000; ++i) SceneObject::Create().Add<T>();
    Engine::RunFrame();
    for (auto _ : state) Engine::RunFrame();
    World::Quit();
}
BENCHMARK(BM_Frame<Idle>)->Unit(benchmark::kMicrosecond);
BENCHMARK(BM_Frame<Hooked>)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace engine
