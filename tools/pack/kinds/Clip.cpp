/*
 * Turns the JSON source of a clip into the bytes of a clip. Each part of a joint becomes a
 * function from time to value, while the keys of "fields" are written back into the JSON as curves
 * with tangents; ClipBytes then takes both. ReadKeys serves the two paths and calls Smooth()
 * before the track is sampled or its tangents are read. Failures come out of PackClip with the
 * name of the file.
 */
#include <algorithm>
#include <cmath>
#include <glm/ext/quaternion_trigonometric.hpp>
#include <glm/gtc/quaternion.hpp>
#include <glm/trigonometric.hpp>
#include <nlohmann/json.hpp>
#include <utility>

#include "pack/Kinds.h"
#include "pack/SourceFile.h"
#include "pack/model/ClipBytes.h"
#include "pack/model/KeyTrack.h"

namespace game::pack {

namespace {

using nlohmann::json;
using Part = JointTrack::Part;

// JSON holds doubles, so 1e39 is a valid number there but becomes infinite as a float.
float Number(const json& number) {
    const auto value = number.get<float>();
    if (!std::isfinite(value)) throw Fault(number, "the number is too large");
    return value;
}

/// Lists of a time and the values then.
KeyTrack ReadKeys(const json& keys) {
    KeyTrack track;
    for (const json& key : keys) {
        KeyTrack::Key& made = track.keys.emplace_back();
        made.time = Number(key.at(0));
        // The first item is the time, so item i fills component i - 1: [0.5, 10, 20] sets x to 10
        // and y to 20 and leaves z and w as a new key has them.
        for (std::size_t i = 1; i < key.size() && i <= 4; ++i) {
            made.value[static_cast<int>(i) - 1] = Number(key[i]);
        }
        // Equal times are refused too: 0, 0.5, 0.5 fails at the third key.
        if (track.keys.size() > 1 && !(made.time > (&made)[-1].time)) {
            throw Fault(key, "the times of the keys must rise");
        }
    }
    if (track.keys.empty()) throw Fault(keys, "a track needs keys");
    track.Smooth();
    return track;
}

/// Turns about z, then x, then y, as everywhere.
glm::vec4 RotationFrom(const glm::vec4& degrees) {
    const glm::vec3 angles = glm::radians(glm::vec3(degrees));
    // The rightmost factor turns first, so the product is written in the reverse of the order z,
    // x, y.
    const glm::quat turn = glm::angleAxis(angles.y, glm::vec3(0, 1, 0)) *
                           glm::angleAxis(angles.x, glm::vec3(1, 0, 0)) *
                           glm::angleAxis(angles.z, glm::vec3(0, 0, 1));
    return {turn.x, turn.y, turn.z, turn.w};
}

std::string Pack(const json& source) {
    std::vector<JointTrack> tracks;
    // Static, so that the reference below also has something lasting to refer to when there are no
    // joints.
    static const json kNone = json::object();
    const json& joints = source.contains("joints") ? source["joints"] : kNone;
    for (const auto& [path, parts] : joints.items()) {
        for (const auto& [part, keys] : parts.items()) {
            KeyTrack track = ReadKeys(keys);
            if (part == "euler") {
                tracks.push_back({path, Part::Rotation, [track = std::move(track)](float time) {
                                      return RotationFrom(track.At(time));
                                  }});
            } else if (part == "position" || part == "scale") {
                tracks.push_back(
                    {path, part == "scale" ? Part::Scale : Part::Position,
                     [track = std::move(track)](float time) { return track.At(time); }});
            } else {
                throw Fault(keys, "a joint has no " + part);
            }
        }
    }
    // What is left of the source becomes the head of the clip; the joints go in as tracks instead.
    json clip = source;
    clip.erase("joints");
    if (source.contains("fields")) {
        for (std::size_t i = 0; i < source["fields"].size(); ++i) {
            json& field = clip["fields"][i];
            json keys = json::array();
            // The loop binds to a member of the returned track, which keeps that temporary alive
            // until the loop ends.
            for (const KeyTrack::Key& key : ReadKeys(source["fields"].at(i).at("keys")).keys) {
                keys.push_back({{"time", key.time},
                                {"value", key.value.x},
                                {"inTangent", key.in.x},
                                {"outTangent", key.out.x}});
            }
            field.erase("keys");
            field["curve"]["keys"] = std::move(keys);
        }
    }
    return ClipBytes(tracks, std::move(clip));
}

}  // namespace

std::string PackClip(const std::filesystem::path& file) {
    try {
        return Pack(ParseObject(file, ReadWhole(file)));
    } catch (const json::exception& e) {
        throw ErrorAt({file}, e);
    } catch (const std::invalid_argument& e) {
        throw SourceError(file, 0, e.what());
    }
}

}  // namespace game::pack
