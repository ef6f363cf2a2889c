/*
 * Evaluates keyed curves as cubic Hermite pieces; SetKeys sorts the keys by time, and At relies on
 * that order to find the two keys around a moment.
 */
#include "engine/anim/Curve.h"

#include <algorithm>

namespace engine {

Curve Curve::Linear(float fromTime, float fromValue, float toTime, float toValue) {
    const float slope = toTime != fromTime ? (toValue - fromValue) / (toTime - fromTime) : 0;
    return Curve({{fromTime, fromValue, slope, slope}, {toTime, toValue, slope, slope}});
}

void Curve::SetKeys(std::vector<Key> keys) {
    keys_ = std::move(keys);
    std::ranges::stable_sort(keys_, {}, &Key::time);
}

float Curve::At(float time) const {
    if (keys_.empty()) return 0;
    // The first key later than the asked time, so the span below is above zero; of keys with equal
    // times, the last one counts.
    const auto next = std::ranges::upper_bound(keys_, time, {}, &Key::time);
    if (next == keys_.begin()) return keys_.front().value;
    if (next == keys_.end()) return keys_.back().value;
    const Key& from = *(next - 1);
    const Key& to = *next;
    const float span = to.time - from.time;
    const float t = (time - from.time) / span;
    const float rest = 1 - t;
    return rest * rest * ((1 + 2 * t) * from.value + t * span * from.outTangent) +
           t * t * ((3 - 2 * t) * to.value - rest * span * to.inTangent);
}

}  // namespace engine
