#include "engine/sound/SoundFile.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdio>
#include <cstring>

#include "engine/base/ByteReader.h"

namespace engine {

namespace {

constexpr int kHighestRate = 192'000;

}  // namespace

SF_VIRTUAL_IO SoundFile::Access() {
    return {
        .get_filelen = [](void* self) -> sf_count_t {
            return static_cast<sf_count_t>(static_cast<SoundFile*>(self)->bytes_.Size());
        },
        .seek = [](sf_count_t offset, int whence, void* self) -> sf_count_t {
            auto& file = *static_cast<SoundFile*>(self);
            const auto size = static_cast<sf_count_t>(file.bytes_.Size());
            if (whence == SEEK_CUR) offset += file.place_;
            if (whence == SEEK_END) offset += size;
            return file.place_ = std::clamp<sf_count_t>(offset, 0, size);
        },
        .read = [](void* to, sf_count_t count, void* self) -> sf_count_t {
            auto& file = *static_cast<SoundFile*>(self);
            const std::string_view left =
                file.bytes_.View().substr(static_cast<std::size_t>(file.place_));
            count = std::min(count, static_cast<sf_count_t>(left.size()));
            if (count > 0) std::memcpy(to, left.data(), static_cast<std::size_t>(count));
            file.place_ += count;
            return count;
        },
        .write = [](const void*, sf_count_t, void*) -> sf_count_t { return 0; },
        .tell = [](void* self) -> sf_count_t { return static_cast<SoundFile*>(self)->place_; },
    };
}

SoundFile::SoundFile(SharedBytes bytes) : bytes_(std::move(bytes)) {
    // The library knows many more kinds, and takes damaged files for one of those.
    if (!bytes_.View().starts_with("OggS") && !bytes_.View().starts_with("RIFF")) {
        throw DataError("not a sound file: neither OGG nor WAV");
    }
    SF_VIRTUAL_IO access = Access();
    file_.reset(sf_open_virtual(&access, SFM_READ, &info_, this));
    if (!file_) throw DataError(fmt::format("cannot read the sound: {}", sf_strerror(nullptr)));
    if (info_.channels < 1 || info_.channels > 2) {
        throw DataError(fmt::format("a sound has one or two channels, not {}", info_.channels));
    }
    if (info_.frames < 1) throw DataError("the sound is empty");
    if (info_.samplerate < 1 || info_.samplerate > kHighestRate) {
        throw DataError(fmt::format("no sound has {} samples per second", info_.samplerate));
    }
}

void SoundFile::Seek(std::int64_t frame) { sf_seek(file_.get(), frame, SEEK_SET); }

std::int64_t SoundFile::Read(std::span<std::int16_t> samples) {
    // Not read as whole numbers: those of a loud OGG would run over.
    std::array<float, 4096> part;
    std::size_t done = 0;
    while (done < samples.size()) {
        const std::size_t wanted = std::min(part.size(), samples.size() - done);
        const auto got = static_cast<std::size_t>(std::max<sf_count_t>(
            sf_read_float(file_.get(), part.data(), static_cast<sf_count_t>(wanted)), 0));
        std::transform(part.begin(), part.begin() + static_cast<std::ptrdiff_t>(got),
                       samples.begin() + static_cast<std::ptrdiff_t>(done), [](float sample) {
                           return static_cast<std::int16_t>(
                               std::lrint(std::clamp(sample, -1.0f, 1.0f) * 32767));
                       });
        done += got;
        if (got < wanted) break;
    }
    return static_cast<std::int64_t>(done) / info_.channels;
}

}  // namespace engine
