/*
 * Carries poses between clips and the transforms of a figure. AddJoints merges the paths of clips
 * into one list of joints, the constructor finds their transforms, and Read and Write use poses
 * whose places match that list. After Gather, Write puts placements into a skeleton instead of the
 * transforms.
 */
#include "engine/anim/Bones.h"

#include <fmt/format.h>

#include <algorithm>
#include <cstddef>

#include "engine/base/Log.h"
#include "engine/scene/Transform.h"

namespace engine {

std::vector<std::uint16_t> Bones::AddJoints(const Clip& clip, std::vector<Joint>& joints) {
    std::vector<std::uint16_t> places;
    for (const std::string& path : clip.paths) {
        // Clips that share a path share its joint. With "hips" and "hips/spine" in the list, a
        // clip that moves "hips/spine" and "head" gets the places 1 and 2.
        auto joint = std::ranges::find(joints, path, &Joint::path);
        if (joint == joints.end()) joint = joints.insert(joint, {.path = path});
        places.push_back(static_cast<std::uint16_t>(joint - joints.begin()));
    }
    for (const std::uint16_t i : clip.positions.joints) joints[places[i]].position = true;
    for (const std::uint16_t i : clip.rotations.joints) joints[places[i]].rotation = true;
    for (const std::uint16_t i : clip.scales.joints) joints[places[i]].scale = true;
    return places;
}

Bones::Bones(const Transform& figure, const std::vector<Joint>& joints, std::string_view clips) {
    for (const Joint& joint : joints) {
        const Transform* transform = figure.FindChild(joint.path);
        if (transform == nullptr) {
            Log::ErrorOnce(fmt::format("there is no {} for {}", joint.path, clips));
        }
        // A missing transform gets an entry too, or all later places would shift against the pose.
        bones_.push_back({joint.position, joint.rotation, joint.scale});
        transforms_.emplace_back(transform);
    }
}

void Bones::Read(Pose& pose) const {
    pose.resize(bones_.size());
    for (std::size_t i = 0; i < bones_.size(); ++i) {
        const Transform* bone = transforms_[i].get();
        if (bone == nullptr) continue;
        pose[i] = {bone->LocalPosition(), bone->LocalRotation(), bone->LocalScale()};
    }
}

void Bones::Gather(const Transform& figure) {
    skeleton_ = std::make_unique<Skeleton>(figure);
    FillSkeleton();
}

void Bones::FillSkeleton() {
    for (std::size_t i = 0; i < bones_.size(); ++i) {
        Transform* transform = transforms_[i].get();
        // With kNone, Write goes to the transform itself, if there is one.
        bones_[i].place = transform != nullptr ? skeleton_->Add(*transform) : Skeleton::kNone;
    }
}

void Bones::Write(const Pose& pose) {
    // The old places would point into an empty skeleton, so they are handed out anew before use.
    if (skeleton_ != nullptr && skeleton_->Empty()) FillSkeleton();  // it was taken apart
    bool hasMoved = false;
    const auto set = [&](auto& part, const auto& value) {
        // Equal values are passed over, so a figure that stands still does not mark its skeleton
        // as moved.
        if (part == value) return;
        part = value;
        hasMoved = true;
    };
    for (std::size_t i = 0; i < bones_.size(); ++i) {
        const Bone& bone = bones_[i];
        if (bone.place != Skeleton::kNone) {
            Placement& placement = (*skeleton_)[bone.place];
            if (bone.position) set(placement.position, pose[i].position);
            // Clip::Sample gives rotations that need not have unit length, so they are normalised
            // before they are compared and stored.
            if (bone.rotation) set(placement.rotation, Normalized(pose[i].rotation));
            if (bone.scale) set(placement.scale, pose[i].scale);
        } else if (Transform* transform = transforms_[i].get()) {
            if (bone.position) transform->SetLocalPosition(pose[i].position);
            if (bone.rotation) transform->SetLocalRotation(pose[i].rotation);
            if (bone.scale) transform->SetLocalScale(pose[i].scale);
        }
    }
    // hasMoved is set only for bones with a place, which they get from a skeleton, so the pointer
    // is not null here.
    if (hasMoved) skeleton_->MarkMoved();
}

}  // namespace engine
