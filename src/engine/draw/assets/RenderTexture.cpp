/*
 * Manages the framebuffers behind a texture that is drawn into, and a pool of such textures for
 * short use. The first `BindTarget` makes everything: the base class creates the texture through
 * `Upload`, then `MakeBuffers` attaches it. With samples in memory, drawing goes to a second
 * framebuffer, and `Finish` averages that into the texture; otherwise it goes straight to the
 * texture and `Finish` does nothing. While `hasImageOnly_` is set, drawing goes onto the finished
 * image, until `StartAnew`. So the order is `BindTarget`, drawing, `Finish`, perhaps
 * `CopyDepthTo`, and last `KeepImageOnly`, which gives up the depth.
 */
#include "engine/draw/assets/RenderTexture.h"

#include <GLES3/gl32.h>
// After the header above, whose types it uses.
#include <GLES2/gl2ext.h>
#include <SDL2/SDL_video.h>

#include <algorithm>
#include <bit>
#include <cstddef>
#include <utility>

#include "engine/draw/GlCheck.h"
#include "engine/draw/Quality.h"
#include "engine/system/Window.h"

namespace engine {

namespace {

// A returned texture outlasts 30 calls of `TrimPool`; the 31st destroys it.
constexpr int kIdleFrames = 30;

struct Idle {
    Handle<RenderTexture> texture;
    int frames = 0;
};

// Allocated once and not deleted, so no destructor of the pool runs while the program exits.
std::vector<Idle>& Pool() {
    static auto& pool = *new std::vector<Idle>;
    return pool;
}

// Sized formats, as `glTexStorage2D` requires. The texture and its multisampled renderbuffer both
// take theirs from here, because `Finish` can only average between equal formats.
GLenum StoredFormat(TextureFormat format) {
    switch (format) {
        case TextureFormat::Rgb24:
            return GL_RGB8;
        case TextureFormat::Rgb565:
            return GL_RGB565;
        case TextureFormat::Alpha8:
            return GL_R8;
        case TextureFormat::HalfFloat:
            return Window::HasFullContext() ? GL_RGBA16F : GL_RGBA8;
        case TextureFormat::Depth:
            return GL_DEPTH24_STENCIL8;
        default:
            return GL_RGBA8;
    }
}

/// As many as the quality asks for, or as the format allows.
int SamplesOf(GLenum format) {
    // 0 stands for plain drawing, and 1 asked for counts as that too. The driver lists its sample
    // counts from the largest down, so a single value is the maximum: with 8 asked for and 4
    // possible the result is 4.
    const int asked = Quality::Current().samples;
    if (asked < 2) return 0;
    GLint most = 0;
    glGetInternalformativ(GL_RENDERBUFFER, format, GL_SAMPLES, 1, &most);
    return std::min(asked, most);
}

/// The driver's calls for samples that never leave the graphics processor; empty without them.
struct OnChipCalls {
    PFNGLFRAMEBUFFERTEXTURE2DMULTISAMPLEEXTPROC attachTexture = nullptr;
    PFNGLRENDERBUFFERSTORAGEMULTISAMPLEEXTPROC storeRenderbuffer = nullptr;

