#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/Transform.h"

namespace engine {

/// A body that others move. There are no forces: it stands where its object stands.
class RigidBody final : public Component {
public:
    Vector3 Position() const { return GetTransform().Position(); }
    void SetPosition(Vector3 position) { GetTransform().SetPosition(position); }
    Quaternion Rotation() const { return GetTransform().Rotation(); }
    void SetRotation(const Quaternion& rotation) { GetTransform().SetRotation(rotation); }
};

}  // namespace engine
