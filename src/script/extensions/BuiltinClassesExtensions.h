#pragma once

#include "engine/base/Math.h"

namespace game {

/// Products of vectors, axis by axis.
class BuiltinClassesExtensions {
public:
    static engine::Vector3 mul(engine::Vector3 v, engine::Vector3 a) { return v * a; }
    static engine::Vector3 mul(engine::Vector3 v, engine::Vector3 a, engine::Vector3 b) {
        return v * a * b;
    }
};

}  // namespace game
