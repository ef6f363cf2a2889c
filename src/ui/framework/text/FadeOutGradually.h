#pragma once

#include <vector>

#include "ui/framework/text/ColorRecorder.h"

namespace game {

enum class eGraduallyState { Pause = 0, Show = 1, Hide = 2, Stop = 3 };

/// Lets the texts and images of an object blink: they fade out, wait, fade in and wait again. It
/// knows those that were there, and active, when it was made.
class FadeOutGradually final : public engine::Component {
public:
    /// Adds it where it is missing.
    static FadeOutGradually& Get(engine::SceneObject& go);

    bool bAtOncePlay = true;
    int perpercent = 0;       // of the alpha that is left when they have faded out
    float fSpeed = 0.5f;      // alpha per second
    float pauseShowTime = 0;  // seconds, after fading in
    float pauseHideTime = 0;  // and after fading out
    eGraduallyState eState = eGraduallyState::Show;

    /// Records the elements, once more than they were.
    void Init();
    /// Jumps to where that state begins.
    void Play(eGraduallyState state);
    /// Always begins with `Show`.
    void Play(float speed, int percent, eGraduallyState state, float showSeconds,
              float hideSeconds);
    void StopTween() { eState = eGraduallyState::Stop; }

    void OnCreated() override { Init(); }
    void OnEnabled() override;
    void OnFrame() override;

private:
    void Step();

    std::vector<ColorRecorderData> elements_;
    eGraduallyState lastMove_ = eGraduallyState::Hide;  // decides what follows a pause
    float paused_ = 0;                                  // seconds
};

}  // namespace game
