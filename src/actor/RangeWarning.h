#pragma once

#include "engine/base/Math.h"

namespace game {

/// How the ground warning of a skill is laid out. It spreads round its origin, that of a rectangle
/// ahead of it.
struct RangeWarning {
    struct Pose {
        engine::Vector3 position;
        engine::Quaternion rotation;
    };

    /// `shape` is an id of "FuncEnum.Skill_Shape_*"; `extent` is the skill's x-size and y-size, and
    /// the points are server cells.
    static RangeWarning Of(int shape, engine::Vector2 extent, engine::Vector2 caster,
                           engine::Vector2 target, float degrees);

    /// Along the slope of the ground that it covers, and above all that rises out of it.
    Pose OnGround() const;

    engine::Vector2 size{1};  // world units across and along
    engine::Vector2 origin{0};
    float degrees = 0;
    bool isAhead = false;
};

}  // namespace game
