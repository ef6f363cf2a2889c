#include "engine/scene/Skeleton.h"

#include "engine/scene/Transform.h"

namespace engine {

std::uint16_t Skeleton::Add(Transform& joint) {
    if (joint.skeleton_ == this) return joint.place_;
    Transform* parent = joint.parent_;
    if (&joint == &figure_ || parent == nullptr || joint.skeleton_ != nullptr) return kNone;
    const std::uint16_t above = parent == &figure_ ? kNone : Add(*parent);
    if (parent != &figure_ && above == kNone) return kNone;

    const auto place = static_cast<std::uint16_t>(joints_.size());
    placements_.push_back(joint.placement_);
    parents_.push_back(above);
    joints_.push_back(&joint);
    if (!joint.stale_) known_.push_back(place);
    joint.skeleton_ = this;
    joint.place_ = place;
    version_ = ++newestVersion_;
    return place;
}

void Skeleton::Release() {
    MarkMoved();
    for (std::size_t i = 0; i < joints_.size(); ++i) {
        joints_[i]->skeleton_ = nullptr;
        joints_[i]->placement_ = placements_[i];
    }
    placements_.clear();
    parents_.clear();
    joints_.clear();
    version_ = ++newestVersion_;
}

void Skeleton::MarkMoved() {
    while (!known_.empty()) {
        Transform& joint = *joints_[known_.back()];
        known_.pop_back();
        joint.MarkStale();  // comes back here for the joints below
    }
}

Matrix4 Skeleton::LocalToWorld(std::uint16_t place) const {
    Matrix4 matrix = placements_[place].ToMatrix();
    while ((place = parents_[place]) != kNone) matrix = placements_[place].ToMatrix() * matrix;
    return figure_.LocalToWorld() * matrix;
}

void Skeleton::LocalToWorld(std::vector<Matrix4>& joints) const {
    joints.resize(joints_.size());
    const Matrix4& figure = figure_.LocalToWorld();
    for (std::size_t i = 0; i < joints.size(); ++i) {
        const Matrix4& above = parents_[i] == kNone ? figure : joints[parents_[i]];
        joints[i] = above * placements_[i].ToMatrix();
    }
}

}  // namespace engine
