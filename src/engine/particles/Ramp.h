#pragma once

#include <algorithm>
#include <cstddef>
#include <utility>
#include <vector>

#include "engine/base/Math.h"

namespace engine {

/// A factor over the life of a particle or the length of a ribbon, from 0 to 1: straight lines
/// between keys, level before the first and after the last. Without keys it is 1.
template <class T>
class Ramp {
public:
    struct Key {
        float time;
        T value;
    };

    Ramp() = default;
    explicit Ramp(std::vector<Key> keys) : keys_(std::move(keys)) {
        std::ranges::stable_sort(keys_, {}, &Key::time);
    }

    const std::vector<Key>& Keys() const { return keys_; }

    T At(float time) const {
        if (keys_.empty()) return T(1);
        if (!(time > keys_.front().time)) return keys_.front().value;
        for (std::size_t i = 1; i < keys_.size(); ++i) {
            const Key& from = keys_[i - 1];
            const Key& to = keys_[i];
            if (time >= to.time) continue;
            return from.value +
                   (to.value - from.value) * ((time - from.time) / (to.time - from.time));
        }
        return keys_.back().value;
    }

private:
    std::vector<Key> keys_;
};

/// Red, green, blue and alpha.
using ColorRamp = Ramp<Vector4>;

inline Vector4 ToVector(const Color& color) { return {color.r, color.g, color.b, color.a}; }
inline Color32 PackColor(const Vector4& color) {
    return PackColor(Color{color.r, color.g, color.b, color.a});
}

}  // namespace engine
