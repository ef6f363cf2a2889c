#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"

namespace game {

/// An effect, for whoever keeps it: empty as soon as this play of it has ended, since the pool
/// lends the same object again.
class EffectPlay {
public:
    EffectPlay() = default;
    EffectPlay(std::nullptr_t) {}
    /// The play that runs now.
    EffectPlay(engine::SceneObject* effect);

    engine::SceneObject* get() const;
    /// Says that the effect must be playing.
    engine::SceneObject* operator->() const { return engine::Handle(get()).operator->(); }
    explicit operator bool() const { return get() != nullptr; }

private:
    engine::Handle<engine::SceneObject> effect_;
    unsigned number_ = 0;  // 0 for an object that is no placed effect
};

using EffectObjects = std::vector<EffectPlay>;

}  // namespace game
