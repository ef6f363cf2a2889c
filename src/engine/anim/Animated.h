#pragma once

#include <cstddef>
#include <vector>

#include "engine/scene/Component.h"

namespace engine {

class ClipEvents;

/// What plays clips. All active ones take a step in each frame, after the routines.
class Animated : public Component {
public:
    static void RunFrame();
    /// Those that have come since then, in a late callback, show their first pose: the frame draws
    /// them already.
    static void PoseNewcomers();

    void OnEnabled() override;
    void OnDisabled() override;

protected:
    /// Goes on by so many seconds. What runs meanwhile, when a clip moves a component's field, may
    /// destroy anybody.
    virtual void Step(float seconds, ClipEvents& events) = 0;
    /// Shows where it stands, without going on.
    virtual void ShowNow() = 0;

private:
    static inline std::vector<Animated*> active_;
    static inline std::vector<Handle<Animated>> newcomers_;

    std::size_t place_ = 0;  // among the active ones
};

}  // namespace engine
