#pragma once

#include <optional>
#include <vector>

#include "engine/base/Math.h"
#include "engine/draw/Texture.h"
#include "engine/scene/Component.h"

namespace engine {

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
    static std::vector<Handle<Camera>> All();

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
    Handle<RenderTexture> targetTexture;  // empty: the window

    Rect PixelRect() const;
    float Aspect() const;
    Matrix4 WorldToCamera() const;
    Matrix4 Projection() const;
    /// In place of the one that the fields give; an empty call takes it back.
    void SetProjection(const Matrix4& projection);
    void ResetProjection();

    /// Pixels from the lower left, and the distance before the camera in z.
    Vector3 WorldToScreen(Vector3 point) const;
    Vector3 WorldToViewport(Vector3 point) const;
    Vector3 ScreenToWorld(Vector3 point) const;
    Ray ScreenRay(Vector2 pixel) const;

    /// Draws once, now.
    void Render();

private:
    std::optional<Matrix4> projection_;
};

}  // namespace engine
