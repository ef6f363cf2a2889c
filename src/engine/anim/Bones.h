#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/anim/Clip.h"
#include "engine/base/Object.h"

namespace engine {

/// The transforms of one figure that clips move.
class Bones {
public:
    /// A path from the figure down, and which parts of the placement are moved.
    struct Joint {
        std::string path;
        bool position = false;
        bool rotation = false;
        bool scale = false;
    };

    /// Adds what a clip moves, and gives for each of its paths the place among the joints.
    static std::vector<std::uint16_t> AddJoints(const Clip& clip, std::vector<Joint>& joints);

    Bones() = default;
    /// A joint that figures lack costs one log line.
    Bones(const Transform& figure, const std::vector<Joint>& joints, std::string_view clips);

    /// How they stand now.
    void Read(Pose& pose) const;
    void Write(const Pose& pose) const;

private:
    struct Bone {
        Handle<Transform> transform;
        bool position, rotation, scale;
    };

    std::vector<Bone> bones_;
};

}  // namespace engine
