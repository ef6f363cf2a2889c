/*
 * Packs the movement of joints into one string: the size of a JSON text, the text itself, then the
 * raw values. PoseCount looks for the lowest rate at which straight lines between evenly spaced
 * poses stay close to the tracks, and ClipBytes then samples at that spacing. Both read the tracks
 * through Near, so the rotations that are tested have their signs chosen and their lengths evened
 * out in the same way as those written.
 */
#include "pack/model/ClipBytes.h"

#include <algorithm>
#include <cmath>
#include <cstddef>
#include <cstdint>
#include <glm/common.hpp>
#include <glm/ext/vector_int4_sized.hpp>
#include <glm/geometric.hpp>
#include <glm/vec3.hpp>
#include <nlohmann/json.hpp>
#include <stdexcept>
#include <utility>

#include "pack/Bytes.h"

namespace game::pack {

namespace {

using Part = JointTrack::Part;

constexpr int kFinest = 60;  // poses per second
constexpr float kTolerance = 0.001f;
constexpr float kLongest = 3600;  // seconds

/// Of a rotation and its opposite, which mean the same, the one that lies nearer to another.
glm::vec4 Near(const JointTrack& track, float seconds, const glm::vec4& neighbour = {}) {
    const glm::vec4 value = track.at(seconds);
    if (track.part != Part::Rotation) return value;
    const float length = glm::length(value);
    // The negated test also catches a length that is not a number.
    if (!(length > 0) || !std::isfinite(length)) return {0, 0, 0, 1};  // it is no rotation
    // Without a neighbour the dot product is 0 and the sign stays as it is.
    return (glm::dot(value, neighbour) < 0 ? -value : value) / length;
}

bool IsShownBy(int poses, float length, const JointTrack& track) {
    const auto last = static_cast<float>(std::max(poses - 1, 1));
    // Tests twice as densely as the finest rate, so that movement between poses is noticed too.
    const int tests = static_cast<int>(std::ceil(length * 2 * kFinest));
    for (int i = 0; i <= tests; ++i) {
        const float place = last * static_cast<float>(i) / static_cast<float>(std::max(tests, 1));
        // At the very end the place equals the last pose. Stepping back by one keeps a pose after
        // it to blend towards. With 6 poses over one second, time 0.25 is place 1.25, a quarter of
        // the way from pose 1 to pose 2.
        const float from = std::min(std::floor(place), last - 1);
        const glm::vec4 start = Near(track, length * from / last);
        const glm::vec4 end = poses > 1 ? Near(track, length * (from + 1) / last, start) : start;
        const glm::vec4 shown = start + (end - start) * (place - from);
        if (glm::distance(shown, Near(track, length * place / last, shown)) > kTolerance)
            return false;
    }
    return true;
}

int PoseCount(float length, const std::vector<JointTrack>& tracks) {
    const auto suits = [&](int poses) {
        return std::ranges::all_of(
            tracks, [&](const JointTrack& track) { return IsShownBy(poses, length, track); });
    };
    // One pose is enough where nothing moves, or where there are no tracks.
    if (suits(1)) return 1;
    const auto count = [&](int rate) {
        // At least one interval, and a pose at both ends: half a second at 5 per second rounds 2.5
        // up to 3 intervals, so 4 poses.
        return std::max(static_cast<int>(std::lround(length * static_cast<float>(rate))), 1) + 1;
    };
    for (const int rate : {5, 10, 15, 20, 30}) {
        if (suits(count(rate))) return count(rate);
    }
    // The finest rate is taken without a test.
    return count(kFinest);
}

}  // namespace

std::string ClipBytes(const std::vector<JointTrack>& tracks, nlohmann::json head) {
    const float length = head.at("length").get<float>();
    // Written as a negation so that a length that is not a number fails as well.
    if (!(length >= 0 && length <= kLongest)) {
        throw std::invalid_argument("a clip takes an hour at most");
    }
    const int poses = PoseCount(length, tracks);
    head["poses"] = poses;
    std::vector<std::string> paths;
    std::string values;
    for (const auto& [part, name] :
         {std::pair(Part::Position, "positions"), std::pair(Part::Rotation, "rotations"),
          std::pair(Part::Scale, "scales")}) {
        std::vector<const JointTrack*> moved;
        for (const JointTrack& track : tracks) {
            if (track.part != part) continue;
            const auto path = std::ranges::find(paths, track.path);
            // For a new path the search ends at paths.size(), the very index that the next line
            // fills. The index must be taken first, as push_back may invalidate the iterator. The
            // parts share one list of paths.
            head[name]["joints"].push_back(path - paths.begin());
            if (path == paths.end()) paths.push_back(track.path);
            moved.push_back(&track);
        }
        // Holds the last value of each track, so that a rotation keeps its sign from pose to pose
        // and blending does not go the long way round.
        std::vector<glm::vec4> before(moved.size(), glm::vec4(0));
        for (int pose = 0; pose < poses; ++pose) {
            const float seconds =
                length * static_cast<float>(pose) / static_cast<float>(std::max(poses - 1, 1));
            for (std::size_t i = 0; i < moved.size(); ++i) {
                before[i] = Near(*moved[i], seconds, before[i]);
                if (part == Part::Rotation) {
                    // Components from -1 to 1 become whole numbers from -32767 to 32767.
                    AddBytes(values, glm::i16vec4(glm::round(before[i] * 32767.0f)));
                } else {
                    AddBytes(values, glm::vec3(before[i]));
                }
            }
        }
    }
    head["paths"] = paths;
    // The text must come after all changes to the head, since the values can be read only with its
    // poses and joints.
    const std::string text = head.dump();
    std::string bytes;
    AddBytes(bytes, static_cast<std::uint32_t>(text.size()));
    return bytes + text + values;
}

}  // namespace game::pack
