/*
 * Times two ways to get and drop a copy of a template: creating and destroying it outright, and
 * taking it from a pool and giving it back. `Effect` and `Monster` build the templates and are
 * passed as template arguments, so both ways run on the same objects.
 */
#include <benchmark/benchmark.h>

#include "engine/anim/StateMachine.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/draw/SkinnedMeshRenderer.h"
#include "engine/scene/World.h"
#include "engine/sound/SoundSource.h"
#include "resource/pools/SpawnPool.h"
#include "resource/pools/SpawnPoolsDict.h"

namespace game {
namespace {

using engine::SceneObject;

SceneObject& Below(SceneObject& parent, const char* name) {
    SceneObject& child = SceneObject::CreateTemplate(name);
    child.GetTransform().SetParent(&parent.GetTransform(), false);
    return child;
}

/// A few parts that are drawn, and a sound.
SceneObject& Effect() {
    SceneObject& root = SceneObject::CreateTemplate("Effect");
    root.Add<engine::SoundSource>().playOnStart = false;
    for (int i = 0; i < 4; ++i) Below(root, "Part").Add<engine::MeshRenderer>();
    return root;
}

/// A skin that moves with twenty bones.
SceneObject& Monster() {
    SceneObject& root = SceneObject::CreateTemplate("Monster");
    root.Add<engine::StateMachine>();
    Below(root, "Skin").Add<engine::SkinnedMeshRenderer>();
    SceneObject* bone = &root;
    // Every fifth bone starts again at the root and the others hang from the one before: four
    // chains of five, with bones 0, 5, 10 and 15 on the root.
    for (int i = 0; i < 20; ++i) bone = &Below(i % 5 == 0 ? root : *bone, "Bone");
    return root;
}

/// What the pool saves.
template <SceneObject& (*Make)()>
void MakeAndDestroy(benchmark::State& state) {
    SceneObject& prefab = Make();
    for (auto _ : state) {
        engine::DestroyNow(&engine::Instantiate(prefab));
        // Inside the loop, so each pass also pays for what its own `DestroyNow` left pending.
        engine::DeletePending();
    }
    engine::DestroyNow(&prefab);
}
BENCHMARK(MakeAndDestroy<Effect>);
BENCHMARK(MakeAndDestroy<Monster>);

/// With 200 others in use.
template <SceneObject& (*Make)()>
void TakeAndGiveBack(benchmark::State& state) {
    engine::Transform& prefab = Make().GetTransform();
    SpawnPool& pool = CachePoolManager::Pools.Create("Bench");
    for (int i = 0; i < 200; ++i) pool.Spawn(prefab);
    engine::Transform& first = pool.Spawn(prefab);
    engine::World::RunStarts();
    pool.Despawn(&first);
    for (auto _ : state) {
        engine::Transform& copy = pool.Spawn(prefab);
        copy.SetParent(nullptr, false);
        pool.Despawn(&copy);
    }
    // Each run creates its pool under the same name, "Bench", so this one goes before the next run
    // starts.
    engine::DestroyNow(&pool.Owner());
    engine::DestroyNow(&prefab.Owner());
    engine::DeletePending();
}
BENCHMARK(TakeAndGiveBack<Effect>);
BENCHMARK(TakeAndGiveBack<Monster>);

}  // namespace
}  // namespace game
