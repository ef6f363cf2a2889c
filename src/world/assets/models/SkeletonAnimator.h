#pragma once

#include <vector>

#include "world/assets/models/Skeleton.h"

namespace game {

/// Turns the pose of a skeleton into skinning matrices.
class SkeletonAnimator {
public:
    /// All matrices start as the identity.
    explicit SkeletonAnimator(Skeleton skeleton = {});

    /// Brings the matrices up to date first.
    const SkeletonPose& globalPose();
    /// Joints that it lacks keep their matrices.
    void SetGlobalPose(SkeletonPose pose);
    /// For each joint, three rows of four: its pose times its inverse bind pose.
    const std::vector<float>& globalMatrices() const { return globalMatrices_; }
    void UpdateGlobalProperties();

    /// Puts each joint of `sourcePose`, which is relative to its parent, into the model's space.
    static void LocalToGlobalPose(const SkeletonPose& sourcePose, SkeletonPose& targetPose,
                                  const Skeleton& skeleton);
    /// It has no geometry to move: renderers do the skinning.
    void MorphGeometry() {}

private:
    Skeleton skeleton_;
    SkeletonPose globalPose_;
    std::vector<float> globalMatrices_;
    bool isDirty_ = false;
};

}  // namespace game
