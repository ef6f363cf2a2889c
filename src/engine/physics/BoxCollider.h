#pragma once

#include "engine/physics/Collider.h"

namespace engine {

class BoxCollider final : public Collider {
public:
    Vector3 Center() const { return center_; }
    void SetCenter(Vector3 center);
    Vector3 Size() const { return size_; }
    void SetSize(Vector3 size);

protected:
    Bounds LocalBounds() const override;
    std::optional<Entry> Meet(const Ray& ray, float length) const override;
    bool Touches(const Corners& box) const override;

private:
    Vector3 center_{0};
    Vector3 size_{1};
};

}  // namespace engine
