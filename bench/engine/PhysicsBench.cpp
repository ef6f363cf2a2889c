#include <benchmark/benchmark.h>

#include <cmath>
#include <cstdint>

#include "engine/physics/BoxCollider.h"
#include "engine/physics/MeshCollider.h"
#include "engine/physics/Physics.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"

namespace engine {
namespace {

constexpr unsigned kSide = 256;  // metres, and rows of triangles

void AddGround() {
    Mesh& mesh = Asset::Make<Mesh>("ground");
    for (unsigned i = 0; i <= kSide * (kSide + 1) + kSide; ++i) {
        const auto x = static_cast<float>(i / (kSide + 1));
        const auto z = static_cast<float>(i % (kSide + 1));
        mesh.vertices.emplace_back(x, std::sin(x / 9) * std::cos(z / 7), z);
        if (x == kSide || z == kSide) continue;
        const std::uint32_t next = i + kSide + 1;
        mesh.triangles[0].insert(mesh.triangles[0].end(), {i, i + 1, next + 1, i, next + 1, next});
    }
    mesh.Apply();
    SceneObject::Create().Add<MeshCollider>().SetMesh(&mesh);
    DestroyNow(&mesh);
}

/// Rays onto uneven ground with 131,072 triangles on which so many boxes stand.
void BM_RayCast(benchmark::State& state) {
    AddGround();
    for (int i = 0; i < state.range(0); ++i) {
        SceneObject& object = SceneObject::Create();
        object.Add<BoxCollider>();
        object.GetTransform().SetPosition({i * 37 % kSide, 0, i * 101 % kSide});
    }
    int i = 0;
    for (auto _ : state) {
        i = (i + 1) % 200;
        const Vector3 from(i + 0.3f, 50, (i * 7 % 200) + 0.6f);
        benchmark::DoNotOptimize(Physics::RayCast({from, {0.5f, -1, 0.3f}}));
    }
    World::Quit();
    DeletePending();
}
BENCHMARK(BM_RayCast)->Arg(0)->Arg(300)->Arg(3000);

void BM_QuietPhysicsFrame(benchmark::State& state) {
    for (int i = 0; i < 3000; ++i) SceneObject::Create().Add<BoxCollider>();
    for (auto _ : state) Physics::RunFrame();
    World::Quit();
    DeletePending();
}
BENCHMARK(BM_QuietPhysicsFrame);

}  // namespace
}  // namespace engine
