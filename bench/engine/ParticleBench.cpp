#include "bench/engine/Stage.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/particles/TrailRenderer.h"

namespace engine {
namespace {

/// 60 moving effects, each with a trail, two small systems and one of 40 sparks; every sixth
/// smokes.
void BM_Effects(benchmark::State& state) {
    struct Circler : Component {
        void OnFrame() override {
            GetTransform().Rotate(kUp, 6);
            GetTransform().Translate({0, 0, 0.1f});
        }
    };
    Stage stage;
    const auto material = [](const char* shader) {
        return &Asset::Make<Material>("effect", Shader::Find(shader));
    };
    Material* const additive[] = {material("Additive"), material("Additive"), material("Additive"),
                                  material("Additive")};
    Material* const smoke = material("Effect/Alpha Blended");
    std::vector<Handle<ParticleSystem>> systems;
    for (int i = 0; i < 60; ++i) {
        SceneObject& effect = SceneObject::Create();
        effect.GetTransform().SetPosition({i % 10 - 5, 0, 30 + i / 10});
        effect.Add<Circler>();
        effect.Add<TrailRenderer>().SetSharedMaterial(additive[3]);
        for (int part = 0; part < 3; ++part) {
            auto& system = SceneObject::Create("", &effect.GetTransform()).Add<ParticleSystem>();
            system.SetSharedMaterial(part == 1 && i % 6 == 0 ? smoke : additive[part]);
            system.loop = true;
            system.rate = part == 0 ? 40 : 5;
            system.facing =
                part == 0 ? ParticleSystem::Facing::Stretched : ParticleSystem::Facing::Camera;
            system.shape.kind = EmitterShape::Kind::Sphere;
            system.speed = {1, 3};
            system.rotation = {0, 360};
            system.gravity = {0, -3, 0};
            system.colorOverLife = ColorRamp({{0.5f, Vector4(1)}, {1, Vector4(0)}});
            system.Simulate(2);
            systems.emplace_back(&system);
        }
    }
    stage.Run(state);
    for (const auto& system : systems) state.counters["particles"] += system->ParticleCount();
}
BENCHMARK(BM_Effects)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace engine
