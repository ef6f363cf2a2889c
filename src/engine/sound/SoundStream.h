#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/base/Math.h"
#include "engine/sound/SoundClip.h"

namespace engine {

/// A clip on its way to the speakers. Samples are handed on a few seconds ahead, a little in each
/// frame, so that a long frame leaves no gap.
class SoundStream {
public:
    /// A sound with a place of its own is played with one channel.
    SoundStream(SoundClip& clip, double seconds, bool isLooping, bool hasPlace);
    ~SoundStream();
    SoundStream(const SoundStream&) = delete;
    SoundStream& operator=(const SoundStream&) = delete;

    bool IsLooping() const { return isLooping_; }
    bool HasPlace() const { return hasPlace_; }

    /// `place` is seen from the listener.
    void Set(float loudness, float pitch, Vector3 place);
    void Silence();
    /// Hands on more. False when nothing sounds any more though the clip has not come to its end,
    /// or when the device has no room for it.
    bool Continue();
    /// The last sample was heard.
    bool IsOver() const { return isOver_; }

private:
    bool Queue();

    Handle<SoundClip> clip_;
    std::int64_t frame_;  // the next one to hand on
    bool isLooping_;
    bool hasPlace_;
    bool isStarted_ = false;
    bool isOver_ = false;
    unsigned source_ = 0;  // the device's; 0 when it has none left
    std::unique_ptr<SoundFile> reader_;
};

}  // namespace engine
