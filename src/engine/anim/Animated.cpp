/*
 * Steps the active figures from a copy of their list and only then fires the clip events they
 * gathered, so figures may come, go or be destroyed meanwhile. Those enabled after the copy just
 * have their current pose shown.
 */
#include "engine/anim/Animated.h"

#include "engine/anim/ClipEvents.h"
#include "engine/base/Time.h"

namespace engine {

void Animated::RunFrame() {
    static auto& events = *new ClipEvents;
    static auto& figures = *new std::vector<Handle<Animated>>;
    figures.assign(active_.begin(), active_.end());
    newcomers_.clear();
    for (const Handle<Animated>& each : figures) {
        Animated* figure = each.get();
        if (figure != nullptr && figure->IsActive()) figure->Step(Time::Frame(), events);
    }
    events.Fire();
}

void Animated::PoseNewcomers() {
    for (std::size_t i = 0; i < newcomers_.size(); ++i) {
        Animated* figure = newcomers_[i].get();
        if (figure != nullptr && figure->IsActive()) figure->ShowNow();
    }
    newcomers_.clear();
}

void Animated::OnEnabled() {
    place_ = active_.size();
    active_.push_back(this);
    newcomers_.emplace_back(this);
}

void Animated::OnDisabled() {
    // The last figure takes the freed place, so no search is needed, but the order of steps
    // changes.
    active_.back()->place_ = place_;
    active_[place_] = active_.back();
    active_.pop_back();
}

}  // namespace engine
