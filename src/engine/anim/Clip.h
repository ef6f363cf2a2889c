#pragma once

#include <array>
#include <cstdint>
#include <span>
#include <string>
#include <vector>

#include "engine/anim/Curve.h"
#include "engine/asset/Asset.h"
#include "engine/base/Math.h"
#include "engine/base/Value.h"

namespace engine {

class Transform;

/// How some transforms stand below their parents.
using Pose = std::vector<Placement>;

/// What the file of a clip holds. Its parts rely on each other, so scripts only read them.
struct ClipData {
    /// Calls a method by name on the components of the animated object. An unknown name is no
    /// failure.
    struct Event {
        float time = 0;
        std::string method;
        Value argument;  // none, a number or a text
    };

    /// A number of a component, "alpha" of a "CanvasGroup"; or of the materials of the
    /// object's renderer, "_TintColor.a" of "Material".
    struct Field {
        std::string path;
        std::string className;
        std::string name;
        Curve curve;
    };

    /// The same parts of some transforms in each pose. What is not listed stays alone.
    template <class T>
    struct Track {
        std::vector<std::uint16_t> joints;  // by their places in `paths`
        std::vector<T> values;              // of all these in the first pose, then in the next
    };
    /// x, y, z and w in steps of 1 / 32767. Neighbours in time lie on the same side.
    using SmallRotation = std::array<std::int16_t, 4>;

    float length = 0;  // seconds
    bool loop = false;
    int poses = 0;  // the first at the start, the last at the end
    /// Of the transforms that it moves, from the animated object, "hips/spine"; empty for the
    /// object itself.
    std::vector<std::string> paths;
    Track<Vector3> positions;
    Track<SmallRotation> rotations;
    Track<Vector3> scales;
    std::vector<Field> fields;
    std::vector<Event> events;
};

/// A recorded movement of a tree of transforms, with the events that it fires on its way. It is
/// stored as poses at even distances, so that looking one up takes no search.
class Clip final : public Asset, public ClipData {
public:
    /// Puts the moment into a pose, in which the transform of `paths[i]` has the place `places[i]`.
    /// Rotations need not be normalised.
    void Sample(float seconds, std::span<const std::uint16_t> places, Pose& pose) const;
    void SampleFields(float seconds, const Transform& root) const;
};

}  // namespace engine
