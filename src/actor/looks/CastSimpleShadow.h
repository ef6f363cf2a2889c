#pragma once

#include <cstdint>

#include "engine/scene/SceneObject.h"

namespace game {

/// Puts a shadow object under an actor, scaled to its size: the real shadow for the local player,
/// the blob shadow for all others.
class CastSimpleShadow final : public engine::Component {
public:
    /// Builds the shadow, once, and hands it to the actor.
    void InitShadow(int eid);
    bool m_bIsMyself() const;

    void OnDestroyed() override;

    engine::Handle<engine::SceneObject> m_Shadow;
    int OwnerEid = -1;

private:
    void BuildShadow();
    void ObserveLooks(bool observe);
    void OnOutLookChange(std::int64_t eid);
};

/// A marker that templates may carry.
class CreateSimpleShadowMesh final : public engine::Component {};

}  // namespace game
