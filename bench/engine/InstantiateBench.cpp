#include <benchmark/benchmark.h>

#include <string>
#include <vector>

#include "engine/lua/Describe.h"
#include "engine/scene/Bindings.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"

namespace engine {
namespace {

/// About as much as a widget carries.
class Part : public Component {
public:
    std::string text = "a text that is too long for the small buffer";
    Vector4 color{1};
    std::vector<Handle<Part>> others;
    Handle<SceneObject> target;
};

/// A window: 10 groups of 10 parts.
SceneObject& MakeWindow() {
    [[maybe_unused]] static const bool isDescribed = [] {
        DescribeScene();
        Describe<Part>("Part")
            .Field<&Part::text>("text")
            .Field<&Part::color>("color")
            .Field<&Part::others>("others")
            .Field<&Part::target>("target");
        return true;
    }();
    SceneObject& root = SceneObject::CreateTemplate("Window");
    for (int i = 0; i < 10; ++i) {
        SceneObject& group = SceneObject::CreateTemplate("Group");
        group.GetTransform().SetParent(&root.GetTransform(), false);
        for (int k = 0; k < 10; ++k) {
            SceneObject& leaf = SceneObject::CreateTemplate("Leaf");
            leaf.GetTransform().SetParent(&group.GetTransform(), false);
            Part& part = leaf.Add<Part>();
            part.target = &group;
            part.others.emplace_back(&part);
        }
    }
    return root;
}

/// What must be there at the least: 111 objects with a transform each, and 100 parts.
void MakeByHand(benchmark::State& state) {
    for (auto _ : state) {
        SceneObject& root = SceneObject::Create("Window");
        for (int i = 0; i < 10; ++i) {
            SceneObject& group = SceneObject::Create("Group", &root.GetTransform());
            for (int k = 0; k < 10; ++k) {
                Part& part = SceneObject::Create("Leaf", &group.GetTransform()).Add<Part>();
                part.target = &group;
                part.others.emplace_back(&part);
            }
        }
        state.PauseTiming();
        DestroyNow(&root);
        DeletePending();
        state.ResumeTiming();
    }
}
BENCHMARK(MakeByHand);

void InstantiateWindow(benchmark::State& state) {
    // Not kept from run to run, since other benchmarks clear the world.
    SceneObject& window = MakeWindow();
    for (auto _ : state) {
        SceneObject& copy = Instantiate(window);
        state.PauseTiming();
        DestroyNow(&copy);
        DeletePending();
        state.ResumeTiming();
    }
    DestroyNow(&window);
    DeletePending();
}
BENCHMARK(InstantiateWindow);

}  // namespace
}  // namespace engine
