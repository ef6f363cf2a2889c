#include "engine/anim/Animated.h"

#include "engine/anim/ClipEvents.h"
#include "engine/base/Time.h"
#include "engine/system/Engine.h"

namespace engine {

void Animated::Start() { Engine::AddStep(Engine::Step::Animation, Action::To<&RunFrame>()); }

void Animated::RunFrame() {
    static auto& events = *new ClipEvents;
    for (Animated* each : active_) each->Step(Time::Frame(), events);
    events.Fire();
}

void Animated::OnEnabled() {
    place_ = active_.size();
    active_.push_back(this);
}

void Animated::OnDisabled() {
    active_.back()->place_ = place_;
    active_[place_] = active_.back();
    active_.pop_back();
}

}  // namespace engine
