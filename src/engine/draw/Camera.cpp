/*
 * Keeps the row of enabled cameras, lets them draw by depth, and converts points between world,
 * viewport and pixels. The conversions rest on WorldToCamera and Projection, which are worked out
 * afresh from the transform and the fields at each call, so a changed field counts at once. Points
 * go out through WorldToViewport and WorldToScreen and come back through ScreenToCamera, whose
 * result ScreenToWorld turns and moves into the world.
 */
#include "engine/draw/Camera.h"

#include <algorithm>
#include <glm/ext/matrix_clip_space.hpp>
#include <glm/ext/matrix_transform.hpp>
#include <glm/gtc/quaternion.hpp>
#include <glm/matrix.hpp>
#include <glm/trigonometric.hpp>

#include "engine/scene/SceneObject.h"
#include "engine/system/Window.h"

namespace engine {

namespace {

constexpr float kNearest = 0.01f;

/// In the order of their enabling.
std::vector<Camera*>& Active() {
    static auto& active = *new std::vector<Camera*>;
    return active;
}

/// The zero vector where there is no perspective to speak of.
Vector3 Project(const Matrix4& matrix, const Vector4& point) {
    const Vector4 projected = matrix * point;
    return projected.w != 0 ? Vector3(projected) / projected.w : Vector3(0);
}

}  // namespace

void Camera::OnEnabled() { Active().push_back(this); }
void Camera::OnDisabled() { std::erase(Active(), this); }

Camera* Camera::Main() {
    for (Camera* camera : Active()) {
        if (camera->Owner().Tag() == "MainCamera") return camera;
    }
    return nullptr;
}

bool Camera::HasTextureAlone() const {
    // Only enabled cameras are compared; one that draws by Render alone does not count.
    return targetTexture && std::ranges::none_of(Active(), [this](const Camera* other) {
               return other != this && other->targetTexture == targetTexture;
           });
}

std::vector<Handle<Camera>> Camera::All() { return {Active().begin(), Active().end()}; }

void Camera::RenderAll(bool isWatched) {
    // Drawing can run hooks that enable, disable or destroy cameras, so the loop goes over handles
    // of its own and tests each one before use.
    static auto& cameras = *new std::vector<Handle<Camera>>;  // keeps its memory
    cameras.assign(Active().begin(), Active().end());
    const auto isBefore = [](const auto& a, const auto& b) { return a->depth < b->depth; };
    // An insertion sort: upper_bound puts a camera behind those of equal depth, so these keep the
    // order of their enabling. Depths 1, 0, 1 bring the second camera to the front and leave the
    // others in their order.
    for (auto next = cameras.begin(); next != cameras.end(); ++next) {
        std::rotate(std::upper_bound(cameras.begin(), next, *next, isBefore), next, next + 1);
    }
    for (const Handle<Camera>& camera : cameras) {
        if (camera) camera->Draw(isWatched || camera->targetTexture);
    }
}

Rect Camera::PixelRect() const {
    const RenderTexture* target = targetTexture.get();
    const auto width = static_cast<float>(target != nullptr ? target->Width() : Window::Width());
    const auto height = static_cast<float>(target != nullptr ? target->Height() : Window::Height());
    return {viewport.x * width, viewport.y * height, viewport.width * width,
            viewport.height * height};
}

float Camera::Aspect() const {
    if (aspect > 0) return aspect;
    const Rect pixels = PixelRect();
    return pixels.width > 0 && pixels.height > 0 ? pixels.width / pixels.height : 1;
}

Matrix4 Camera::WorldToCamera() const {
    // Its own scale does not count.
    const Transform& place = GetTransform();
    // A point is first moved by the negative position and then turned back; for a unit quaternion
    // the conjugate is the inverse.
    return glm::translate(glm::mat4_cast(glm::conjugate(place.Rotation())), -place.Position());
}

Matrix4 Camera::Projection() const {
    const float far = std::max(farPlane, nearPlane + 0.01f);
    if (orthographic) {
        const float height = std::max(orthographicSize, 0.001f);
        const float width = height * Aspect();
        return glm::orthoLH_NO(-width, width, -height, height, nearPlane, far);
    }
    const float angle = glm::radians(std::clamp(fieldOfView, 1.0f, 179.0f));
    return glm::perspectiveLH_NO(angle, Aspect(), std::max(nearPlane, kNearest), far);
}

Vector3 Camera::WorldToViewport(Vector3 point) const {
    // In perspective, a point in the camera's own plane has a projected w of 0 and comes out as
    // the middle, 0.5 and 0.5, with z 0.
    const Vector4 seen = WorldToCamera() * Vector4(point, 1);
    const Vector3 projected = Project(Projection(), seen);
    return {projected.x / 2 + 0.5f, projected.y / 2 + 0.5f, seen.z};
}

Vector3 Camera::WorldToScreen(Vector3 point) const {
    const Vector3 seen = WorldToViewport(point);
    const Rect pixels = PixelRect();
    return {pixels.x + seen.x * pixels.width, pixels.y + seen.y * pixels.height, seen.z};
}

Vector3 Camera::ScreenToCamera(Vector3 point) const {
    const Rect pixels = PixelRect();
    if (pixels.width <= 0 || pixels.height <= 0) return Vector3(0);
    const Matrix4 projection = Projection();
    // Projected depth depends on the distance alone, so a point on the axis gives the depth that
    // the inverse needs.
    const float projectedZ = Project(projection, {0, 0, point.z, 1}).z;
    return Project(glm::inverse(projection),
                   {(point.x - pixels.x) / pixels.width * 2 - 1,
                    (point.y - pixels.y) / pixels.height * 2 - 1, projectedZ, 1});
}

Vector3 Camera::ScreenToWorld(Vector3 point) const {
    return GetTransform().Position() + GetTransform().Rotation() * ScreenToCamera(point);
}

Ray Camera::ScreenRay(Vector2 pixel) const {
    // Starts on the near plane that Projection uses. Both points are taken without the camera's
    // place, so a position far from the origin does not blur their small difference.
    const float start = orthographic ? nearPlane : std::max(nearPlane, kNearest);
    const Vector3 direction = ScreenToCamera({pixel, start + 1}) - ScreenToCamera({pixel, start});
    return {ScreenToWorld({pixel, start}), GetTransform().Rotation() * Normalized(direction)};
}

void Camera::Render() { Draw(true); }

}  // namespace engine
