#include "engine/physics/Bindings.h"

#include "engine/lua/Describe.h"
#include "engine/physics/BoxCollider.h"
#include "engine/physics/MeshCollider.h"
#include "engine/physics/RigidBody.h"

namespace engine {

void DescribePhysics() {
    Describe<Collider>("Collider").Field<&Collider::isTrigger>("isTrigger");
    Describe<BoxCollider>("BoxCollider")
        .Extends<Collider>()
        .Field<&BoxCollider::Center, &BoxCollider::SetCenter>("center")
        .Field<&BoxCollider::Size, &BoxCollider::SetSize>("size");
    Describe<MeshCollider>("MeshCollider")
        .Extends<Collider>()
        .Field<&MeshCollider::GetMesh, &MeshCollider::SetMesh>("mesh");
    Describe<RigidBody>("RigidBody")
        .Property<&RigidBody::Position, &RigidBody::SetPosition>("position")
        .Property<&RigidBody::Rotation, &RigidBody::SetRotation>("rotation");
}

}  // namespace engine