    // Both or neither: image and depth buffer must have the same number of samples, or the
    // framebuffer is incomplete.
    explicit operator bool() const { return attachTexture && storeRenderbuffer; }
};

const OnChipCalls& OnChip() {
    static const OnChipCalls calls = [] {
        // The extension is asked for first, since an address from SDL does not prove that the
        // driver supports the call.
        if (SDL_GL_ExtensionSupported("GL_EXT_multisampled_render_to_texture") == SDL_FALSE)
            return OnChipCalls();
        return OnChipCalls{reinterpret_cast<PFNGLFRAMEBUFFERTEXTURE2DMULTISAMPLEEXTPROC>(
                               SDL_GL_GetProcAddress("glFramebufferTexture2DMultisampleEXT")),
                           reinterpret_cast<PFNGLRENDERBUFFERSTORAGEMULTISAMPLEEXTPROC>(
                               SDL_GL_GetProcAddress("glRenderbufferStorageMultisampleEXT"))};
    }();
    return calls;
}

}  // namespace

// There are no readable pixels until `ReadBack`. Noting the present context keeps a texture that
// was not drawn yet from counting as lost in it.
RenderTexture::RenderTexture(int width, int height, int depthBits, TextureFormat format,
                             bool mipmaps)
    : Texture(width, height, format, mipmaps, /*hasPixels=*/false),
      depthBits_(depthBits),
      drawnContext_(Window::Context()) {
    SetWrap(TextureWrap::Clamp);
    if (format == TextureFormat::Depth) SetFilter(TextureFilter::Nearest);  // or it reads as 0
}

bool RenderTexture::IsLost() const { return drawnContext_ != Window::Context(); }

// There are no pixels to send: a new texture gets storage with undefined contents, and a later
// call only renews the smaller levels from the largest.
bool RenderTexture::Upload(bool isNew) {
    if (isNew) {
        // One level for each halving down to a single pixel: 256 x 100 gives `bit_width(256)` = 9.
        const int levels =
            HasMipmaps() ? std::bit_width(static_cast<unsigned>(std::max(Width(), Height()))) : 1;
        glTexStorage2D(GL_TEXTURE_2D, levels, StoredFormat(Format()), Width(), Height());
    } else if (HasMipmaps()) {
        glGenerateMipmap(GL_TEXTURE_2D);
    }
    return true;
}

void RenderTexture::BindTarget() {
    // The quality's sample count has changed, so the buffers are freed and made again below. The
    // texture itself stays. Without a depth buffer there are no samples to adapt.
    if (depthBits_ > 0 && askedSamples_ != Quality::Current().samples) {
        for (GlName* name : {&framebuffer_, &depth_, &smoothFramebuffer_, &smoothColor_})
            name->Free();
        askedSamples_ = Quality::Current().samples;
    }
    if (!framebuffer_) MakeBuffers();
    // Has to follow `MakeBuffers`, whose `Bind` would clear the mark again. The next `Bind` then
    // calls `Upload`, which renews the mipmaps.
    if (HasMipmaps()) MarkChanged();
    drawnContext_ = Window::Context();
    const bool isSmooth = samples_ > 0 && !hasImageOnly_;
    glBindFramebuffer(GL_FRAMEBUFFER, isSmooth ? smoothFramebuffer_.get() : framebuffer_.get());
    glViewport(0, 0, Width(), Height());
}

void RenderTexture::MakeBuffers() {
    // Creates the texture's storage, which must exist before it can be attached. This replaces
    // whatever texture was bound to unit 0.
    Bind(0);
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer_.Make());
    if (Format() == TextureFormat::Depth) {
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_TEXTURE_2D,
                               gl_.get(), 0);
        return GlCheck::Framebuffer();
    }
    const GLenum color = StoredFormat(Format());
    samples_ = depthBits_ > 0 ? SamplesOf(color) : 0;
    const bool isOnChip = sampling_ == Sampling::OnChip && samples_ > 0 && OnChip();
    // On-chip samples move out of `samples_`, so 4 becomes `onChip` 4 and `samples_` 0. The other
    // methods then treat the texture's own framebuffer as the only one.
    const int onChip = isOnChip ? std::exchange(samples_, 0) : 0;
    if (isOnChip) {
        OnChip().attachTexture(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, gl_.get(), 0,
                               onChip);
    } else {
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, gl_.get(), 0);
    }
    // The texture's framebuffer is complete at this point and becomes the destination of `Finish`.
    // The one made here stays bound, so that the depth buffer below is attached to it.
    if (samples_ > 0) {
        GlCheck::Framebuffer();
        glBindRenderbuffer(GL_RENDERBUFFER, smoothColor_.Make());
        glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples_, color, Width(), Height());
        glBindFramebuffer(GL_FRAMEBUFFER, smoothFramebuffer_.Make());
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER,
                                  smoothColor_.get());
    }
    if (depthBits_ > 0) {
        const bool isFine = depthBits_ > 16;
        glBindRenderbuffer(GL_RENDERBUFFER, depth_.Make());
        // Above 16 bits the buffer has 24 and a stencil; up to 16 it has no stencil.
        const GLenum format = isFine ? GL_DEPTH24_STENCIL8 : GL_DEPTH_COMPONENT16;
        if (isOnChip) {
            OnChip().storeRenderbuffer(GL_RENDERBUFFER, onChip, format, Width(), Height());
        } else {
            // With 0 samples this makes an ordinary renderbuffer.
            glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples_, format, Width(), Height());
        }
        glFramebufferRenderbuffer(GL_FRAMEBUFFER,
                                  isFine ? GL_DEPTH_STENCIL_ATTACHMENT : GL_DEPTH_ATTACHMENT,
                                  GL_RENDERBUFFER, depth_.get());
    }
    GlCheck::Framebuffer();
}

