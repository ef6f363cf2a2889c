#pragma once

#include <array>
#include <cstddef>
#include <limits>
#include <optional>

#include "engine/draw/Camera.h"
#include "engine/draw/assets/Mesh.h"
#include "engine/scene/Component.h"

struct btDbvtNode;

namespace engine {

/// A shape that rays and triggers meet. It follows its object, scale included; a scale of 0 leaves
/// nothing to meet.
class Collider : public Component {
public:
    /// It notices what comes into the box around its shape, and rays pass through.
    bool isTrigger = false;

    Bounds WorldBounds() const;

    void OnEnabled() override;
    void OnDisabled() override;

protected:
    friend class Physics;

    struct Entry {
        float distance = std::numeric_limits<float>::infinity();
        Vector3 normal{0};
    };
    using Corners = std::array<Vector3, 8>;

    // The shape, all in the object's own space.
    virtual Bounds LocalBounds() const = 0;
    /// The nearest point where the ray comes in from outside. Distances count in lengths of the
    /// ray's direction, whatever that is.
    virtual std::optional<Entry> Meet(const Ray& ray, float length) const = 0;
    /// Whether it has a point in common with a slanted box.
    virtual bool Touches(const Corners& box) const = 0;

    void MarkChanged();

private:
    std::size_t place_ = 0;  // in the list of all
    // Where it stood when somebody last asked.
    btDbvtNode* leaf_ = nullptr;  // null until then
    unsigned placedAt_ = 0;       // the transform's version
    Matrix4 toLocal_{0};
};

}  // namespace engine
