#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"

namespace engine {
class ClipPlayer;
class ParticleSystem;
class StateMachine;
}  // namespace engine

namespace game {

class ActiveForTime;
class AnimatedEffect;
class CanYingEffect;
class DestroyForTime;
class NcDelayActive;

/// Restarts every animated part of an effect that the spawn pool lends again. It finds the parts
/// once, inactive ones too. An effect that duplicates parts of itself cannot be restarted.
class EffectWatcher final : public engine::Component {
public:
    /// Through the object's watcher, which is added when it has none.
    static void Restart(engine::SceneObject& effect);
    /// Looks for the parts anew and leaves no watcher. Only an active duplicator prevents it.
    static void RestartCurrentParts(engine::SceneObject& effect);

    /// A failure is logged, and skips the rest of that kind of parts only.
    void ResetEffect();

    void OnCreated() override { Collect(); }

private:
    template <class T>
    using Parts = std::vector<engine::Handle<T>>;

    void Collect();
    void CollectParts();

    bool isCollected_ = false;
    Parts<NcDelayActive> delays_;
    Parts<AnimatedEffect> animations_;
    Parts<engine::ParticleSystem> particles_;
    Parts<engine::ClipPlayer> players_;
    Parts<engine::StateMachine> figures_;
    Parts<ActiveForTime> timedParts_;
    Parts<DestroyForTime> lifetimes_;
    Parts<CanYingEffect> afterimages_;
};

}  // namespace game
