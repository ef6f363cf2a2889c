/*
 * Draws what one camera sees: hooks first, then shadows, the scene and the image effects. `Draw`
 * opens a `Pass` for the state of this drawing, and `DrawSteps` takes it through the rest. The
 * scene goes straight into the target where it can; otherwise it goes into a borrowed image, which
 * the effects bring to the target. A frame that is not shown takes the same path without drawing,
 * so that command buffers, effects and renderers still get their turn.
 */
#include "engine/draw/Camera.h"

#include <GLES3/gl32.h>

#include <algorithm>
#include <deque>
#include <glm/common.hpp>
#include <optional>
#include <utility>

#include "engine/base/Log.h"
#include "engine/draw/Quality.h"
#include "engine/draw/RenderSettings.h"
#include "engine/draw/Skybox.h"
#include "engine/draw/frame/DrawList.h"
#include "engine/draw/frame/ShadowMap.h"
#include "engine/post/CommandBuffer.h"
#include "engine/post/Graphics.h"
#include "engine/post/ImageEffect.h"
#include "engine/post/ImageEffectChain.h"
#include "engine/post/TemporaryTexture.h"
#include "engine/scene/SceneObject.h"
#include "engine/system/Window.h"

namespace engine {

namespace {

/// The size of the world's image, as a part of the window's.
float WorldScale() {
    // A limit of 720 in a window 1080 high gives 2/3. A limit of 0 means none, and the world is
    // not enlarged.
    const int limit = Quality::Current().worldHeight;
    return limit > 0 && limit < Window::Height()
               ? static_cast<float>(limit) / static_cast<float>(Window::Height())
               : 1;
}

}  // namespace

/// The state of one `Camera::Draw`. A hook or an effect may render another camera, so these nest;
/// each level keeps its lists, and their memory, from frame to frame.
struct Camera::Pass {
    Camera* camera = nullptr;
    DrawView view;
    DrawList list;
    ImageEffectChain effects;
    /// False in a frame that is not shown: every step runs, but no draw call is made.
    bool isDrawn = true;

