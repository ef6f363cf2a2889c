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
        bones_.push_back({transform, joint.position, joint.rotation, joint.scale});
    }
}

void Bones::Read(Pose& pose) const {
    pose.resize(bones_.size());
    for (std::size_t i = 0; i < bones_.size(); ++i) {
        const Transform* bone = bones_[i].transform.get();
        if (bone == nullptr) continue;
        pose[i] = {bone->LocalPosition(), bone->LocalRotation(), bone->LocalScale()};
    }
}

void Bones::Write(const Pose& pose) const {
    for (std::size_t i = 0; i < bones_.size(); ++i) {
        const Bone& bone = bones_[i];
        Transform* transform = bone.transform.get();
        if (transform == nullptr) continue;
        if (bone.position) transform->SetLocalPosition(pose[i].position);
        if (bone.rotation) transform->SetLocalRotation(pose[i].rotation);
        if (bone.scale) transform->SetLocalScale(pose[i].scale);
    }
}

}  // namespace engine
