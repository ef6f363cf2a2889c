#pragma once

#include <utility>

#include "engine/draw/assets/RenderTexture.h"

namespace engine {

/// A render texture from the pool, which gets it back when this is destroyed or assigned to. Its
/// contents are undefined until it is drawn into.
class TemporaryTexture {
public:
    TemporaryTexture() = default;
    TemporaryTexture(int width, int height, TextureFormat format = TextureFormat::Rgba32,
                     int depthBits = 0, Sampling sampling = Sampling::InMemory)
        : texture_(&RenderTexture::Borrow(width, height, depthBits, format, sampling)) {}
    /// In the format of `source`, and of its size divided by `divisor`.
    static TemporaryTexture Like(const Texture& source, int divisor = 1) {
        return {source.Width() / divisor, source.Height() / divisor, source.Format()};
    }
    /// A copy of `source`, halved so many times: every pixel counts, as it would not in one step.
    static TemporaryTexture Reduced(Texture& source, int halvings);

    TemporaryTexture(TemporaryTexture&& other) noexcept
        : texture_(std::exchange(other.texture_, nullptr)) {}
    TemporaryTexture& operator=(TemporaryTexture other) noexcept {
        std::swap(texture_, other.texture_);
        return *this;
    }
    ~TemporaryTexture() {
        if (RenderTexture* texture = texture_.get()) RenderTexture::Return(*texture);
    }

    RenderTexture* get() const { return texture_.get(); }
    RenderTexture& operator*() const { return *texture_; }
    RenderTexture* operator->() const { return &*texture_; }
    explicit operator bool() const { return static_cast<bool>(texture_); }

private:
    Handle<RenderTexture> texture_;
};

}  // namespace engine
