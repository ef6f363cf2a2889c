#include "debug/cameras/ShowDebugPosition.h"

#include <utility>

#include "engine/draw/shader/Shader.h"
#include "engine/particles/LineRenderer.h"

namespace game {

namespace {

constexpr float kHalfHeight = 500;
constexpr float kWidth = 0.1f;
constexpr engine::Color kRed{1, 0, 0, 1};

/// Not one of the effects': they fade by the distance of the vertices, which are far away here.
engine::Material* LineMaterial() {
    static engine::Handle<engine::Material> material;
    if (!material) {
        material =
            &engine::Asset::Make<engine::Material>("DebugPosition", engine::Shader::Find("Unlit"));
        material->SetMainColor(kRed);
    }
    return material.get();
}

}  // namespace

void ShowDebugPosition::Add(engine::Vector3 pos) {
    engine::SceneObject& object = engine::SceneObject::Create("Line", &GetTransform());
    m_vLineRenderers.emplace_back(&object);
    auto& line = object.Add<engine::LineRenderer>();
    line.SetSharedMaterial(LineMaterial());
    line.startWidth = line.endWidth = kWidth;
    line.startColor = line.endColor = kRed;
    line.useWorldSpace = true;
    line.positions = {{pos.x, kHalfHeight, pos.z}, {pos.x, -kHalfHeight, pos.z}};
}

void ShowDebugPosition::Clear() {
    for (const auto& line : std::exchange(m_vLineRenderers, {})) engine::Destroy(line.get());
}

}  // namespace game
