#pragma once

#include <optional>
#include <vector>

#include "engine/base/Math.h"
#include "engine/draw/RenderTexture.h"
#include "engine/scene/Component.h"

namespace engine {

/// What stands behind the things that a camera draws: the sky of `RenderSettings`, or where there
/// is none, and with `SolidColor`, the background colour; with `Depth` what was drawn there before,
/// and with `Nothing` that can even hide the new.
enum class ClearFlags { Sky = 1, SolidColor = 2, Depth = 3, Nothing = 4 };

struct Ray {
    Vector3 origin{0};
    Vector3 direction = kForward;

    Vector3 At(float distance) const { return origin + direction * distance; }
};

/// Draws what its layers hold, after the late callbacks, cameras of lower `depth` first.
class Camera final : public Component {
public:
    /// The first active camera on an object tagged "MainCamera"; null when there is none.
    static Camera* Main();
    /// The camera that draws right now.
    static Camera* Current();
    /// All active ones.
    static std::vector<Handle<Camera>> All();
    /// Lets all active ones draw. The frame calls it. When nobody looks at the window, what would
    /// be seen there is only found out.
    static void RenderAll(bool isWatched);

    float fieldOfView = 60;  // degrees from bottom to top
    float nearPlane = 0.3f;
    float farPlane = 1000;
    bool orthographic = false;
    float orthographicSize = 5;  // half the height
    /// Width by height; 0 takes it from the picture.
    float aspect = 0;
    float depth = 0;
    unsigned cullingMask = ~0u;
    ClearFlags clearFlags = ClearFlags::Sky;
    Color backgroundColor{0.19f, 0.3f, 0.47f, 0};
    /// The part of the picture that it fills, 0 to 1.
    Rect viewport{0, 0, 1, 1};
    /// Empty: the window. A camera whose texture was destroyed draws nothing.
    Handle<RenderTexture> targetTexture;

    Rect PixelRect() const;
    float Aspect() const;
    Matrix4 WorldToCamera() const;
    Matrix4 Projection() const;
    /// In place of the one that the fields give.
    void SetProjection(const Matrix4& projection) { projection_ = projection; }
    void ResetProjection() { projection_.reset(); }

    /// Pixels from the lower left, and the distance before the camera in z.
    Vector3 WorldToScreen(Vector3 point) const;
    Vector3 WorldToViewport(Vector3 point) const;
    Vector3 ScreenToWorld(Vector3 point) const;
    Ray ScreenRay(Vector2 pixel) const;

    /// Draws once, now; also while it is not enabled.
    void Render();

    void OnEnabled() override;
    void OnDisabled() override;

private:
    void Draw(bool isWatched);
    /// Along its own axes, without its place.
    Vector3 ScreenToCamera(Vector3 point) const;

    std::optional<Matrix4> projection_;
};

}  // namespace engine
