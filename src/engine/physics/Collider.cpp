#include "engine/physics/Collider.h"

#include "engine/physics/Physics.h"
#include "engine/scene/Transform.h"

namespace engine {

Bounds Collider::WorldBounds() const {
    return LocalBounds().Transformed(GetTransform().LocalToWorld());
}

void Collider::MarkChanged() {
    placedAt_ = 0;
    Physics::isStale_ = true;
}

void Collider::OnEnabled() { Physics::Add(*this); }
void Collider::OnDisabled() { Physics::Remove(*this); }

}  // namespace engine
