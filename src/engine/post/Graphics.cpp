/*
 * Draws full-screen passes, copies and shader-made points. Most drawing goes through `DrawPass`,
 * which binds the target, picks the shader's program, sets the GL state and puts the default state
 * back. A plain `Blit` first tries the driver's copy and falls back to a shader. Points take three
 * calls in order: `BlitAppending` collects them, `CopyCount` puts their number into the draw
 * arguments, and `DrawPoints` draws them. During a dry run or without a window nothing is drawn,
 * and the passes report success.
 */
#include "engine/post/Graphics.h"

#include <GLES3/gl32.h>
#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <utility>

#include "engine/base/Log.h"
#include "engine/draw/GlCheck.h"
#include "engine/draw/Quality.h"
#include "engine/draw/assets/Material.h"
#include "engine/draw/shader/ShaderProgram.h"
#include "engine/post/ComputeBuffer.h"
#include "engine/post/TemporaryTexture.h"
#include "engine/system/Window.h"

namespace engine {

namespace {

struct State {
    GraphicsFeatures features;
    // The context that `features` was stored for; 0 stands for none.
    int featuresContext = 0;
    bool isDryRun = false;
    GlName noVertices{GlName::Kind::VertexArray};  // the shaders make them from their index
    Handle<Material> copy;
};

// Never deleted, so its GL name and handle are not released during static destruction, when the
// context may be gone.
State& TheState() {
    static State& state = *new State;
    return state;
}

bool IsSkipped() { return TheState().isDryRun || !Window::IsOpen(); }

GraphicsFeatures QueryFeatures() {
    GraphicsFeatures features{.imageEffects = true,
                              .halfFloatTargets = Window::HasFullContext(),
                              .depthTargets = true,
                              .halfFloats = !Window::IsSoftwareRenderer()};
    glGetIntegerv(GL_MAX_TEXTURE_SIZE, &features.largestTexture);
    GLint minorVersion = 0;
    glGetIntegerv(GL_MINOR_VERSION, &minorVersion);
    // Separate vertex attribute bindings came with OpenGL ES 3.1.
    features.vertexBindings = minorVersion >= 1;
    GLint vertexBuffers = 0;  // 3.2 may still have none
    if (Window::HasFullContext())
        glGetIntegerv(GL_MAX_VERTEX_SHADER_STORAGE_BLOCKS, &vertexBuffers);
    // Stays false without a full context, because the count is then not queried and remains 0.
    features.compute = vertexBuffers > 0;
    return features;
}

/// `part` is the scale and the offset of what is copied.
bool Copy(Texture& source, const Vector4& part, const RenderTarget& destination) {
    static const ShaderName kPart = "_MainTexPlace";
    Handle<Material>& copy = TheState().copy;
    if (!copy) copy = &Asset::Make<Material>("copy", Shader::Find("Post/Copy"));
    copy->SetVector(kPart, part);
    return Graphics::Blit(source, destination, *copy, 0);
}

/// The driver's own scaled copy, which is faster than a shader on a software renderer. Returns
/// false, with nothing drawn, unless it goes from a render texture to the window without samples.
bool StretchToWindow(Texture& source, const RenderTarget& destination) {
    auto* image = dynamic_cast<RenderTexture*>(&source);
    // OpenGL ES does not allow a framebuffer blit into a multisampled target. Skipped drawing also
    // returns false here; `Blit` then goes on to `Copy`, where `DrawPass` skips it with success.
    if (image == nullptr || image->Format() != TextureFormat::Rgba32 ||
        destination.texture != nullptr || Window::Samples() > 0 || Quality::Current().samples > 0 ||
        IsSkipped()) {
        return false;
    }
    destination.Bind();
    if (destination.IsWhole()) GlCheck::Invalidate({GL_COLOR});
    image->BindTarget();
    // Only the drawing side goes back to the window, so the image stays bound as the side that is
    // read.
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
    glBlitFramebuffer(0, 0, image->Width(), image->Height(), destination.left, destination.bottom,
                      destination.left + destination.width, destination.bottom + destination.height,
                      GL_COLOR_BUFFER_BIT, GL_LINEAR);
    // Undoes the split binding, so that what follows finds the destination bound again.
    destination.Bind();
    return true;
}

/// Sets up one pass and calls `draw`.
template <class F>
bool DrawPass(Texture* source, const RenderTarget& destination, Material& material, int pass,
              bool coversTarget, const F& draw) {
    if (IsSkipped()) return true;
    Shader* shader = material.GetShader();
    if (shader == nullptr) return false;
    // The binary search relies on the passes being in ascending order.
    if (!std::ranges::binary_search(shader->Passes(), pass)) {
        Log::ErrorOnce(fmt::format("the shader {} has no pass {}", shader->Name(), pass));
        return false;
    }
    destination.Bind();  // first: creating its buffers changes the bound textures
    ShaderProgram& program = shader->Program(material.Keywords(), /*variant=*/0, pass);
    const bool isReady = program.Use() && program.SetValues(material, source);
    if (isReady) {
        // The old contents may be dropped only if each pixel is overwritten: the pass covers the
        // target, does not blend, and is not confined to a part. GL names the window's colour
        // `GL_COLOR` and that of a framebuffer object by its attachment.
        if (coversTarget && program.IsOpaque() && destination.IsWhole()) {
            const GLenum color = destination.texture != nullptr ? GL_COLOR_ATTACHMENT0 : GL_COLOR;
            GlCheck::Invalidate({color});
        }
        // Culling and the depth test are switched off whatever the shader asks for; its other
        // state, such as blending, is kept.
        DrawState state = program.State();
        state.cull = DrawState::Cull::Off;
        state.testsDepth = false;
        state.Apply();
        glBindVertexArray(TheState().noVertices.Make());
        draw();
        glBindVertexArray(0);
        DrawState().Apply();
    }
    // Runs even when the program was not ready, to match the `Bind` above.
    destination.Finish();
    return isReady;
}

}  // namespace

// Queries the driver once per context, when the context number differs from the stored one.
const GraphicsFeatures& Graphics::Features() {
    State& state = TheState();
    const int context = Window::Context();
    // While a lost context has no successor, they are still those of the last one.
    if (context != 0 && context != state.featuresContext) OverrideFeatures(QueryFeatures());
    return state.features;
}

// Ties the values to the current context, so they hold until another one appears. Set without a
// context, they are replaced as soon as there is one.
void Graphics::OverrideFeatures(const GraphicsFeatures& features) {
    TheState().features = features;
    TheState().featuresContext = Window::Context();
}

bool Graphics::Blit(Texture& source, const RenderTarget& destination) {
    return StretchToWindow(source, destination) || Copy(source, {1, 1, 0, 0}, destination);
}

bool Graphics::Blit(Texture& source, const RenderTarget& destination, Material& material,
                    int pass) {
    const auto blit = [&](int each) {
        return DrawPass(&source, destination, material, each, /*coversTarget=*/true,
                        [] { glDrawArrays(GL_TRIANGLES, 0, 3); });
    };
    // Each pass reads the same source and draws over the result of the one before. The first that
    // fails ends the series, but the earlier ones have been drawn by then.
    if (pass != kAllPasses) return blit(pass);
    const Shader* shader = material.GetShader();
    return shader != nullptr && std::ranges::all_of(shader->Passes(), blit);
}

void Graphics::Clear(const RenderTarget& target, const Color& color) {
    if (IsSkipped()) return;
    target.Bind();
    target.Clear(color);
    target.Finish();
}

void Graphics::Grab(const RenderTarget& source, const RenderTarget& destination) {
    if (IsSkipped()) return;
    RenderTexture* whole = source.texture;
    // Declared out here because `whole` may point to it until the copy at the end.
    TemporaryTexture window;
    if (whole == nullptr) {
        // A multisampled window is resolved only into its own format and size.
        GLint alphaBits = 0;
        Window::BindTarget();
        glGetIntegerv(GL_ALPHA_BITS, &alphaBits);
        const int width = Window::Width();
        const int height = Window::Height();
        window = {width, height, alphaBits > 0 ? TextureFormat::Rgba32 : TextureFormat::Rgb24};
        whole = window.get();
        whole->BindTarget();
        // The texture stays the drawing side while the window becomes the side that is read.
        glBindFramebuffer(GL_READ_FRAMEBUFFER, 0);
        glBlitFramebuffer(0, 0, width, height, 0, 0, width, height, GL_COLOR_BUFFER_BIT,
                          GL_NEAREST);
    }
    // Turns pixels into fractions of the image. From 800 by 600, an area of 400 by 300 at (200,
    // 150) gives the scale 0.5, 0.5 and the offset 0.25, 0.25.
    const Vector2 size(whole->Width(), whole->Height());
    Copy(*whole,
         Vector4(source.width, source.height, source.left, source.bottom) / Vector4(size, size),
         destination);
}

bool Graphics::BlitAppending(Texture& source, const RenderTarget& destination, Material& material,
                             int pass, ComputeBuffer& buffer) {
    if (IsSkipped()) return true;
    // One zero word resets just the count at the front; old elements stay behind it and are
    // overwritten as new ones are appended.
    buffer.SetData(std::array{0u});
    glBindBufferBase(GL_SHADER_STORAGE_BUFFER, 0, buffer.Bind(GL_SHADER_STORAGE_BUFFER));
    const bool isDrawn = Blit(source, destination, material, pass);
    // Shader writes to storage are not ordered with later commands by themselves. The first bit is
    // for shaders that read the elements, the second for the copy in `CopyCount`.
    glMemoryBarrier(GL_SHADER_STORAGE_BARRIER_BIT | GL_BUFFER_UPDATE_BARRIER_BIT);
    return isDrawn;
}

// Copies the leading count over the first argument, the vertex count. The other arguments must
// have been given with `SetData`.
void Graphics::CopyCount(ComputeBuffer& appended, ComputeBuffer& arguments) {
    if (IsSkipped()) return;
    appended.Bind(GL_COPY_READ_BUFFER);
    arguments.Bind(GL_COPY_WRITE_BUFFER);
    glCopyBufferSubData(GL_COPY_READ_BUFFER, GL_COPY_WRITE_BUFFER, 0, 0, sizeof(std::uint32_t));
}

// Points leave pixels between them untouched, so the target's old contents must be kept. The null
// pointer means offset 0 in the bound argument buffer.
bool Graphics::DrawPoints(const RenderTarget& destination, Material& material, int pass,
                          ComputeBuffer& points, ComputeBuffer& arguments) {
    return DrawPass(nullptr, destination, material, pass, /*coversTarget=*/false, [&] {
        glBindBufferBase(GL_SHADER_STORAGE_BUFFER, 0, points.Bind(GL_SHADER_STORAGE_BUFFER));
        arguments.Bind(GL_DRAW_INDIRECT_BUFFER);
        glDrawArraysIndirect(GL_POINTS, nullptr);
    });
}

// Remembers the outer setting, so dry runs can be nested and an inner one may switch drawing back
// on for its scope.
Graphics::DryRun::DryRun(bool on) : outer_(std::exchange(TheState().isDryRun, on)) {}
bool Graphics::DryRun::IsOn() { return TheState().isDryRun; }
Graphics::DryRun::~DryRun() { TheState().isDryRun = outer_; }

}  // namespace engine
