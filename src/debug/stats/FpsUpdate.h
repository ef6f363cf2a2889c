#pragma once

#include <cstdint>
#include <string>

#include "engine/scene/Component.h"
#include "engine/ui/Label.h"

namespace game {

/// Samples the frame rate every ten seconds, and judges it after six samples.
class LowFpsWatch {
public:
    /// True when a sample is due at that real time; the next one is due ten seconds later.
    bool IsDue(float now);
    /// True when this sample completes a round whose mean is below 17 frames a second.
    bool AddSample(float fps);

private:
    float lastTime_ = 0;
    int samples_ = 0;
    float sum_ = 0;
};

/// The developer's overlay, in the label of its object: frame rate, traffic, memory and the time
/// spent in the frame's channels. It also tells the player when the frame rate stays low, for which
/// one without a label is always there.
class FpsUpdate final : public engine::Component {
public:
    /// The one that started last.
    static inline engine::Handle<FpsUpdate> Instance;

    void OnStarted() override;
    void OnFrame() override;

    float real_Fps = kUsualFps;  // of the last measuring interval

private:
    static constexpr float kUsualFps = 30;

    /// Whether the game stalls or runs in slow motion; such frames do not count.
    bool IsStalled() const;
    void Refresh();
    std::string MemoryLine();
    void WatchForLowRate();

    engine::Handle<engine::Label> text_;
    int framesSinceRefresh_ = 0;
    float intervalFrames_ = 0;
    float intervalStart_ = 0;  // real time
    float rateSum_ = 0;        // of the intervals since the last refresh
    int rateCount_ = 1;
    std::int64_t lastUsedBytes_ = 0;
    std::string releaseNote_;          // about the last large drop in memory use
    static inline LowFpsWatch watch_;  // shared, so that two of them do not tell the player twice
};

}  // namespace game
