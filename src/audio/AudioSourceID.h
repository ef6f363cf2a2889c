#pragma once

#include "engine/scene/Component.h"

namespace game {

/// Plays a sound each time that its object becomes active.
class AudioSourceID final : public engine::Component {
public:
    void OnEnabled() override;
    void OnDestroyed() override;

    void PlaySound();
    /// Takes back a play that waits for its time.
    void ClearTimeEvent();

    // Templates and scripts set these.
    bool MapSound = true;  // plays at once, whatever the delay
    int ID = 0;
    float DelayTime = 0;  // seconds
    bool isMutual = false;
    /// Heard from the object's place, in place of everywhere.
    bool is3D = false;

private:
    void PlayDelayed(int packet);

    int delayEventHandler_ = -1;  // the slot of `DelayedTaskMgr`, -1 for none
};

}  // namespace game
