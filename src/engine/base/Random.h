#pragma once

#include <cstdint>

namespace engine {

/// A small, fast generator for looks: the same seed gives the same numbers on every machine.
class Random {
public:
    explicit Random(std::uint32_t seed = 1) : state_(seed) {}
    /// Starts with the same seed in every run. Main thread only.
    static Random& Shared() {
        static Random shared;
        return shared;
    }

    /// Steps by an odd constant and scrambles the bits, so that neighbouring seeds share nothing.
    std::uint32_t Next() {
        std::uint32_t bits = state_ += 0x9E3779B9u;
        bits = (bits ^ bits >> 16) * 0x85EBCA6Bu;
        bits = (bits ^ bits >> 13) * 0xC2B2AE35u;
        return bits ^ bits >> 16;
    }
    /// From 0 to just below 1.
    float Unit() { return static_cast<float>(Next() >> 8) / (1 << 24); }
    float Range(float min, float max) { return min + (max - min) * Unit(); }
    /// Without `end` itself; `min` when the range is empty.
    int Range(int min, int end) {
        if (end <= min) return min;
        return static_cast<int>(min + Next() % (std::int64_t{end} - min));
    }

private:
    std::uint32_t state_;
};

}  // namespace engine
