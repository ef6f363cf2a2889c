#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "engine/asset/Asset.h"

namespace engine {

class SoundFile;

/// Scripts know the numbers.
enum class SoundState { Unloaded = 0, Loading = 1, Loaded = 2, Failed = 3 };

/// A sound or a piece of music, from an OGG or WAV file. Short ones are decoded once, long ones
/// while they play.
class SoundClip final : public Asset {
public:
    /// Throws `DataError` when the bytes are no sound.
    explicit SoundClip(const SharedBytes& bytes);
    ~SoundClip() override;

    float Length() const;  // seconds
    /// Loaded, or failed once a part of it could not be decoded.
    SoundState State() const { return state_; }

private:
    friend class SoundStream;

    /// The samples from a frame on, as many frames as wanted or up to the end. `reader` belongs to
    /// whoever plays the clip, and `memory` holds the samples of a long one.
    std::span<const std::int16_t> Samples(std::int64_t frame, std::int64_t count,
                                          std::unique_ptr<SoundFile>& reader,
                                          std::vector<std::int16_t>& memory);
    void Fail();

    SharedBytes bytes_;
    int rate_;
    int channels_;
    std::int64_t frames_;
    SoundState state_ = SoundState::Loaded;
    // Of a short one, as far as it has been played.
    std::vector<std::int16_t> samples_;
    std::unique_ptr<SoundFile> reader_;
};

}  // namespace engine
