#include "actor/anim/BuffClip.h"

#include "engine/anim/StateMachine.h"

namespace game {

void BuffClip::Watch(const engine::StateMachine* machine) {
    if (name_.empty() || machine == nullptr) return;
    const engine::StateRecord playing = machine->Current();
    const bool isShown = playing.IsNamed(name_);
    // It leads back to "idle" by itself. What a walk has cut short is still to come.
    if (playsOnce_ && playing.IsNamed("idle") && !isShown) name_.clear();
    playsOnce_ = isShown && !playing.loop;
}

}  // namespace game
