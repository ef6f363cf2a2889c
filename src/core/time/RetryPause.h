#pragma once

#include <random>

namespace game {

/// The pauses between the tries of one thing: each is up to twice as long as the one before. A
/// random part keeps clients apart that have failed together.
class RetryPause {
public:
    explicit RetryPause(float mostSeconds);

    /// Returns the seconds until the next try.
    float Next();
    /// A try has succeeded.
    void Reset() { seconds_ = kFirstSeconds; }

private:
    static constexpr float kFirstSeconds = 1;

    std::minstd_rand dice_;
    float mostSeconds_;
    float seconds_ = kFirstSeconds;
};

}  // namespace game
