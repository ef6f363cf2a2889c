/*
 * Checks that a sound is an OGG or WAV file of at most two channels by decoding it to its end with
 * libsndfile, and then returns the bytes of the file unchanged.
 */
#include <sndfile.h>

#include <memory>
#include <vector>

#include "pack/Kinds.h"
#include "pack/SourceFile.h"

namespace game::pack {

/// Stays the file that it is, when all of it can be decoded.
std::string PackSound(const std::filesystem::path& file) {
    SF_INFO info{};
    const std::unique_ptr<SNDFILE, int (*)(SNDFILE*)> sound(sf_open(file.c_str(), SFM_READ, &info),
                                                            &sf_close);
    if (!sound) throw SourceError(file, 0, sf_strerror(nullptr));
    const int kind = info.format & SF_FORMAT_TYPEMASK;
    if (kind != SF_FORMAT_OGG && kind != SF_FORMAT_WAV && kind != SF_FORMAT_WAVEX) {
        throw SourceError(file, 0, "a sound is an OGG or a WAV file");
    }
    if (info.channels > 2) throw SourceError(file, 0, "a sound has one or two channels");
    // Room for one second: 44100 frames of two channels take 88200 floats.
    std::vector<float> samples(static_cast<std::size_t>(info.samplerate * info.channels));
    sf_count_t frames = 0;
    while (const sf_count_t got = sf_readf_float(sound.get(), samples.data(), info.samplerate)) {
        frames += got;
    }
    // The header's count of frames must match what was decoded, and a sound without frames is
    // refused too.
    if (frames == 0 || frames != info.frames) throw SourceError(file, 0, "the sound is cut short");
    return ReadWhole(file);
}

}  // namespace game::pack
