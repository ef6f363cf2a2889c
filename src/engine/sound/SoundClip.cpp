#include "engine/sound/SoundClip.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/sound/SoundFile.h"

namespace engine {

namespace {

constexpr int kShortSeconds = 10;

}  // namespace

SoundClip::SoundClip(const SharedBytes& bytes) : bytes_(bytes) {
    auto file = std::make_unique<SoundFile>(bytes);
    rate_ = file->Rate();
    channels_ = file->Channels();
    frames_ = file->Frames();
    if (frames_ <= std::int64_t{rate_} * kShortSeconds) reader_ = std::move(file);
}

SoundClip::~SoundClip() = default;

float SoundClip::Length() const { return static_cast<float>(frames_) / static_cast<float>(rate_); }

std::span<const std::int16_t> SoundClip::Samples(std::int64_t frame, std::int64_t count,
                                                 std::unique_ptr<SoundFile>& reader,
                                                 std::vector<std::int16_t>& memory) {
    count = std::clamp<std::int64_t>(count, 0, frames_ - frame);
    const auto begin = static_cast<std::size_t>(frame * channels_);
    const auto size = static_cast<std::size_t>(count * channels_);
    const bool isShort = reader_ != nullptr || !samples_.empty();
    if (isShort) {
        const std::size_t known = samples_.size();
        if (begin + size > known) {
            samples_.resize(begin + size);
            const std::span<std::int16_t> wanted = std::span(samples_).subspan(known);
            const auto got = static_cast<std::size_t>(reader_->Read(wanted) * channels_);
            if (got < wanted.size()) Fail();  // the rest is silent
        }
        if (samples_.size() == static_cast<std::size_t>(frames_ * channels_)) reader_.reset();
        return std::span(samples_).subspan(begin, size);
    }
    if (reader == nullptr) {
        reader = std::make_unique<SoundFile>(bytes_);
        reader->Seek(frame);
    } else if (frame == 0) {
        reader->Seek(0);
    }
    memory.assign(size, 0);
    if (reader->Read(memory) < count) Fail();
    return memory;
}

void SoundClip::Fail() {
    if (state_ != SoundState::Failed) Log::Error("a part of the sound is damaged", this);
    state_ = SoundState::Failed;
}

}  // namespace engine
