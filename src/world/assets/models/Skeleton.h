#pragma once

#include <array>
#include <vector>

#include "engine/base/Math.h"

namespace game {

struct JointPose {
    void CopyFrom(const JointPose& pose) { *this = pose; }
    /// Returns `target` as it is.
    static engine::Matrix4 ToMatrix3D(const engine::Matrix4& target) { return target; }

    engine::Quaternion rotation{0, 0, 0, 0};
    engine::Vector3 translation{0};
};

struct SkeletonJoint {
    int parentIndex = -1;                     // -1 for a root; parents come first
    std::array<float, 16> inverseBindPose{};  // column by column
};

struct Skeleton {
    int numJoints() const { return static_cast<int>(joints.size()); }
    void Dispose() { joints.clear(); }

    std::vector<SkeletonJoint> joints;
};

struct SkeletonPose {
    int numJointPoses() const { return static_cast<int>(jointPoses.size()); }

    std::vector<JointPose> jointPoses;  // one for each joint
};

}  // namespace game
