/*
 * Gathers the events that clips pass while figures move, and later sends them as messages to the
 * figures' objects. Fire empties the list for the next round.
 */
#include "engine/anim/ClipEvents.h"

#include <cmath>
#include <cstddef>
#include <span>

#include "engine/scene/SceneObject.h"

namespace engine {

void ClipEvents::Collect(const Component& figure, const Clip& clip, double from, double to,
                         bool isStart) {
    if (clip.events.empty()) return;
    // With a looping clip of length 2, going from 1.5 to 4.5 covers the passes 0 to 2, so an event
    // at 0.5 is due twice, at 2.5 and 4.5.
    const auto passOf = [&](double moment) {
        return clip.loop && clip.length > 0 ? std::floor(moment / clip.length) : 0;
    };
    // An event at the very end belongs to the pass that ends where the next one begins.
    for (double pass = std::fmax(passOf(from) - 1, 0); pass <= passOf(to); ++pass) {
        for (const Clip::Event& event : clip.events) {
            const double moment = pass * clip.length + event.time;
            const bool isAfter = isStart ? moment >= from : moment > from;
            if (isAfter && moment <= to) due_.push_back({&figure, &event});
        }
    }
}

void ClipEvents::Fire() {
    for (std::size_t i = 0; i < due_.size(); ++i) {
        const Component* figure = due_[i].figure.get();
        // An earlier message may have destroyed or disabled this figure.
        if (figure == nullptr || !figure->IsActive()) continue;
        const Clip::Event& event = *due_[i].event;
        const std::size_t arguments = event.argument.IsNull() ? 0 : 1;
        figure->Owner().SendMessage(event.method, std::span(&event.argument, arguments), false);
    }
    due_.clear();
}

}  // namespace engine
