#pragma once

#include <deque>

#include "engine/asset/OwnedAsset.h"
#include "engine/draw/MeshRenderer.h"

namespace game {

/// A ring on the water that grows and fades over 36 frames, and then waits to be used again.
class Ripple final : public engine::Component {
public:
    /// Takes the ripple that finished first, or makes one.
    static Ripple& CreateRippleGameObject(engine::Vector3 worldPosition);

    /// Starts it anew, at a slightly random size.
    void Reset();
    void OnFrame() override;

    float tick = 0;  // grows by 2 each frame
    float life = 70;
    float scale = 1;

private:
    static Ripple& Make();

    static inline engine::Handle<engine::Mesh> sharedMesh_;
    static inline std::deque<engine::Handle<Ripple>> destroyRipples_;

    engine::Handle<engine::MeshRenderer> renderer_;
    engine::OwnedAsset<engine::Material> material_;
};

}  // namespace game
