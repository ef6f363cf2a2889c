#pragma once

#include <sndfile.h>

#include <cstdint>
#include <memory>
#include <span>

#include "engine/base/SharedBytes.h"

namespace engine {

/// Decodes an OGG or WAV file with one or two channels. Throws `DataError` when it is none.
class SoundFile {
public:
    explicit SoundFile(SharedBytes bytes);
    SoundFile(const SoundFile&) = delete;
    SoundFile& operator=(const SoundFile&) = delete;

    int Rate() const { return info_.samplerate; }
    int Channels() const { return info_.channels; }
    /// Samples of one channel.
    std::int64_t Frames() const { return info_.frames; }

    void Seek(std::int64_t frame);
    /// Fills `samples`, whose size is a multiple of the channels, and gives the number of frames;
    /// fewer at the end.
    std::int64_t Read(std::span<std::int16_t> samples);

private:
    static SF_VIRTUAL_IO Access();

    SharedBytes bytes_;
    std::int64_t place_ = 0;  // in the bytes
    SF_INFO info_{};
    std::unique_ptr<SNDFILE, int (*)(SNDFILE*)> file_{nullptr, &sf_close};
};

}  // namespace engine
