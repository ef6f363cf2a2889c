/*
 * Runs the scene's share of a frame by hand, for tests without a started engine. The order
 * matters: starts come before any step, routines and animation follow the components' frame, and
 * destructions come last. Time decides how many fixed steps a frame gets, possibly none.
 */
#pragma once

#include "engine/anim/Animated.h"
#include "engine/base/Time.h"
#include "engine/scene/World.h"
#include "engine/tween/Tween.h"

namespace engine {

/// One frame of the scene, without window, input and drawing.
inline void RunFrames(int count = 1) {
    for (int i = 0; i < count; ++i) {
        int steps = Time::NextFrame();
        World::RunStarts();
        while (steps-- > 0) World::RunFixedStep();
        World::RunFrame();
        Tween::RunFrame();
        Routines::RunFrame();
        Animated::RunFrame();
        World::RunLateFrame();
        Animated::PoseNewcomers();
        Routines::RunEndOfFrame();
        World::RunDestructions();
    }
}

}  // namespace engine
