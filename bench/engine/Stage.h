#pragma once

#include <benchmark/benchmark.h>

#include "engine/Engine.h"
#include "engine/draw/Camera.h"
#include "engine/draw/frame/Drawing.h"
#include "engine/scene/SceneObject.h"

namespace engine {

/// A window in which all is drawn, but for the triangles: the main processor's part of the work.
class BenchWindow {
public:
    BenchWindow(int width, int height) {
        Engine::Start({.title = "bench",
                       .dataFolder = {},
                       .packageFolder = {},
                       .fixedClock = true,
                       .width = width,
                       .height = height,
                       .offscreen = true,
                       .playFile = {},
                       .shotsFolder = {}});
        DrawList::SetEmpty(true);
    }
    ~BenchWindow() {
        DrawList::SetEmpty(false);
        Engine::Stop();
    }
    BenchWindow(const BenchWindow&) = delete;
    BenchWindow& operator=(const BenchWindow&) = delete;
};

/// One with a camera, for whole frames.
class Stage : BenchWindow {
public:
    Stage() : BenchWindow(64, 64) { SceneObject::Create().Add<Camera>(); }

    void Run(benchmark::State& state) {
        constexpr int kMaxCalls = 40;
        Engine::RunFrame();
        for (auto _ : state) Engine::RunFrame();
        state.counters["calls"] = Drawing::LastCounts().calls;
        if (Drawing::LastCounts().calls > kMaxCalls) state.SkipWithError("too many calls");
    }
};

}  // namespace engine
