#pragma once

#include <chrono>

namespace game {

/// Measures how long work takes on this machine, also while the game runs on the fixed clock.
class StopWatch {
public:
    float Seconds() const {
        return std::chrono::duration<float>(std::chrono::steady_clock::now() - start_).count();
    }

private:
    std::chrono::steady_clock::time_point start_ = std::chrono::steady_clock::now();
};

}  // namespace game