void RenderTexture::Finish() {
    // With only the image left, the drawing went straight to the texture, and a copy from the
    // smooth buffers would overwrite it with discarded contents.
    if (samples_ == 0 || hasImageOnly_) return;
    glBindFramebuffer(GL_READ_FRAMEBUFFER, smoothFramebuffer_.get());
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, framebuffer_.get());
    glBlitFramebuffer(0, 0, Width(), Height(), 0, 0, Width(), Height(), GL_COLOR_BUFFER_BIT,
                      GL_NEAREST);
}

void RenderTexture::CopyDepthTo(RenderTexture& depth) {
    // This binds the other texture for both reading and drawing, so the source has to be bound for
    // reading after it.
    depth.BindTarget();
    glBindFramebuffer(GL_READ_FRAMEBUFFER,
                      samples_ > 0 ? smoothFramebuffer_.get() : framebuffer_.get());
    glBlitFramebuffer(0, 0, Width(), Height(), 0, 0, Width(), Height(), GL_DEPTH_BUFFER_BIT,
                      GL_NEAREST);
}

void RenderTexture::KeepImageOnly() {
    if (depthBits_ == 0 || hasImageOnly_) return;
    // Before the flag is set, so that the framebuffer just drawn into is bound and its contents
    // are the ones dropped. With samples in memory their colours go too, as `Finish` has already
    // put the image into the texture.
    BindTarget();
    if (samples_ > 0) {
        GlCheck::Invalidate({GL_COLOR_ATTACHMENT0, GL_DEPTH_ATTACHMENT, GL_STENCIL_ATTACHMENT});
    } else {
        GlCheck::Invalidate({GL_DEPTH_ATTACHMENT, GL_STENCIL_ATTACHMENT});
    }
    hasImageOnly_ = true;
}

void RenderTexture::ReadBack() {
    if (!framebuffer_ || Format() == TextureFormat::Depth) return;
    pixels_.resize(static_cast<std::size_t>(Width()) * static_cast<std::size_t>(Height()) * 4);
    // Reads the texture's own framebuffer, so samples in memory show up only after `Finish`.
    glBindFramebuffer(GL_READ_FRAMEBUFFER, framebuffer_.get());
    if (Format() == TextureFormat::HalfFloat) {
        std::vector<float> read(pixels_.size());
        glReadPixels(0, 0, Width(), Height(), GL_RGBA, GL_FLOAT, read.data());
        std::transform(read.begin(), read.end(), pixels_.begin(), [](float value) {
            // Brighter values are cut off and the rest rounded: 1.7 becomes 255, and 0.5 becomes
            // 128.
            return static_cast<std::uint8_t>(std::clamp(value, 0.0f, 1.0f) * 255 + 0.5f);
        });
    } else {
        glReadPixels(0, 0, Width(), Height(), GL_RGBA, GL_UNSIGNED_BYTE, pixels_.data());
    }
    glBindFramebuffer(GL_READ_FRAMEBUFFER, 0);
}

RenderTexture& RenderTexture::Borrow(int width, int height, int depthBits, TextureFormat format,
                                     Sampling sampling) {
    // The constructor raises sizes to 1 as well; without this a request for 0 would not match the
    // pooled texture it once made.
    width = std::max(width, 1);
    height = std::max(height, 1);
    auto& pool = Pool();
    for (std::size_t i = 0; i < pool.size(); ++i) {
        RenderTexture* texture = pool[i].texture.get();
        if (texture == nullptr || texture->Width() != width || texture->Height() != height ||
            texture->DepthBits() != depthBits || texture->Format() != format ||
            texture->sampling_ != sampling) {
            continue;
        }
        // Leaves the pool at once, so that it is not lent twice. Filter and image-only state may
        // be left from the last borrower and are reset.
        pool.erase(pool.begin() + static_cast<std::ptrdiff_t>(i));
        if (format != TextureFormat::Depth) texture->SetFilter(TextureFilter::Linear);
        texture->StartAnew();
        return *texture;
    }
    auto& texture = Make<RenderTexture>("borrowed", width, height, depthBits, format);
    // Set before the first `BindTarget`, because `MakeBuffers` reads it.
    texture.sampling_ = sampling;
    return texture;
}

// Once for each `Borrow`: a second entry would lend the same texture to two borrowers.
void RenderTexture::Return(RenderTexture& texture) { Pool().push_back({&texture}); }

void RenderTexture::TrimPool() {
    std::erase_if(Pool(), [](Idle& idle) {
        if (idle.frames++ < kIdleFrames) return false;
        DestroyNow(idle.texture.get());
        return true;
    });
}

}  // namespace engine