    // A deque, because a nested `Draw` may add a level while outer ones hold references to theirs;
    // a vector would move them.
    static inline std::deque<Pass>& levels = *new std::deque<Pass>;
    // How many levels are in use. The innermost is at `open - 1`, and those above it wait to be
    // used again.
    static inline std::size_t open = 0;
};

Camera* Camera::Current() { return Pass::open > 0 ? Pass::levels[Pass::open - 1].camera : nullptr; }

void Camera::Draw(bool isWatched) {
    // `isDrawing_` stops a camera that a hook or effect asks to draw again while it is still
    // drawing.
    if (isDrawing_ || !Window::IsOpen() || IsTargetLost()) return;
    if (Pass::open == Pass::levels.size()) Pass::levels.emplace_back();
    Pass& pass = Pass::levels[Pass::open++];
    pass.camera = this;
    isDrawing_ = true;
    try {
        // A hook may destroy this camera or lose its target, so both are checked again after the
        // hooks.
        const Handle<Camera> self = this;
        RunHooks();
        if (self && !IsTargetLost()) {
            pass.effects.Collect(Owner());
            // Also drawn unwatched when an effect keeps the image for later frames.
            pass.isDrawn = isWatched || pass.effects.KeepsImage();
            DrawSteps(pass);
        }
    } catch (const std::exception& e) {
        // Errors end here, so that the level is closed again and the other cameras can still draw.
        Log::Error(e.what(), this);
    }
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    isDrawing_ = false;
    --Pass::open;
}

void Camera::DrawSteps(Pass& pass) {
    const Graphics::DryRun dryRun(!pass.isDrawn);
    const RenderTarget target(targetTexture.get(), PixelRect());
    DrawShadows(pass);
    if (!NeedsOwnTarget(pass)) {
        DrawScene(pass, target);
        // After `DrawScene`, which has finished the target; its depth is given up here.
        if (pass.isDrawn && ClearsColor() && HasTextureAlone()) targetTexture->KeepImageOnly();
        return;
    }
    TemporaryTexture image = BorrowOwnTarget(target);
    // A camera that does not clear draws over what is there, so the target's present picture is
    // copied into the borrowed image first.
    if (!ClearsColor()) {
        Graphics::Clear(*image, backgroundColor);
        Graphics::Grab(target, *image);
    }
    DrawScene(pass, *image);
    if (pass.isDrawn && HasTextureAlone()) targetTexture->KeepImageOnly();
    DrawEffects(pass, std::move(image), target);
}

void Camera::RunHooks() {
    // By index: a hook may add components.
    const Handle<SceneObject> owner = &Owner();
    // The count and the owner are checked at each turn, since a hook may also destroy the object.
    // A hook that throws is logged and the next one still runs.
    for (std::size_t i = 0; owner && i < owner->Components().size(); ++i) {
        Component& component = *owner->Components()[i];
        auto* hook = component.Enabled() ? dynamic_cast<PreRenderHook*>(&component) : nullptr;
        if (hook == nullptr) continue;
        try {
            hook->OnPreRender(*this);
        } catch (const std::exception& e) {
            Log::Error(e.what(), &component);
        }
    }
}

// `unitHeight` is the part of the view's height that one unit fills at distance 1. At a field of
// view of 90 degrees `projection[1][1]` is 1, which gives 0.5. It is 0 without perspective, where
// distance does not change sizes.
DrawView Camera::View() const {
    const Matrix4 projection = Projection();
    return {.worldToClip = projection * WorldToCamera(),
            .eye = GetTransform().Position(),
            .forward = GetTransform().Forward(),
            .layers = cullingMask,
            .unitHeight = orthographic ? 0 : projection[1][1] / 2};
}

void Camera::DrawShadows(Pass& pass) {
    // Needed in frames that are not shown too, because `DrawScene` starts its list with it.
    pass.view = View();
    if (pass.isDrawn && !orthographic) pass.view.shadows = ShadowMap::Render(pass.view);
}

bool Camera::ShowsWorld() const { return ClearsColor() && !orthographic && !targetTexture; }

bool Camera::NeedsOwnTarget(const Pass& pass) const {
    if (!pass.effects.Empty()) return true;
    // Its scene goes over an image that has lost its depth.
    if (targetTexture && targetTexture->HasImageOnly() && !ClearsColor()) return true;
    // The window's own sample count cannot follow the quality, so more samples, like a smaller
    // world, need an image in between.
    return ShowsWorld() && (WorldScale() < 1 || Quality::Current().samples > Window::Samples());
}

TemporaryTexture Camera::BorrowOwnTarget(const RenderTarget& target) const {
    const bool isHdr = allowHdr && Graphics::Features().halfFloatTargets;
    // Most of a much larger one would lie outside.
    const Vector2 pixels =
        glm::min(Vector2(target.width, target.height), 2.0f * target.WholeSize());
    // At most twice the whole size in each direction: a target 5000 wide on a whole of 1920 gets
    // 3840. Only the world's own image is scaled down after that.
    const Vector2 size = glm::round(pixels * (ShowsWorld() ? WorldScale() : 1));
    // Command buffers draw into targets of their own, amid the scene.
    const bool isDrawnAtOnce =
        ClearsColor() && !HasDepthTexture() && !HasCommandBuffers(CameraEvent::AfterSkybox);
    // On-chip samples last only while nothing interrupts the drawing. Keeping the old picture,
    // reading the depth or running command buffers amid the scene would do so, and each puts them
    // in memory.
    return {ToInt(size.x), ToInt(size.y), isHdr ? TextureFormat::HalfFloat : TextureFormat::Rgba32,
            /*depthBits=*/24, isDrawnAtOnce ? Sampling::OnChip : Sampling::InMemory};
}

bool Camera::HasDepthTexture() const {
    return depthTextureMode == DepthTextureMode::Depth && Graphics::Features().depthTargets;
}

Material* Camera::Sky() const {
    const Skybox* own = Owner().Get<Skybox>();
    // An enabled skybox with a material goes before the general sky. The result may be null, and
    // then no sky is added.
    if (own != nullptr && own->Enabled() && own->material) return own->material.get();
    return RenderSettings::Current().sky.get();
}

void Camera::DrawScene(Pass& pass, const RenderTarget& target) {
    DrawList& list = pass.list;
    list.Start(pass.view);
    Material* sky = clearFlags == ClearFlags::Sky ? Sky() : nullptr;
    if (sky != nullptr) list.AddSky(*sky);
    list.AddRenderers();  // also when nothing is drawn: it tells the renderers that they are seen
    RunCommandBuffers(CameraEvent::BeforeScene);
    // Command buffers run at both events even now; `Graphics::DryRun` from `DrawSteps` keeps them
    // from drawing.
    if (!pass.isDrawn) {
        RunCommandBuffers(CameraEvent::AfterSkybox);
        return;
    }
    list.AddSources();
    // Read before `StartAnew`, which resets it. That in turn precedes `Bind`, which chooses the
    // framebuffer by it.
    const bool isAnew = target.texture != nullptr && target.texture->HasImageOnly();
    if (isAnew) target.texture->StartAnew();
    target.Bind();
    // After a fresh start the buffers are undefined everywhere, so the whole texture is cleared
    // and not just this camera's part.
    if (ClearsColor()) {
        (isAnew ? RenderTarget(*target.texture) : target).Clear(backgroundColor);
    } else if (clearFlags == ClearFlags::Depth) {
        target.Clear(std::nullopt);
    }
    list.Draw([this] { RunCommandBuffers(CameraEvent::AfterSkybox); });
    target.Finish();
}

void Camera::DrawEffects(Pass& pass, TemporaryTexture image, const RenderTarget& target) {
    static const ShaderName kDepthTexture = "_CameraDepthTexture";
    static const ShaderName kClipPlanes = "_CameraClipPlanes";
    std::optional<TemporaryTexture> depthTexture;
    if (HasDepthTexture()) {
        depthTexture.emplace(image->Width(), image->Height(), TextureFormat::Depth);
        // Has to come before `KeepImageOnly`, which drops the depth.
        if (pass.isDrawn) image->CopyDepthTo(**depthTexture);
    }
    if (pass.isDrawn) image->KeepImageOnly();
    pass.effects.Run(std::move(image), target, [&] {
        Shader::SetGlobalTexture(kDepthTexture, depthTexture ? &**depthTexture : nullptr);
        Shader::SetGlobalVector(kClipPlanes, {nearPlane, farPlane, orthographic ? 1 : 0, 0});
    });
    // The depth texture is only borrowed and goes back when this method ends, so the shaders must
    // not keep it.
    Shader::SetGlobalTexture(kDepthTexture, nullptr);
}

void Camera::AddCommandBuffer(CameraEvent event, CommandBuffer& buffer) {
    // Entries whose buffer is gone are removed here. The same buffer may be added twice and then
    // runs twice, while removing it takes out both.
    std::erase_if(commandBuffers_, [](const auto& each) { return !each.second; });
    commandBuffers_.emplace_back(event, &buffer);
}

void Camera::RemoveCommandBuffer(CameraEvent event, CommandBuffer& buffer) {
    std::erase(commandBuffers_, std::pair(event, Handle<CommandBuffer>(&buffer)));
}

bool Camera::HasCommandBuffers(CameraEvent event) const {
    return std::ranges::any_of(
        commandBuffers_, [event](const auto& each) { return each.first == event && each.second; });
}

void Camera::RunCommandBuffers(CameraEvent event) const {
    // Runs in the order of adding. A buffer must not add or remove others on this camera
    // meanwhile, as that would invalidate the loop.
    for (const auto& [when, buffer] : commandBuffers_) {
        if (when == event && buffer) buffer->Execute();
    }
}

}  // namespace engine
