/*
 * Works out what a clip shows at a moment. Sample blends two neighbouring poses into the caller's
 * pose and touches no object. SampleFields evaluates curves and writes at once to components and
 * materials below a root, through setters that may run other code.
 */
#include "engine/anim/Clip.h"

#include <fmt/format.h>

#include <algorithm>
#include <cstddef>
#include <exception>
#include <span>

#include "engine/base/Log.h"
#include "engine/draw/Renderer.h"
#include "engine/scene/SceneObject.h"

namespace engine {

namespace {

Vector3 Between(const Vector3& from, const Vector3& to, float t) { return from + (to - from) * t; }

Quaternion Between(const Clip::SmallRotation& from, const Clip::SmallRotation& to, float t) {
    constexpr float kStep = 1.0f / 32767;
    const auto part = [&](int i) {
        const auto start = static_cast<float>(from[i]);
        return (start + (static_cast<float>(to[i]) - start) * t) * kStep;
    };
    // The clip stores x, y, z, w, but the quaternion takes w first. Blending each number alone
    // works because neighbours lie on the same side; the result may be shorter than 1.
    return {part(3), part(0), part(1), part(2)};
}

/// Sets "_Cutoff", or one number of a colour or vector, "_TintColor.a", in the own materials.
void SetMaterialValue(Renderer& renderer, std::string_view name, float value) {
    std::size_t part = std::string_view::npos;
    // "_TintColor.a" splits into "_TintColor" and part 3.
    if (name.size() > 2 && name[name.size() - 2] == '.') {
        part = std::string_view("rgbaxyzw").find(name.back());
        name.remove_suffix(2);
    }
    const ShaderName property(name);
    for (const Handle<Material>& material : renderer.OwnMaterials()) {
        if (!material || !material->Has(property)) continue;
        if (part == std::string_view::npos) {
            material->SetFloat(property, value);
            continue;
        }
        Vector4 numbers = material->GetVector(property);
        // Both spellings meet here: "g" is found at 1 and "y" at 5, and both give 1.
        numbers[static_cast<int>(part % 4)] = value;
        material->SetVector(property, numbers);
    }
}

}  // namespace

void Clip::Sample(float seconds, std::span<const std::uint16_t> places, Pose& pose) const {
    if (poses == 0) return;
    const float passed = length > 0 && seconds > 0 ? std::min(seconds / length, 1.0f) : 0;
    // With 5 poses over 2 seconds, 0.75 seconds give place 1.5, halfway between poses 1 and 2.
    const float place = passed * static_cast<float>(poses - 1);
    const auto first = static_cast<std::size_t>(place);
    const float t = place - static_cast<float>(first);
    // At the last pose t is 0, and there is no pose behind it to read.
    const std::size_t second = t > 0 ? first + 1 : first;

    const auto sample = [&](const auto& track, auto Placement::*part) {
        const std::size_t count = track.joints.size();
        // All values of a pose lie together, so pose n starts at n * count.
        const auto* from = track.values.data() + first * count;
        const auto* to = track.values.data() + second * count;
        for (std::size_t i = 0; i < count; ++i) {
            // Two steps of lookup: the track's joint is an index into paths, and places turns that
            // into the caller's place.
            pose[places[track.joints[i]]].*part = Between(from[i], to[i], t);
        }
    };
    sample(positions, &Placement::position);
    sample(rotations, &Placement::rotation);
    sample(scales, &Placement::scale);
}

void Clip::SampleFields(float seconds, const Transform& root) const {
    for (const Field& field : fields) {
        const Transform* owner = root.FindChild(field.path);
        // Objects, components and properties that a figure lacks are skipped silently, and the
        // other fields still get their values.
        if (owner == nullptr) continue;
        if (field.className == "Material") {
            auto* renderer = owner->Owner().Get<Renderer>();
            if (renderer != nullptr)
                SetMaterialValue(*renderer, field.name, field.curve.At(seconds));
            continue;
        }
        Component* component = owner->Owner().Get(field.className);
        if (component == nullptr) continue;
        const Member* member = component->GetClass().FindMember(field.name, Member::Kind::Property);
        if (member == nullptr || !member->assign) continue;
        const Value value(ScriptNumber::Real(field.curve.At(seconds)));
        // A setter that throws must not keep the remaining fields from being set. The error would
        // come back each frame, hence one log line.
        try {
            member->assign(static_cast<Object*>(component), std::span(&value, 1));
        } catch (const std::exception& e) {
            Log::ErrorOnce(
                fmt::format("{}: {}.{}: {}", Name(), field.className, field.name, e.what()));
        }
    }
}

}  // namespace engine
