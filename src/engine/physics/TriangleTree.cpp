#include "engine/physics/TriangleTree.h"

#include <cmath>
#include <cstddef>
#include <cstdint>
#include <unordered_map>

namespace engine {

namespace {

struct Made {
    unsigned version = 0;
    std::weak_ptr<const TriangleTree> tree;
};

bool IsSound(const std::vector<Vector3>& vertices, std::uint32_t corner) {
    return corner < vertices.size() && std::isfinite(vertices[corner].x) &&
           std::isfinite(vertices[corner].y) && std::isfinite(vertices[corner].z);
}

}  // namespace

std::shared_ptr<const TriangleTree> TriangleTree::Of(const Mesh& mesh) {
    static auto& all = *new std::unordered_map<std::uint64_t, Made>;
    Made& made = all[Handle<Mesh>(&mesh).id()];
    std::shared_ptr<const TriangleTree> tree = made.tree.lock();
    if (tree == nullptr || made.version != mesh.Version()) {
        std::erase_if(all, [&](const auto& each) {
            return &each.second != &made && each.second.tree.expired();
        });
        tree = std::make_shared<const TriangleTree>(mesh);
        made = {mesh.Version(), tree};
    }
    return tree->corners_.empty() ? nullptr : tree;
}

TriangleTree::TriangleTree(const Mesh& mesh) : vertices_(mesh.vertices) {
    std::vector<Vector3> used;
    for (const auto& part : mesh.triangles) {
        for (std::size_t i = 0; i + 2 < part.size(); i += 3) {
            if (!IsSound(vertices_, part[i]) || !IsSound(vertices_, part[i + 1]) ||
                !IsSound(vertices_, part[i + 2])) {
                continue;
            }
            for (std::size_t j = i; j < i + 3; ++j) {
                corners_.push_back(static_cast<int>(part[j]));
                used.push_back(vertices_[part[j]]);
            }
        }
    }
    if (corners_.empty()) return;
    box_ = Bounds::Around(used);
    btIndexedMesh part;
    part.m_numTriangles = static_cast<int>(corners_.size() / 3);
    part.m_triangleIndexBase = reinterpret_cast<const unsigned char*>(corners_.data());
    part.m_triangleIndexStride = 3 * sizeof(int);
    part.m_numVertices = static_cast<int>(vertices_.size());
    part.m_vertexBase = reinterpret_cast<const unsigned char*>(vertices_.data());
    part.m_vertexStride = sizeof(Vector3);
    array_.addIndexedMesh(part);
    shape_ = std::make_unique<btBvhTriangleMeshShape>(&array_, true);
}

}  // namespace engine
