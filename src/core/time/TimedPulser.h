#pragma once

#include "engine/base/Time.h"

namespace game {

/// Says when a period of game time is over, for code that asks once per frame.
class TimedPulser {
public:
    explicit TimedPulser(float periodSeconds) : period_(periodSeconds) {}

    /// True when more than the period has passed since the last time that it was true.
    bool pulse() {
        if (engine::Time::Game() - start_ <= period_) return false;
        start_ = engine::Time::Game();
        return true;
    }

private:
    float period_;
    float start_ = engine::Time::Game();
};

}  // namespace game
