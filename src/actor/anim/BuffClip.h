#pragma once

#include <string>
#include <utility>

namespace engine {
class StateMachine;
}

namespace game {

/// The clip that a buff gives its bearer in place of "idle", also after a walk or in new clothes.
class BuffClip {
public:
    void Set(std::string name) {
        name_ = std::move(name);
        playsOnce_ = false;
    }
    /// Empty without such a buff, and once a clip that plays only once is over.
    const std::string& Name() const { return name_; }
    /// In each frame, at least while the bearer stands.
    void Watch(const engine::StateMachine* machine);

private:
    std::string name_;
    bool playsOnce_ = false;  // and is playing
};

}  // namespace game
