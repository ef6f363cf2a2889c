#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/anim/Clip.h"
#include "engine/base/Object.h"
#include "engine/scene/Skeleton.h"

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

    /// From now on a skeleton keeps their placements. It pays off where mostly a skin looks at
    /// them.
    void Gather(const Transform& figure);

    /// How they stand now.
    void Read(Pose& pose) const;
    void Write(const Pose& pose);

private:
    struct Bone {
        bool position, rotation, scale;
        std::uint16_t place = Skeleton::kNone;  // in the skeleton, unless that is empty
    };

    void FillSkeleton();

    std::vector<Bone> bones_;
    std::vector<Handle<Transform>> transforms_;  // of the bones; mostly only the skeleton is needed
    std::unique_ptr<Skeleton> skeleton_;
};

}  // namespace engine
