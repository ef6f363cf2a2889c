#pragma once

#include "engine/draw/MeshRenderer.h"
#include "resource/pools/CachePool.h"

namespace game {

/// Fades one afterimage out, by the alpha of "_TintColor" in its own materials. The pool owns it.
class FadInOut final : public engine::Object, public CacheObject {
public:
    /// False when the renderer or its material is missing.
    bool Init(engine::MeshRenderer* renderer, float lifeCycle);
    /// Gives the character shaders' materials one that can fade; others keep theirs.
    void ReplaceShader();
    /// False once the afterimage has expired.
    bool Update();

    void OnSpawn() override { OnDespawn(); }
    void OnDespawn() override;

private:
    float lifeSeconds_ = 2;
    float startTime_ = 0;
    std::vector<engine::Handle<engine::Material>> materials_;
};

}  // namespace game
