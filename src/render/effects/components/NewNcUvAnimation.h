#pragma once

#include <string>
#include <vector>

#include "engine/draw/Renderer.h"
#include "render/effects/components/AnimatedEffect.h"

namespace game {

/// How one texture of a material scrolls.
struct NcUvAnimData {
    std::string propertyName;
    float m_delay_timer = 0;  // seconds before it starts
    float m_fScrollSpeedX = 1;
    float m_fScrollSpeedY = 0;
    float m_fTilingX = 1;
    float m_fTilingY = 1;
    float m_fOffsetX = 0;
    float m_fOffsetY = 0;
    // The object's scale and the tiling that belong together, for a fixed tile size.
    engine::Vector3 m_OriginalScale{0};
    engine::Vector2 m_OriginalTiling{0};

    // While it plays.
    bool error = false;  // the material has no such texture
    float m_timer_count = 0;
    float b_fOffsetX = 0;
    float b_fOffsetY = 0;
    engine::Vector2 m_EndOffset{0};
    engine::Vector2 m_RepeatOffset{0};  // a single pass ends when this leaves 0 to 1
    float m_fSpeedRate = 1;
    bool bCallEndAni = false;
};

/// Scrolls the textures of its object's renderer, for ever or in a single pass.
class NewNcUvAnimation final : public AnimatedEffect {
public:
    std::vector<NcUvAnimData> animDatas;
    bool m_bFixedTileSize = false;  // a larger object shows more tiles
    bool m_bRepeat = true;
    bool m_bAutoDestruct = false;  // deactivates the object at the end

    /// Starts again, at the speed that it has.
    void Reset();
    void ResetAnimation() override;
    void OnUpdateEffectSpeed(float fSpeedRate, bool bRuntime) override;
    /// Takes the present scale and tiling for the original ones.
    void OnUpdateToolData();
    void SetFixedTileSize(bool bFixedTileSize) { m_bFixedTileSize = bFixedTileSize; }
    int GetAnimationState() const { return -1; }

    void OnStarted() override;
    void OnFrame() override;

private:
    /// The renderer's shared material, when it has one with a main texture.
    engine::Material* TexturedMaterial() const;
    void KeepTileSize(NcUvAnimData& track) const;
    void Scroll(NcUvAnimData& track, float seconds) const;

    engine::Handle<engine::Renderer> renderer_;
    bool hasHiddenItself_ = false;
};

}  // namespace game
