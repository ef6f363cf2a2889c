#include "world/assets/models/SkeletonAnimator.h"

#include <algorithm>
#include <glm/gtc/quaternion.hpp>
#include <glm/gtc/type_ptr.hpp>
#include <utility>

namespace game {

namespace {

constexpr std::array<float, 12> kIdentityRows{1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0};

}  // namespace

SkeletonAnimator::SkeletonAnimator(Skeleton skeleton) : skeleton_(std::move(skeleton)) {
    for (int joint = 0; joint < skeleton_.numJoints(); ++joint) {
        globalMatrices_.insert(globalMatrices_.end(), kIdentityRows.begin(), kIdentityRows.end());
    }
}

const SkeletonPose& SkeletonAnimator::globalPose() {
    if (isDirty_) UpdateGlobalProperties();
    return globalPose_;
}

void SkeletonAnimator::SetGlobalPose(SkeletonPose pose) {
    globalPose_ = std::move(pose);
    isDirty_ = true;
}

void SkeletonAnimator::UpdateGlobalProperties() {
    isDirty_ = false;
    auto out = globalMatrices_.begin();
    const std::size_t count = std::min(skeleton_.joints.size(), globalPose_.jointPoses.size());
    for (std::size_t joint = 0; joint < count; ++joint) {
        const JointPose& pose = globalPose_.jointPoses[joint];
        engine::Matrix4 placed = glm::mat4_cast(pose.rotation);
        placed[3] = {pose.translation, 1};
        engine::Matrix4 unbind = glm::make_mat4(skeleton_.joints[joint].inverseBindPose.data());
        for (int column = 0; column < 4; ++column) unbind[column].w = column == 3 ? 1 : 0;
        const engine::Matrix4 skin = placed * unbind;
        for (int row = 0; row < 3; ++row) {
            for (int column = 0; column < 4; ++column) *out++ = skin[column][row];
        }
    }
}

void SkeletonAnimator::LocalToGlobalPose(const SkeletonPose& sourcePose, SkeletonPose& targetPose,
                                         const Skeleton& skeleton) {
    targetPose = sourcePose;
    const int count = std::min(skeleton.numJoints(), targetPose.numJointPoses());
    for (int joint = 0; joint < count; ++joint) {
        const int parentIndex = skeleton.joints[static_cast<std::size_t>(joint)].parentIndex;
        if (parentIndex < 0 || parentIndex >= joint) continue;
        const JointPose& parent = targetPose.jointPoses[static_cast<std::size_t>(parentIndex)];
        JointPose& pose = targetPose.jointPoses[static_cast<std::size_t>(joint)];
        pose.translation = parent.translation + parent.rotation * pose.translation;
        pose.rotation = parent.rotation * pose.rotation;
    }
}

}  // namespace game
