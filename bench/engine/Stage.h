#pragma once

#include <benchmark/benchmark.h>

#include "engine/draw/Camera.h"
#include "engine/draw/Drawing.h"
#include "engine/scene/SceneObject.h"
#include "engine/system/Engine.h"

namespace engine {

/// A window in which all is drawn, but for the triangles: the main processor's part of the work.
class Stage {
public:
    Stage() {
        Engine::Start({.title = "bench",
                       .dataFolder = {},
                       .packageFolder = {},
                       .fixedClock = true,
                       .width = 64,
                       .height = 64,
                       .offscreen = true,
                       .playFile = {},
                       .shotsFolder = {}});
        DrawList::SetEmpty(true);
        SceneObject::Create().Add<Camera>();
    }
    ~Stage() {
        DrawList::SetEmpty(false);
        Engine::Stop();
    }

    void Run(benchmark::State& state) {
        constexpr int kMostCalls = 40;
        Engine::RunFrame();
        for (auto _ : state) Engine::RunFrame();
        state.counters["calls"] = Drawing::LastCounts().calls;
        if (Drawing::LastCounts().calls > kMostCalls) state.SkipWithError("too many calls");
    }
};

}  // namespace engine
