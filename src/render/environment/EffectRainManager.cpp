#include "render/environment/EffectRainManager.h"

#include <glm/gtc/quaternion.hpp>

#include "engine/base/Random.h"

namespace game {

using engine::Vector3;

engine::Mesh& EffectRainManager::CreateMesh() {
    auto& mesh = engine::Asset::Make<engine::Mesh>("rain");
    engine::Random& random = engine::Random::Shared();
    const engine::Quaternion camera = CameraRotation();
    const Vector3 right = camera * engine::kRight * (particleSize * 0.215f);
    for (int i = 0; i < QuadCount(); ++i) {
        const Vector3 at{areaSize * (random.Unit() - 0.5f), areaHeight * random.Unit(),
                         areaSize * (random.Unit() - 0.5f)};
        const Vector3 up = engine::kUp * (particleSize + random.Unit() * flakeRandom);
        AddQuad(mesh, {at - right - up, at + right - up, at + right + up, at - right + up},
                camera * -engine::kForward, {4 * random.Range(-2, 2), random.Range(-1, 1)});
    }
    mesh.Apply();
    return mesh;
}

}  // namespace game
