#pragma once

#include <cstddef>
#include <cstdint>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"
#include "engine/scene/Component.h"
#include "engine/scene/Skeleton.h"

namespace engine {

/// Where a scene object stands, and the tree of scene objects. Every scene object has exactly one,
/// from its start to its end.
class Transform final : public Component {
public:
    Transform* Parent() const { return parent_; }
    /// Whether this is the root or stands anywhere below it.
    bool IsWithin(const Transform& root) const;
    /// Appends this object to the parent's children, or makes it a root. With `keepWorld` it stays
    /// where it is seen, otherwise its local placement is kept. A parent below this object is
    /// refused.
    void SetParent(Transform* parent, bool keepWorld = true);

    std::size_t ChildCount() const { return children_.size(); }
    /// Null outside 0..ChildCount()-1.
    Transform* Child(std::size_t index) const;
    /// By a path of names, "a/b"; inactive ones too. The empty path is this transform.
    Transform* FindChild(std::string_view path) const;
    Transform& Root();

    std::size_t SiblingIndex() const;
    /// Beyond the end means last.
    void SetSiblingIndex(std::size_t index);
    /// Whether this one comes later when the tree is walked, parents before their children. Roots
    /// stand in the order of their making.
    bool IsAfter(const Transform& other) const;

    Vector3 Position() const;
    void SetPosition(Vector3 position);
    Quaternion Rotation() const;
    void SetRotation(const Quaternion& rotation);
    Vector3 EulerDegrees() const { return EulerAngles(Rotation()); }
    void SetEulerDegrees(Vector3 degrees) { SetRotation(EulerRotation(degrees)); }
    /// The product of the scales up to the root.
    Vector3 WorldScale() const;

    Vector3 LocalPosition() const { return Local().position; }
    void SetLocalPosition(Vector3 position);
    Quaternion LocalRotation() const { return Local().rotation; }
    void SetLocalRotation(const Quaternion& rotation);
    Vector3 LocalEulerDegrees() const { return EulerAngles(LocalRotation()); }
    void SetLocalEulerDegrees(Vector3 degrees) { SetLocalRotation(EulerRotation(degrees)); }
    Vector3 LocalScale() const { return Local().scale; }
    void SetLocalScale(Vector3 scale);

    Vector3 Right() const { return Rotation() * kRight; }
    Vector3 Up() const { return Rotation() * kUp; }
    Vector3 Forward() const { return Rotation() * kForward; }
    /// The zero vector is no direction: it stays as it is. So it is for `LookAt`.
    void SetForward(Vector3 forward);

    void LookAt(Vector3 point, Vector3 up = kUp);
    /// Moves along the own axes, or the world's.
    void Translate(Vector3 offset, bool alongOwnAxes = true);
    void Rotate(Vector3 axis, float degrees, bool aboutOwnAxes = true);
    void RotateAround(Vector3 point, Vector3 axis, float degrees);

    const Matrix4& LocalToWorld() const;
    /// Into the space of one above. Unlike the way through the world it is there when a scale of 0
    /// hides both.
    Matrix4 LocalTo(const Transform& above) const;
    /// The zero matrix when a scale of 0 leaves no inverse.
    Matrix4 WorldToLocal() const;
    Vector3 ToWorld(Vector3 localPoint) const;
    Vector3 ToLocal(Vector3 worldPoint) const;

    /// Another number after each change of the world placement; whoever depends on it can compare.
    unsigned Version() const {
        LocalToWorld();
        return version_;
    }
    /// From now on a change of the world placement counts among the object's `Handle::Changes`.
    void CountMoves() { countsMoves_ = true; }
    /// Grows with each change of any transform's placement that somebody has looked at.
    static unsigned NewestChange() { return newestChange_; }
    /// Grows when an object anywhere below comes, goes or takes another place among its siblings.
    unsigned TreeVersion() const { return treeVersion_; }

    /// The one that keeps this transform's placement below its parent, if any does.
    engine::Skeleton* Skeleton() const { return skeleton_; }

private:
    friend class SceneObject;
    friend class engine::Skeleton;
    friend class World;

    const Placement& Local() const {
        return skeleton_ != nullptr ? (*skeleton_)[place_] : placement_;
    }
    Placement& Local() { return skeleton_ != nullptr ? (*skeleton_)[place_] : placement_; }
    void MarkMoved();
    void MarkStale();
    void MarkChildren();
    void Unlink();

    static inline unsigned newestChange_ = 0;

    Transform* parent_ = nullptr;
    std::vector<Transform*> children_;
    unsigned childrenVersion_ = 0;  // tells a walk that the list has changed
    unsigned treeVersion_ = 1;
    engine::Skeleton* skeleton_ = nullptr;
    Placement placement_;      // while there is no skeleton
    std::uint16_t place_ = 0;  // in the skeleton
    // `world_` must be computed anew. So must those of all below, then; only a skeleton's joints
    // are computed without the ones above them.
    mutable bool stale_ = true;
    mutable unsigned version_ = 0;  // of `world_`
    bool countsMoves_ = false;
    mutable Matrix4 world_{1};
};

}  // namespace engine
