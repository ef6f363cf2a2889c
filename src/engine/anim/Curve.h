#pragma once

#include <vector>

namespace engine {

/// A value over time. Before the first key and after the last one their values hold.
class Curve {
public:
    struct Key {
        float time = 0;
        float value = 0;
        // How steeply the curve comes in from the left and leaves to the right, in units per
        // second.
        float inTangent = 0;
        float outTangent = 0;
    };

    Curve() = default;
    explicit Curve(std::vector<Key> keys) { SetKeys(std::move(keys)); }
    static Curve Linear(float fromTime, float fromValue, float toTime, float toValue);

    float At(float time) const;
    float Length() const { return keys_.empty() ? 0 : keys_.back().time; }
    const std::vector<Key>& Keys() const { return keys_; }
    void SetKeys(std::vector<Key> keys);

private:
    std::vector<Key> keys_;  // in the order of their times
};

}  // namespace engine
