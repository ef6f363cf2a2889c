#pragma once

#include <functional>
#include <glm/ext/vector_float4.hpp>
#include <nlohmann/json_fwd.hpp>
#include <string>
#include <vector>

namespace game::pack {

/// One part of a joint's placement over time. Rotations are quaternions.
struct JointTrack {
    enum class Part { Position, Rotation, Scale };

    std::string path;
    Part part = Part::Position;
    std::function<glm::vec4(float seconds)> at;
};

/// The bytes of a clip, with as few poses as show the movement. `head` holds its length and what
/// else there is to say about it. Throws `std::invalid_argument` when it is too long.
std::string ClipBytes(const std::vector<JointTrack>& tracks, nlohmann::json head);

}  // namespace game::pack
