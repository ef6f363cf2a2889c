#pragma once

#include <cstddef>
#include <cstdint>
#include <vector>

#include "engine/base/Math.h"

namespace engine {

class Transform;

/// Keeps the placements of one figure's joints side by side, so that whoever poses or draws a crowd
/// need not visit all its transforms. For everybody else a joint is a transform like any other:
/// what it is asked, and what is set, is read and written here.
class Skeleton {
public:
    static constexpr std::uint16_t kNone = 0xFFFF;

    /// For joints below the figure, which outlives them.
    explicit Skeleton(const Transform& figure) : figure_(figure) {}
    Skeleton(const Skeleton&) = delete;
    Skeleton& operator=(const Skeleton&) = delete;
    ~Skeleton() { Release(); }

    /// Takes in a transform, and first those between it and the figure. Gives its place; `kNone`
    /// when it stands elsewhere or belongs to another skeleton.
    std::uint16_t Add(Transform& joint);
    /// The joints keep their placements themselves again. Happens by itself when one of them is
    /// hung elsewhere or destroyed.
    void Release();

    bool Empty() const { return joints_.empty(); }
    /// Another number, never 0, after each change of the places. No two skeletons share one.
    unsigned Version() const { return version_; }

    Placement& operator[](std::uint16_t place) { return placements_[place]; }
    const Placement& operator[](std::uint16_t place) const { return placements_[place]; }
    /// To be called after changes of the placements.
    void MarkMoved();

    Matrix4 LocalToWorld(std::uint16_t place) const;
    /// Of all joints, by their places.
    void LocalToWorld(std::vector<Matrix4>& joints) const;

private:
    friend class Transform;

    static inline unsigned newestVersion_ = 0;

    const Transform& figure_;
    unsigned version_ = 0;
    std::vector<Placement> placements_;
    std::vector<std::uint16_t> parents_;  // `kNone` for the figure; they come before their children
    std::vector<Transform*> joints_;
    std::vector<std::uint16_t> known_;  // whose transforms have their place in the world
};

}  // namespace engine
