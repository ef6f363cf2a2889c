#pragma once

#include <vector>

#include "engine/anim/Clip.h"
#include "engine/scene/Component.h"

namespace engine {

/// What clips have to say in a frame. First all figures move, then the events are fired: whoever
/// hears them finds everybody in place, and may destroy anybody.
class ClipEvents {
public:
    /// Notes the events of a clip that plays from one moment to another, in seconds since its
    /// start; a looping clip passes its length again and again. An event at the first moment
    /// counts only with `isStart`, since it was fired by the frame that ended there.
    void Collect(const Component& figure, const Clip& clip, double from, double to, bool isStart);
    void Fire();

private:
    struct Due {
        Handle<Component> figure;
        const Clip::Event* event;  // also of a clip that is destroyed meanwhile: it stays in memory
    };

    std::vector<Due> due_;
};

}  // namespace engine
