#include <benchmark/benchmark.h>

#include <array>
#include <memory>
#include <vector>

#include "engine/base/Delegate.h"
#include "engine/base/Object.h"

namespace engine {
namespace {

constexpr int kObjects = 300;  // as many as actors in view

class Actor : public Object {
public:
    void Update() { ++frames; }
    int frames = 0;
};

std::vector<std::unique_ptr<Actor>> MakeActors() {
    std::vector<std::unique_ptr<Actor>> actors;
    for (int i = 0; i < kObjects; ++i) actors.push_back(std::make_unique<Actor>());
    return actors;
}

void ThroughPointers(benchmark::State& state) {
    const auto actors = MakeActors();
    for (auto _ : state) {
        for (const auto& actor : actors) benchmark::DoNotOptimize(++actor->frames);
    }
    state.SetItemsProcessed(state.iterations() * kObjects);
}
BENCHMARK(ThroughPointers);

void ThroughHandles(benchmark::State& state) {
    const auto actors = MakeActors();
    std::vector<Handle<Actor>> handles;
    for (const auto& actor : actors) handles.emplace_back(actor.get());
    for (auto _ : state) {
        for (const auto& actor : handles) benchmark::DoNotOptimize(++actor->frames);
    }
    state.SetItemsProcessed(state.iterations() * kObjects);
}
BENCHMARK(ThroughHandles);

void ChannelOfCallbacks(benchmark::State& state) {
    const auto actors = MakeActors();
    Multicast<void()> channel;
    for (const auto& actor : actors) channel.Add(Action::To<&Actor::Update>(actor.get()));
    for (auto _ : state) channel();
    state.SetItemsProcessed(state.iterations() * kObjects);
}
BENCHMARK(ChannelOfCallbacks);

}  // namespace
}  // namespace engine
