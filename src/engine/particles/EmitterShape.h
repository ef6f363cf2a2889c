#pragma once

#include "engine/base/Math.h"

namespace engine {

class Random;

/// Where particles are born and which way they leave, in the space of their object.
struct EmitterShape {
    enum class Kind {
        Cone,        // from a level disc upwards, fanned out by `angle`
        Sphere,      // outwards
        Hemisphere,  // the upper half
        Circle,      // level and outwards
        Box,         // upwards
    };
    struct Birth {
        Vector3 position;
        Vector3 direction;  // one unit long
    };

    Kind kind = Kind::Cone;
    float radius = 0;
    float innerRadius = 0;  // no particle is born nearer to the middle
    float angle = 0;        // degrees between the cone's axis and its side
    Vector3 size{1};        // of the box

    Birth Sample(Random& random) const;
};

}  // namespace engine
