#pragma once

#include "engine/draw/DrawList.h"

namespace engine {

/// The drawing step of the frame: all cameras, and what follows from what they saw.
class Drawing {
public:
    /// Draws all cameras, in the order of their depths.
    static void RunFrame();
    /// What the last frame sent to the graphics processor.
    static const DrawList::Counts& LastCounts();
};

}  // namespace engine
