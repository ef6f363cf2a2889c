/*
 * Evaluates a track of keys at a given time and can turn the track into a smooth curve. At finds
 * the two keys around the time and blends them as the interpolation asks; Smooth sets the slopes
 * that its cubic case uses.
 */
#include "pack/model/KeyTrack.h"

#include <algorithm>
#include <cstddef>
#include <glm/gtc/quaternion.hpp>

namespace game::pack {

glm::vec4 KeyTrack::At(float time) const {
    const auto next = std::ranges::upper_bound(keys, time, {}, &Key::time);
    if (next == keys.begin()) return keys.front().value;
    const Key& from = *(next - 1);
    if (next == keys.end() || interpolation == Interpolation::Step) return from.value;
    const Key& to = *next;
    // Above zero even if keys share a time, because `to` is later than `time` and `from` is not.
    const float span = to.time - from.time;
    const float t = (time - from.time) / span;
    if (interpolation == Interpolation::Linear) return from.value + (to.value - from.value) * t;
    if (interpolation == Interpolation::Rotation) {
        const auto turn = [](const glm::vec4& v) { return glm::quat(v.w, v.x, v.y, v.z); };
        const glm::quat between = glm::slerp(turn(from.value), turn(to.value), t);
        return {between.x, between.y, between.z, between.w};
    }
    // A cubic Hermite curve. Slopes are per unit of time, hence the factor span.
    const float rest = 1 - t;
    return rest * rest * ((1 + 2 * t) * from.value + t * span * from.out) +
           t * t * ((3 - 2 * t) * to.value - rest * span * to.in);
}

void KeyTrack::Smooth() {
    interpolation = Interpolation::Cubic;
    const auto slope = [&](std::size_t i) {
        return (keys[i + 1].value - keys[i].value) / (keys[i + 1].time - keys[i].time);
    };
    for (std::size_t i = 0; i < keys.size() && keys.size() > 1; ++i) {
        // The first and last key have one neighbour, so both slopes are the same there and the
        // mean keeps it. Slopes 1 and 3 give 1.5; 1 and -3 give 0.
        const glm::vec4 before = slope(i > 0 ? i - 1 : 0);
        const glm::vec4 after = slope(std::min(i, keys.size() - 2));
        for (int part = 0; part < 4; ++part) {
            // The harmonic mean; level at a peak.
            const float product = before[part] * after[part];
            keys[i].in[part] = keys[i].out[part] =
                product > 0 ? 2 * product / (before[part] + after[part]) : 0;
        }
    }
}

}  // namespace game::pack
