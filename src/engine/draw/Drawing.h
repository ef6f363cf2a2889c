#pragma once

#include "engine/draw/DrawList.h"

namespace engine {

/// The drawing step of the frame: all cameras, and what follows from what they saw.
class Drawing {
public:
    /// From here on until `Engine::Stop` each frame is drawn.
    static void Start();
    /// What the last frame sent to the graphics processor.
    static const DrawList::Counts& LastCounts();

private:
    static void RunFrame();
};

}  // namespace engine
