#include "render/environment/EffectRainsplashManager.h"

#include <glm/geometric.hpp>
#include <glm/gtc/quaternion.hpp>

#include "engine/base/Random.h"
#include "engine/scene/Transform.h"

namespace game {

using engine::Vector3;

engine::Mesh& EffectRainsplashManager::CreateMesh() {
    auto& mesh = engine::Asset::Make<engine::Mesh>("rain splashes");
    engine::Random& random = engine::Random::Shared();
    const Vector3 turn{random.Range(0.1f, 2.0f), 0, random.Range(0.1f, 2.0f)};
    const Vector3 right = engine::Normalized(GetTransform().Rotation() * turn);
    const Vector3 along = engine::Normalized(glm::cross(right, engine::kUp));
    const Vector3 normal = CameraRotation() * -engine::kForward;
    for (int i = 0; i < QuadCount(); ++i) {
        const Vector3 at{areaSize * (random.Unit() - 0.5f), 0, areaSize * (random.Unit() - 0.5f)};
        const float half = flakeWidth + random.Unit() * flakeRandom;
        const Vector3 side = right * half;
        const Vector3 length = along * (2 * half);
        AddQuad(mesh, {at - side, at + side, at + side + length, at - side + length}, normal,
                {random.Unit(), random.Unit()});
    }
    mesh.Apply();
    return mesh;
}

}  // namespace game
