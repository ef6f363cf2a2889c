#pragma once

#include <span>
#include <string>

#include "engine/scene/SceneObject.h"
#include "render/effects/components/EffectBehaviour.h"
#include "render/effects/components/EffectTimer.h"

namespace game {

/// A part of an effect whose animation can pause, and has an end.
class AnimatedEffect : public EffectBehaviour {
public:
    /// Gets `endMessage`, with this component, when the animation has ended.
    engine::Handle<engine::SceneObject> endReceiver;
    std::string endMessage = "OnEndAnimation";

    bool HasEnded() const { return hasEnded_; }
    bool IsPaused() const { return !timer_.IsEnabled(); }
    void SetPaused(bool isPaused) { timer_.SetEnabled(!isPaused); }

    void RestartTimer() override {
        hasEnded_ = false;
        timer_.Start();
    }

protected:
    void NotifyEnd() {
        hasEnded_ = true;
        const engine::Value self(this);
        if (endReceiver)
            endReceiver->SendMessage(endMessage, std::span(&self, 1), /*needed=*/false);
    }

private:
    EffectTimer timer_;
    bool hasEnded_ = false;
};

}  // namespace game
