#pragma once

#include <string>
#include <vector>

#include "engine/asset/Asset.h"
#include "engine/base/Math.h"
#include "engine/base/Value.h"

namespace engine {

/// A recorded movement of a tree of transforms, with the events that it fires on its way.
class Clip final : public Asset {
public:
    /// The placement of one transform over time. Times rise; a track without keys of a kind leaves
    /// that part of the placement alone.
    struct Track {
        std::string path;  // from the animated object, "hips/spine"; empty for the object itself
        std::vector<float> positionTimes, rotationTimes, scaleTimes;
        std::vector<Vector3> positions, scales;
        std::vector<Quaternion> rotations;
    };

    /// Calls a method by name on the components of the animated object. An unknown name is no
    /// failure.
    struct Event {
        float time = 0;
        std::string method;
        Value argument;  // none, an int, a float or a text
    };

    float length = 0;  // seconds
    bool loop = false;
    std::vector<Track> tracks;
    std::vector<Event> events;  // in the order of their times
};

}  // namespace engine
