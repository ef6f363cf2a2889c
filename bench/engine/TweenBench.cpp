#include <benchmark/benchmark.h>

#include "engine/base/Time.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"
#include "engine/tween/Tweens.h"

namespace engine {
namespace {

/// A frame of a thousand tweens on their way.
void BM_RunningTweens(benchmark::State& state) {
    Time::Start(1.0f / 60);
    for (int i = 0; i < 250; ++i) {
        Transform& transform = SceneObject::Create().GetTransform();
        MoveTo(transform, Vector3(9), 1)->SetLoops(-1, LoopKind::Yoyo);
        ScaleTo(transform, Vector3(2), 1)->SetLoops(-1)->SetEase(Ease::OutBack);
        RotateTo(transform, Vector3(0, 90, 0), 1)->SetLoops(-1, LoopKind::Yoyo);
        Shake(LocalPositionOf(transform), 1, Vector3(1))->SetLoops(-1);
    }
    for (auto _ : state) {
        Time::NextFrame();
        Tween::RunFrame();
    }
    Tween::DropAll();
    World::Quit();
}
BENCHMARK(BM_RunningTweens)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace engine
