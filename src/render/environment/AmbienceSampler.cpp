#include "render/environment/AmbienceSampler.h"

#include <fmt/format.h>

#include <algorithm>
#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <glm/gtc/matrix_access.hpp>
#include <glm/matrix.hpp>

#include "engine/draw/Skybox.h"
#include "engine/scene/SceneObject.h"

namespace game {

using engine::Camera;
using engine::Matrix4;
using engine::Vector3;
using engine::Vector4;

namespace {

constexpr int kLargestTexture = 2048;  // what every device can draw into

}  // namespace

engine::Texture* AmbienceSampler::reflectionTexture() const {
    return m_MirrorReflectionTexture ? m_MirrorReflectionTexture.get() : reflectionRenderTexture();
}

engine::Texture* AmbienceSampler::refractionTexture() const {
    return m_MirrorRefractionTexture ? m_MirrorRefractionTexture.get() : refractionRenderTexture();
}

AmbienceSampler::WaterMode AmbienceSampler::GetWaterMode() const {
    return std::min(m_WaterMode, m_HardwareWaterSupport);
}

std::pair<Camera*, Camera*> AmbienceSampler::CreateWaterObjects(const Camera& currentCamera) {
    const WaterMode mode = GetWaterMode();
    if (mode < WaterMode::Reflective) return {};
    Camera& reflection =
        Prepare(reflection_, "__WaterReflection", "Water Refl Camera id", currentCamera);
    if (mode < WaterMode::Refractive) return {&reflection, nullptr};
    return {&reflection,
            &Prepare(refraction_, "__WaterRefraction", "Water Refr Camera id", currentCamera)};
}

Camera& AmbienceSampler::Prepare(LiveView& view, std::string_view textureName,
                                 std::string_view cameraName, const Camera& viewer) {
    if (!view.texture || view.textureSize != m_TextureSize) {
        view.textureSize = m_TextureSize;
        const int side = std::min(m_TextureSize, kLargestTexture);
        view.texture.Make(fmt::format("{}{}", textureName, InstanceId()), side, side,
                          /*depthBits=*/16);
    }
    engine::Handle<Camera>& camera = view.cameras[viewer.InstanceId()];
    if (!camera) {
        auto& object = engine::SceneObject::Create(
            fmt::format("{}{} for {}", cameraName, InstanceId(), viewer.InstanceId()));
        camera = &object.Add<Camera>();
        camera->SetEnabled(false);
        object.Add<engine::Skybox>();
        object.GetTransform().SetPosition(GetTransform().Position());
        object.GetTransform().SetRotation(GetTransform().Rotation());
    }
    return *camera;
}

void AmbienceSampler::OnDisabled() {
    for (LiveView* view : {&reflection_, &refraction_}) {
        view->texture.Reset();
        for (const auto& [viewer, camera] : std::exchange(view->cameras, {})) {
            if (camera) engine::DestroyNow(&camera->Owner());
        }
    }
}

void AmbienceSampler::UpdateCameraModes(const Camera& src, Camera* dest) {
    if (dest == nullptr) return;
    dest->clearFlags = src.clearFlags;
    dest->backgroundColor = src.backgroundColor;
    auto* sky = dest->Owner().Get<engine::Skybox>();
    if (src.clearFlags == engine::ClearFlags::Sky && sky != nullptr) {
        const auto* model = src.Owner().Get<engine::Skybox>();
        sky->SetEnabled(model != nullptr && model->material);
        if (sky->Enabled()) sky->material = model->material;
    }
    dest->farPlane = src.farPlane;
    dest->nearPlane = src.nearPlane;
    dest->orthographic = src.orthographic;
    dest->fieldOfView = src.fieldOfView;
    dest->aspect = src.Aspect();
    dest->orthographicSize = src.orthographicSize;
}

Vector4 AmbienceSampler::CameraSpacePlane(const Camera& cam, Vector3 pos, Vector3 normal,
                                          float sideSign) const {
    const Matrix4 toCamera = cam.WorldToCamera();
    const Vector3 point(toCamera * Vector4(pos + normal * m_ClipPlaneOffset, 1));
    const Vector3 facing = engine::Normalized(Vector3(toCamera * Vector4(normal, 0))) * sideSign;
    return {facing, -glm::dot(point, facing)};
}

void AmbienceSampler::CalculateObliqueMatrix(Matrix4& projection, const Vector4& clipPlane) {
    const Vector4 farCorner =
        glm::inverse(projection) * Vector4(sgn(clipPlane.x), sgn(clipPlane.y), 1, 1);
    const Vector4 scaled = clipPlane * (2 / glm::dot(clipPlane, farCorner));
    projection = glm::row(projection, 2, scaled - glm::row(projection, 3));
}

void AmbienceSampler::CalculateReflectionMatrix(Matrix4& reflection, const Vector4& plane) {
    reflection = Matrix4(1) - 2.0f * glm::outerProduct(Vector4(Vector3(plane), 0), plane);
}

float AmbienceSampler::sgn(float value) { return glm::sign(value); }

}  // namespace game
