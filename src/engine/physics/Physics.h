#pragma once

#include <limits>
#include <optional>
#include <vector>

#include "engine/draw/Camera.h"
#include "engine/draw/Mesh.h"
#include "engine/scene/Component.h"

namespace engine {

class Collider;

struct RayHit {
    Vector3 point{0};
    Vector3 normal{0};
    float distance = 0;
    Handle<Collider> collider;
    Handle<SceneObject> object;
};

/// A shape that rays and other shapes meet. It follows its object.
class Collider : public Component {
public:
    /// It notices what comes in, and rays pass through unless they ask for triggers.
    bool isTrigger = false;

    virtual Bounds WorldBounds() const = 0;

    void OnEnabled() override;
    void OnDisabled() override;
    void OnDestroyed() override;

protected:
    friend class Physics;
    struct Shape;
    virtual std::unique_ptr<Shape> MakeShape() const = 0;
    /// The shape is built anew before the next question.
    void MarkChanged() { changed_ = true; }

private:
    std::unique_ptr<Shape> shape_;
    bool changed_ = true;
};

class BoxCollider final : public Collider {
public:
    Vector3 Center() const { return center_; }
    void SetCenter(Vector3 center);
    Vector3 Size() const { return size_; }
    void SetSize(Vector3 size);

    Bounds WorldBounds() const override;

protected:
    std::unique_ptr<Shape> MakeShape() const override;

private:
    Vector3 center_{0};
    Vector3 size_{1};
};

class MeshCollider final : public Collider {
public:
    Mesh* GetMesh() const { return mesh_.get(); }
    void SetMesh(Mesh* mesh);

    Bounds WorldBounds() const override;

protected:
    std::unique_ptr<Shape> MakeShape() const override;

private:
    Handle<Mesh> mesh_;
};

/// Questions about the colliders of the scene, as it stands at the moment of the call.
class Physics {
public:
    /// All layers but "Ignore Rays".
    static unsigned DefaultLayers();

    static std::optional<RayHit> RayCast(const Ray& ray,
                                         float length = std::numeric_limits<float>::infinity(),
                                         unsigned layerMask = DefaultLayers());
    /// Nearest first.
    static std::vector<RayHit> RayCastAll(const Ray& ray,
                                          float length = std::numeric_limits<float>::infinity(),
                                          unsigned layerMask = DefaultLayers());
    static std::vector<Handle<Collider>> OverlapBox(const Bounds& box,
                                                    unsigned layerMask = DefaultLayers());

    /// Tells triggers what came in and went out since the last step, by the messages
    /// "OnTriggerEnter" and "OnTriggerExit" with the other collider. The frame calls it after the
    /// fixed steps.
    static void RunFrame();
};

}  // namespace engine
