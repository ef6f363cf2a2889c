#pragma once

#include <vector>

#include "engine/draw/Renderer.h"

namespace game {

/// Dissolves a dead monster: after a delay the cut-off of a dissolve material rises from 0 to 1.
class CorpseDissolve final : public engine::Component {
public:
    static constexpr const char* ColorPropName = "_Color";
    static constexpr const char* RimColorPropName = "_RimColor";
    static constexpr const char* MainTexPropName = "_MainTex";

    /// Starts over. A body whose material lacks a colour, a rim colour or a main texture keeps it.
    void ResetDissolve();
    /// Gives the body its own material back.
    void EndDissolve();

    engine::Material* m_UseMat() const { return material_.get(); }
    /// The first renderer at or below the object.
    engine::Renderer* m_SkinnedMeshRenderer();

    void OnFrame() override;
    /// A pooled monster returns whole.
    void OnDisabled() override { EndDissolve(); }

    float m_fStartDissolvingDelay = 3;
    float m_fDissolvingDuration = 1.5f;
    float m_fTimer = 0;

private:
    void StartDissolve();

    static inline std::vector<engine::Handle<engine::Material>> pool_;

    engine::Handle<engine::Renderer> renderer_;
    engine::Handle<engine::Material> material_;      // from the pool
    engine::Handle<engine::Material> bodyMaterial_;  // what the renderer had before
    bool isDissolving_ = false;
};

}  // namespace game
