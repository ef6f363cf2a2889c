#include "engine/physics/MeshCollider.h"

#include <BulletCollision/NarrowPhaseCollision/btRaycastCallback.h>

#include <algorithm>
#include <glm/geometric.hpp>

#include "engine/physics/Convex.h"
#include "engine/physics/TriangleTree.h"

namespace engine {

namespace {

btVector3 ToBullet(Vector3 vector) { return {vector.x, vector.y, vector.z}; }
Vector3 FromBullet(const btVector3& vector) { return {vector.x(), vector.y(), vector.z()}; }

struct NearestTriangle final : btTriangleRaycastCallback {
    NearestTriangle(Vector3 from, Vector3 to)
        : btTriangleRaycastCallback(ToBullet(from), ToBullet(to), kF_FilterBackfaces) {}

    btScalar reportHit(const btVector3& hitNormal, btScalar fraction, int, int) override {
        normal = FromBullet(hitNormal);
        return fraction;  // only nearer ones count from now on
    }

    Vector3 normal{0};
};

struct AnyTouching final : btTriangleCallback {
    explicit AnyTouching(std::span<const Vector3> itsBody) : body(itsBody) {}

    void processTriangle(btVector3* triangle, int, int) override {
        if (found) return;
        const Vector3 corners[] = {FromBullet(triangle[0]), FromBullet(triangle[1]),
                                   FromBullet(triangle[2])};
        found = ConvexTouch(body, corners);
    }

    std::span<const Vector3> body;
    bool found = false;
};

}  // namespace

void MeshCollider::SetMesh(Mesh* mesh) {
    mesh_ = mesh;
    triangles_ = mesh != nullptr ? TriangleTree::Of(*mesh) : nullptr;
    MarkChanged();
}

Bounds MeshCollider::LocalBounds() const { return triangles_ ? triangles_->Box() : Bounds(); }

std::optional<Collider::Entry> MeshCollider::Meet(const Ray& ray, float length) const {
    if (!triangles_) return std::nullopt;
    // Only the part near the mesh is looked at, where a share of its length is a fine measure. A
    // little more of it, since a flat mesh has a flat box.
    Bounds box = triangles_->Box();
    box.extents += glm::length(box.extents) * 0.01f;
    const auto span = SpanInBox(ray, box);
    if (!span) return std::nullopt;
    const float begin = std::max(span->begin, 0.0f);
    const float end = std::min(span->end, length);
    if (!(begin < end)) return std::nullopt;
    NearestTriangle nearest(ray.At(begin), ray.At(end));
    // The tree is only read.
    const_cast<btBvhTriangleMeshShape&>(triangles_->Shape())
        .performRaycast(&nearest, nearest.m_from, nearest.m_to);
    if (nearest.m_hitFraction >= 1) return std::nullopt;
    return Entry{begin + (end - begin) * nearest.m_hitFraction, nearest.normal};
}

bool MeshCollider::Touches(const Corners& box) const {
    if (!triangles_) return false;
    const Bounds around = Bounds::Around(box);
    AnyTouching any(box);
    triangles_->Shape().processAllTriangles(&any, ToBullet(around.Min()), ToBullet(around.Max()));
    return any.found;
}

}  // namespace engine
