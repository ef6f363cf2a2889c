#pragma once

#include <limits>
#include <optional>
#include <vector>

#include "engine/physics/Collider.h"

namespace engine {

struct RayHit {
    Vector3 point{0};
    Vector3 normal{0};
    float distance = 0;
    Handle<Collider> collider;
    Handle<SceneObject> object;
};

/// Questions about the active colliders of the scene, as it stands at the moment of the call.
/// Triggers are not among the answers.
class Physics {
public:
    static constexpr float kUnlimited = std::numeric_limits<float>::infinity();
    static constexpr unsigned kAllLayers = ~0u;

    /// The nearest hit. A ray that starts inside a collider does not meet it.
    static std::optional<RayHit> RayCast(const Ray& ray, float length = kUnlimited,
                                         unsigned layerMask = kAllLayers);
    /// One hit for each collider, nearest first.
    static std::vector<RayHit> RayCastAll(const Ray& ray, float length = kUnlimited,
                                          unsigned layerMask = kAllLayers);
    static std::vector<Handle<Collider>> Overlap(const Bounds& box,
                                                 unsigned layerMask = kAllLayers);

    /// Sends enter, stay and exit events to the components of each trigger's object. The frame
    /// calls it after the fixed steps.
    static void RunFrame();

private:
    friend class Collider;
    struct State;
    struct Found;

    static inline bool isStale_ = false;  // a collider has changed, if not its transform

    static State& TheState();
    /// Brings the places of all colliders up to date.
    static State& Update();
    static void Add(Collider& collider);
    static void Remove(Collider& collider);

    template <class F>
    static void ForEachHit(const Ray& ray, const float& length, unsigned layerMask, const F& visit);
    template <class F>
    static void ForEachTouched(State& state, const Collider::Corners& box, const F& visit);
};

}  // namespace engine
