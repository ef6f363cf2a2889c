#include "render/environment/RainManagerBase.h"

#include "engine/scene/Transform.h"
#include "session/Global.h"

namespace game {

namespace {

constexpr int kMeshesBuilt = 3;

}  // namespace

engine::Mesh* RainManagerBase::GetPreGennedMesh() {
    if (preGennedMeshes.empty()) {
        for (int i = 0; i < kMeshesBuilt; ++i) {
            built_.push_back(preGennedMeshes.emplace_back(&CreateMesh()));
        }
    }
    return preGennedMeshes[static_cast<std::size_t>(preGennedIndex++) % preGennedMeshes.size()]
        .get();
}

void RainManagerBase::OnDestroyed() {
    for (const auto& mesh : built_) engine::DestroyNow(mesh.get());
}

engine::Quaternion RainManagerBase::CameraRotation() {
    const engine::Camera* camera = Global::Instance().MainCamera();
    return camera != nullptr ? camera->GetTransform().Rotation() : engine::kNoRotation;
}

void RainManagerBase::AddQuad(engine::Mesh& mesh, const std::array<engine::Vector3, 4>& corners,
                              engine::Vector3 normal, engine::Vector2 variant) {
    const auto n = static_cast<std::uint32_t>(mesh.vertices.size());
    mesh.vertices.insert(mesh.vertices.end(), corners.begin(), corners.end());
    mesh.normals.insert(mesh.normals.end(), 4, normal);
    mesh.uv.insert(mesh.uv.end(), {{0, 0}, {1, 0}, {1, 1}, {0, 1}});
    mesh.uv2.insert(mesh.uv2.end(), 4, variant);
    mesh.triangles[0].insert(mesh.triangles[0].end(), {n, n + 1, n + 2, n, n + 2, n + 3});
}

}  // namespace game
