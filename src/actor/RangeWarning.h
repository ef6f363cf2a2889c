#pragma once

#include <vector>

#include "engine/base/Math.h"

namespace game {

/// How the ground warning of a skill is laid out.
struct RangeWarning {
    /// `shape` is an id of "FuncEnum.Skill_Shape_*"; `extent` is the skill's x-size and y-size, and
    /// the points are server cells.
    static RangeWarning Of(int shape, engine::Vector2 extent, engine::Vector2 caster,
                           engine::Vector2 target, float degrees);

    /// At the first sample, as high as the highest ground among them all so that a slope does not
    /// cover it. Without samples it is `casterPosition`.
    engine::Vector3 Position(engine::Vector3 casterPosition) const;

    engine::Vector2 size{1};  // world units across and along
    float degrees = 0;
    std::vector<engine::Vector2> samples;  // cells
};

}  // namespace game
