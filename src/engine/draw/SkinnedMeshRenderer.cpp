#include "engine/draw/SkinnedMeshRenderer.h"

#include <algorithm>

#include "engine/draw/frame/DrawList.h"

namespace engine {

namespace {

constexpr float kRoomForLimbs = 0.3f;  // around the pose of rest, as a part of its size

}  // namespace

Matrix4 SkinnedMeshRenderer::BoneToWorld(std::size_t bone) const {
    const Transform* transform = bone < bones.size() ? bones[bone].get() : nullptr;
    if (transform == nullptr || bone >= mesh->bindPoses.size())
        return GetTransform().LocalToWorld();
    return transform->LocalToWorld() * mesh->bindPoses[bone];
}

Bounds SkinnedMeshRenderer::WorldBounds() const {
    const Mesh* body = mesh.get();
    if (body == nullptr) return {GetTransform().Position(), Vector3(0)};
    Bounds box = body->GetBounds();
    box.extents += kRoomForLimbs * std::max({box.extents.x, box.extents.y, box.extents.z});
    const auto root = std::ranges::find(bones, rootBone);
    return box.Transformed(BoneToWorld(static_cast<std::size_t>(root - bones.begin())));
}

void SkinnedMeshRenderer::Draw(DrawList& list) {
    const Mesh* body = mesh.get();
    if (body == nullptr) return;
    // A crowd's bones do not stay in the cache: ask for all of them before the first is read.
    constexpr std::size_t kCacheLine = 64;
    for (const Handle<Transform>& bone : bones) {
        const auto* bytes = reinterpret_cast<const char*>(bone.get());
        for (std::size_t at = 0; bytes != nullptr && at < sizeof(Transform); at += kCacheLine)
            __builtin_prefetch(bytes + at);
    }
    const int firstBone = body->bindPoses.empty() ? -1 : list.BoneCount();
    for (std::size_t i = 0; i < body->bindPoses.size(); ++i) list.AddBone(BoneToWorld(i));
    AddParts(list, mesh.get(), firstBone);
}

void SkinnedMeshRenderer::BakeMesh(Mesh& into) const {
    const Mesh* body = mesh.get();
    into.Clear();
    if (body == nullptr) return into.Apply();
    into.uv = body->uv;
    into.uv2 = body->uv2;
    into.uv3 = body->uv3;
    into.colors = body->colors;
    into.triangles = body->triangles;

    std::vector<Matrix4> boneMatrices;
    const Matrix4 toLocal = GetTransform().WorldToLocal();
    for (std::size_t i = 0; i < body->bindPoses.size(); ++i) {
        boneMatrices.push_back(toLocal * BoneToWorld(i));
    }
    for (std::size_t i = 0; i < body->vertices.size(); ++i) {
        Matrix4 matrix(1);
        if (i < body->boneWeights.size()) {
            const auto& [indexes, weights] = body->boneWeights[i];
            matrix = Matrix4(0);
            for (std::size_t j = 0; j < weights.size(); ++j) {
                if (indexes[j] < boneMatrices.size())
                    matrix += boneMatrices[indexes[j]] * weights[j];
            }
        }
        into.vertices.emplace_back(matrix * Vector4(body->vertices[i], 1));
        if (i >= body->normals.size()) continue;
        into.normals.push_back(Normalized(Vector3(matrix * Vector4(body->normals[i], 0))));
    }
    into.Apply();
}

}  // namespace engine
