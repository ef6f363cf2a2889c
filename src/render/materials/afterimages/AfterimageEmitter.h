#pragma once

#include <vector>

#include "engine/draw/MeshRenderer.h"
#include "engine/draw/SkinnedMeshRenderer.h"

namespace game {

/// What the two emitters of afterimages share. The afterimages belong to `CanYinControl`, and fade
/// out whatever becomes of their emitter.
class AfterimageEmitter : public engine::Component {
public:
    /// Forgets the renderers, and removes the afterimages in `objs`.
    void UnInit();
    void OnDespawned() { UnInit(); }

    void OnDisabled() override { UnInit(); }
    void OnDestroyed() override { UnInit(); }

    /// Afterimages that end with the emitter. Its own are not among them.
    std::vector<engine::Handle<engine::SceneObject>> objs;

protected:
    /// Finds the renderers of its object and the active children.
    void CollectRenderers();
    /// Leaves a copy of each skinned mesh, and of each rigid one on the player layer.
    void TakeSnapshot(float lifeSeconds) const;

private:
    std::vector<engine::Handle<engine::MeshFilter>> meshFilters_;
    std::vector<engine::Handle<engine::SkinnedMeshRenderer>> skinnedRenderers_;
};

}  // namespace game
