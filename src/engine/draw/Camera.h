#pragma once

#include <utility>
#include <vector>

#include "engine/base/Math.h"
#include "engine/draw/assets/RenderTexture.h"
#include "engine/scene/Component.h"

namespace engine {

class CommandBuffer;
class Material;
class TemporaryTexture;
struct DrawView;
struct RenderTarget;

/// What stands behind the things that a camera draws: the sky of `RenderSettings`, or where there
/// is none, and with `SolidColor`, the background colour; with `Depth` what was drawn there before,
/// and with `Nothing` that can even hide the new.
enum class ClearFlags { Sky = 1, SolidColor = 2, Depth = 3, Nothing = 4 };

/// The moments of a camera's drawing at which command buffers run.
enum class CameraEvent { BeforeScene, AfterSkybox };

/// With `Depth`, image effects find the scene's depth in the shader property "_CameraDepthTexture".
enum class DepthTextureMode { None = 0, Depth = 1 };

struct Ray {
    Vector3 origin{0};
    Vector3 direction = kForward;

    Vector3 At(float distance) const { return origin + direction * distance; }
};

/// Draws what its layers hold, after the late callbacks, cameras of lower `depth` first. Each
/// drawing is a row of steps: the `PreRenderHook`s of its object, shadows, the scene, and the
/// `ImageEffect`s of its object.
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
    /// Width by height; 0 takes it from the view.
    float aspect = 0;
    float depth = 0;
    unsigned cullingMask = ~0u;
    ClearFlags clearFlags = ClearFlags::Sky;
    Color backgroundColor{0.19f, 0.3f, 0.47f, 0};
    /// The part of the view that it fills, 0 to 1.
    Rect viewport{0, 0, 1, 1};
    /// Empty: the window. A camera whose texture was destroyed draws nothing.
    Handle<RenderTexture> targetTexture;
    /// Image effects get a half-float image, in which colours may be brighter than 1.
    bool allowHdr = false;
    DepthTextureMode depthTextureMode = DepthTextureMode::None;

    Rect PixelRect() const;
    float Aspect() const;
    Matrix4 WorldToCamera() const;
    Matrix4 Projection() const;

    /// Pixels from the lower left, and the distance before the camera in z.
    Vector3 WorldToScreen(Vector3 point) const;
    Vector3 WorldToViewport(Vector3 point) const;
    Vector3 ScreenToWorld(Vector3 point) const;
    Ray ScreenRay(Vector2 pixel) const;

    /// Draws once, now; also while it is not enabled, and from a hook or an effect of another
    /// camera. Does nothing while this one is drawing.
    void Render();

    void AddCommandBuffer(CameraEvent event, CommandBuffer& buffer);
    void RemoveCommandBuffer(CameraEvent event, CommandBuffer& buffer);

    void OnEnabled() override;
    void OnDisabled() override;

private:
    struct Pass;

    // In Camera.Draw.cpp.
    void Draw(bool isWatched);
    void RunHooks();
    void DrawSteps(Pass& pass);
    void DrawShadows(Pass& pass);
    void DrawScene(Pass& pass, const RenderTarget& target);
    void DrawEffects(Pass& pass, TemporaryTexture image, const RenderTarget& target);
    /// Whether the scene is drawn into a texture first, and not straight into the target.
    bool NeedsOwnTarget(const Pass& pass) const;
    /// Whether it draws the world onto the window: only that follows the quality in size and edges.
    bool ShowsWorld() const;
    DrawView View() const;
    TemporaryTexture BorrowOwnTarget(const RenderTarget& target) const;
    void RunCommandBuffers(CameraEvent event) const;
    Material* Sky() const;
    /// Whether it replaces the colours that were there.
    bool ClearsColor() const {
        return clearFlags == ClearFlags::Sky || clearFlags == ClearFlags::SolidColor;
    }
    /// Whether nobody else draws into its texture.
    bool HasTextureAlone() const;
    bool IsTargetLost() const { return targetTexture.id() != 0 && !targetTexture; }
    /// Whether its effects read the depth.
    bool HasDepthTexture() const;
    bool HasCommandBuffers(CameraEvent event) const;

    /// Along its own axes, without its place.
    Vector3 ScreenToCamera(Vector3 point) const;

    std::vector<std::pair<CameraEvent, Handle<CommandBuffer>>> commandBuffers_;
    bool isDrawing_ = false;
};

}  // namespace engine
