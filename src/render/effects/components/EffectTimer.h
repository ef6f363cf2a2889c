#pragma once

#include "engine/base/Time.h"

namespace game {

/// Game time since its start, without the spans in which it was disabled. A new one is disabled.
class EffectTimer {
public:
    /// A moment ago, so that a delay of 0 has passed at once.
    void Start() {
        gathered_ = 0.000001f;
        since_ = engine::Time::Game();
        isEnabled_ = true;
    }
    bool IsEnabled() const { return isEnabled_; }
    void SetEnabled(bool isEnabled) {
        gathered_ = Elapsed();
        since_ = engine::Time::Game();
        isEnabled_ = isEnabled;
    }
    float Elapsed() const { return gathered_ + (isEnabled_ ? engine::Time::Game() - since_ : 0); }

private:
    float gathered_ = 0;  // before `since_`
    float since_ = 0;
    bool isEnabled_ = false;
};

}  // namespace game
